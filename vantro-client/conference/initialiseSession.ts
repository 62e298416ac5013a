import type { VantroConference } from '../VantroConference';
import { MediaSessionEvents, VantroConferenceEvents } from '../events';
import { MediaType } from '../mediaTypes';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import { FeatureFlags } from '../modules/util/FeatureFlags';

export function initialiseSession(conference: VantroConference, session: JingleMediaSession): void {
  const { codecController } = conference.qualityController;
  const kind = session.isP2P ? 'p2p' : 'vorlix';
  session.initialize(conference.room!, conference.rtc, conference._signalingLayer, {
    ...conference.options.config,
    codecSettings: {
      mediaType: MediaType.VIDEO,
      codecList: codecController.getCodecPreferenceList(kind),
      screenshareCodec: codecController.getScreenshareCodec(kind),
    },
    enableInsertableStreams: FeatureFlags.isRunInLiteModeEnabled(),
  });
}

export function followCodec({ eventEmitter }: VantroConference, session: JingleMediaSession): void {
  session.addEventListener(MediaSessionEvents.VIDEO_CODEC_CHANGED, () =>
    eventEmitter.emit(VantroConferenceEvents.VIDEO_CODEC_CHANGED),
  );
}
