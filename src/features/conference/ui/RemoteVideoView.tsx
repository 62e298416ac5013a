/*
 * Shows a remote stream through StreamView, with streamURL made mandatory and isMirrored kept out
 * of the props.
 */
import { StreamView } from '../../../shared/video';
import type { StreamViewProps } from '../../../shared/video';

type RemoteVideoViewProps = Omit<StreamViewProps, 'isMirrored'> & { streamURL: string };

/** Somebody else's camera or shared screen. */
export const RemoteVideoView = (props: RemoteVideoViewProps) => <StreamView {...props} />;
