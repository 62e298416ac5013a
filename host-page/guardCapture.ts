import type { HostPage } from '../src/shared/platform/hostPage';

/** The phone asks for the permission before it gives sound or pictures, and so does this. */
export function guardCapture({ permissions }: HostPage) {
  const { mediaDevices } = navigator;
  const capture = mediaDevices.getUserMedia.bind(mediaDevices);
  mediaDevices.getUserMedia = async (constraints = {}) => {
    for (const [isWanted, permission] of [
      [constraints.audio, 'microphone'],
      [constraints.video, 'camera'],
    ] as const) {
      if (isWanted && (await permissions.request(permission)) !== 'granted') {
        throw new DOMException('Permission denied', 'NotAllowedError');
      }
    }
    return capture(constraints);
  };
}
