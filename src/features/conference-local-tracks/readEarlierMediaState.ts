import { deviceStorage } from '../../shared/platform';
import type { MuteState } from './mediaState';

/** The user's choice as earlier versions kept it, under a key for each device. */
export async function readEarlierMediaState() {
  const entries = await deviceStorage.multiGet(['audio', 'video']);
  const [audio, video] = entries.map(([, text]) => text);
  if (audio == null && video == null) return undefined;
  return { preferredMediaState: { audio: readMuteState(audio), video: readMuteState(video) } };
}

function readMuteState(text: string | null | undefined): MuteState {
  try {
    return JSON.parse(text ?? 'null')?.isMuted ? 'muted' : 'unmuted';
  } catch {
    return 'unmuted';
  }
}
