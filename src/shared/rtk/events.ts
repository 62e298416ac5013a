import type {
  SharedStats,
  LocalStats,
} from '../../../vantro-client/modules/connectivity/ConnectionQuality';
import type { MeldoRtkConferenceError } from './conferenceErrors';
import type {
  CloudRecorder,
  MeldoRtkLocalTrack,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
} from './records';

export type MeldoRtkLocalStats = LocalStats;
export type MeldoRtkRemoteStats = SharedStats;

export interface LocalTrackEvents {
  'localTrack.muteChanged': { trackId: string; muted: boolean };
  'localTrack.videoTypeChanged': { trackId: string; videoType: MeldoRtkLocalTrack['videoType'] };
  'localTrack.noDataFromSource': { trackId: string };
  /** From outside: the system's own button ends a shared screen. */
  'localTrack.stopped': Pick<MeldoRtkLocalTrack, 'trackId' | 'mediaType' | 'videoType'>;
}

/** Tracks that are there when we join aren't announced. */
export interface RemoteTrackEvents {
  'remoteTrack.added': { track: MeldoRtkRemoteTrack };
  'remoteTrack.updated': { track: MeldoRtkRemoteTrack };
  'remoteTrack.removed': { track: MeldoRtkRemoteTrack };
}

export interface RemoteParticipantEvents {
  /** "Replacing" is somebody who comes again while an earlier session of his is still there. */
  'remoteParticipant.joined': { participant: MeldoRtkRemoteParticipant; isReplacing: boolean };
  'remoteParticipant.updated': { participant: MeldoRtkRemoteParticipant };
  'remoteParticipant.left': { participantId: string; isReplaced: boolean };
  'cloudRecorder.added': { recorder: CloudRecorder };
  'cloudRecorder.removed': void;
}

/** What can be learnt on the stage connection too. */
interface Orders {
  /** Without a PIN, the room needs none any more. */
  roomPinChanged: { pinCode?: string };
  localVideoMutedByRemote: { initiatorId: string };
}

export interface ConferenceEvents {
  'conference.joined': void;
  /** Comes once for each joined conference, when nothing is left of it. */
  'conference.left': void;
  'conference.connectionInterrupted': void;
  'conference.localHandLoweredByRemote': void;
  'conference.dataChannelOpened': void;
  'conference.dataChannelClosed': void;
  'conference.failed': { conferenceId: string; error: MeldoRtkConferenceError };
  'conference.error': { error: Error };
  'conference.kicked': { conferenceId: string; initiatorId: string; reason?: string };
  'conference.participantKicked': { kickedId: string; isReplaced: boolean };
  /** It may be us. */
  'conference.dominantSpeakerChanged': { participantId: string };
  'conference.localAudioMutedByRemote': { initiatorId: string };
  'conference.localVideoMutedByRemote': Orders['localVideoMutedByRemote'];
  'conference.roomPinChanged': Orders['roomPinChanged'];
  'conference.screenShareDrawMessageReceived': { message: string };
  /** Names of video sources. */
  'conference.forwardedSourcesChanged': { forwarded: string[] };
  'conference.localStatsUpdated': MeldoRtkLocalStats;
  'conference.remoteStatsUpdated': { participantId: string; stats: MeldoRtkRemoteStats };
}

export interface StageEvents {
  'stage.roomPinChanged': Orders['roomPinChanged'];
  'stage.localVideoMutedByRemote': Orders['localVideoMutedByRemote'];
}
