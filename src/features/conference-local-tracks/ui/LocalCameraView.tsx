import { useAppSelector } from '../../../shared/store';
import { StreamView } from '../../../shared/video';
import type { StreamViewProps } from '../../../shared/video';
import { cameraFacingModeSelector, cameraTrackSelector } from '../selectors';

type LocalCameraViewProps = Omit<StreamViewProps, 'streamURL' | 'isMirrored'>;

/** The user as in a mirror, or what the camera on the back sees. */
export function LocalCameraView(props: LocalCameraViewProps) {
  const streamURL = useAppSelector(cameraTrackSelector)?.streamURL;
  const isMirrored = useAppSelector(cameraFacingModeSelector) === 'user';
  if (!streamURL && props.placeholder == null) return null;
  return <StreamView {...props} streamURL={streamURL} isMirrored={isMirrored} />;
}
