import type { VantroConference } from '../VantroConference';
import { VantroConferenceEvents } from '../events';

/** Whether anybody is there who makes something of telephone tones. */
export function updateDTMFSupport(conference: VantroConference): void {
  const isSupported = conference.getParticipants().some(({ supportsDTMF }) => supportsDTMF);
  if (isSupported === conference.somebodySupportsDTMF) return;
  conference.somebodySupportsDTMF = isSupported;
  conference.eventEmitter.emit(VantroConferenceEvents.DTMF_SUPPORT_CHANGED, isSupported);
}
