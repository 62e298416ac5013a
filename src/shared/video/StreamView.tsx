/*
 * Draws a stream and keeps the placeholder over it until the surface reports its dimensions. The
 * URL goes down as both prop and key, so a new stream mounts a fresh surface, and it comes back
 * through the report into state.
 */
import { useState } from 'react';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StyleProp, ViewStyle } from 'react-native';
import type { VideoSurfaceProps } from './types';
import { VideoSurface } from './VideoSurface';

export interface StreamViewProps extends Partial<
  Pick<VideoSurfaceProps, 'streamURL' | 'objectFit' | 'zOrder' | 'isMirrored'>
> {
  style?: StyleProp<ViewStyle>;
  /** Covers the video until there is a picture. */
  placeholder?: ReactNode;
}

/** Fills its place with the video of a stream. Touches reach what lies behind it. */
export function StreamView({
  streamURL,
  objectFit = 'cover',
  zOrder = 0,
  isMirrored = false,
  style,
  placeholder,
}: StreamViewProps) {
  // Keeps the URL that was drawn rather than a flag, so a new stream is covered in its very first
  // render with nothing to reset.
  const [shownURL, setShownURL] = useState<string>();
  // Without the first check, no stream would equal the initial undefined and lift the cover.
  const isShown = streamURL !== undefined && streamURL === shownURL;
  return (
    <View style={[styles.frame, style]}>
      {streamURL !== undefined && (
        <VideoSurface
          key={streamURL}
          {...{ streamURL, objectFit, zOrder, isMirrored }}
          onDimensionsChange={() => setShownURL(streamURL)}
        />
      )}
      {placeholder != null && !isShown && (
        <View style={StyleSheet.absoluteFill}>{placeholder}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, pointerEvents: 'none' } });
