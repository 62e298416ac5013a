import type { VantroConference } from '../../VantroConference';
import { RTCEvents, VantroConferenceEvents } from '../../events';

/** From here on it is speech rather than noise. */
const SPEECH_AUDIO_LEVEL = 0.6;

/** Without the bridge between us nobody else says who speaks. */
export class P2PDominantSpeakerDetection {
  constructor(private readonly conference: VantroConference) {
    conference.on(
      VantroConferenceEvents.TRACK_AUDIO_LEVEL_CHANGED,
      (participantId: string, level: number) => this.receiveLevel(participantId, level),
    );
  }

  private receiveLevel(participantId: string, level: number): void {
    const { conference } = this;
    if (!conference.isP2PActive() || level <= SPEECH_AUDIO_LEVEL) return;
    const isMe = participantId === conference.myUserId();
    if (isMe && (conference.getLocalAudioTrack()?.isMuted() ?? true)) return;
    conference.rtc.eventEmitter.emit(RTCEvents.DOMINANT_SPEAKER_CHANGED, participantId);
  }
}
