import { useLayoutEffect, useRef } from 'react';
import { findStream } from '../platform/mediaEngine.web';
import type { VideoSurfaceProps } from './types';

/** The page orders it like everything else that is drawn, so it needs no `zOrder`. */
export function VideoSurface({
  streamURL,
  objectFit,
  isMirrored,
  onDimensionsChange,
}: VideoSurfaceProps) {
  const ref = useRef<HTMLVideoElement>(null);
  useLayoutEffect(() => {
    const video = ref.current!;
    video.srcObject = findStream(streamURL) ?? null;
    return () => {
      video.srcObject = null;
    };
  }, [streamURL]);
  return (
    <video
      ref={ref}
      // Sound has an element of its own.
      muted
      autoPlay
      playsInline
      onLoadedMetadata={onDimensionsChange}
      onResize={onDimensionsChange}
      style={{
        position: 'absolute',
        width: '100%',
        height: '100%',
        objectFit,
        transform: isMirrored ? 'scaleX(-1)' : undefined,
      }}
    />
  );
}
