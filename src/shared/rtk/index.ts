export {
  MeldoRtkConferenceError,
  isConferenceError,
  mapToConferenceError,
} from './conferenceErrors';
export type { ConferenceError, ConferenceErrorType } from './conferenceErrors';
export type {
  ConferenceEvents,
  LocalTrackEvents,
  MeldoRtkLocalStats,
  MeldoRtkRemoteStats,
  RemoteParticipantEvents,
  RemoteTrackEvents,
  StageEvents,
} from './events';
export { MeldoRtk } from './MeldoRtk';
export type {
  CloudRecorder,
  LocalTrackDeviceType,
  MeldoRtkJoinArgs,
  MeldoRtkJoinCallbacks,
  MeldoRtkLocalParticipantInfo,
  MeldoRtkLocalTrack,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
  ReceiverConstraints,
} from './records';
export {
  MeldoRtkQualityLimitationReasonType,
  getSSRCValue,
  parseSourceName,
} from './sourceStatistics';
