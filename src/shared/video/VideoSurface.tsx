/*
 * Draws a stream in the native view of react-native-webrtc, stretched over its parent, with
 * `isMirrored` renamed.
 */
import { RTCView } from '@livekit/react-native-webrtc';
import { StyleSheet } from 'react-native';
import type { VideoSurfaceProps } from './types';

export function VideoSurface({ isMirrored, ...props }: VideoSurfaceProps) {
  return <RTCView {...props} mirror={isMirrored} style={StyleSheet.absoluteFill} />;
}
