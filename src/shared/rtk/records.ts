import type { ReceiverVideoConstraints } from '../../../contract/bridgeChannel';

// What the rest of the module learns of the library's objects.

/** Microphone, camera or shared screen. There is at most one track of each. */
export type LocalTrackDeviceType = 'audio' | 'video' | 'desktop';

export interface MeldoRtkLocalTrack {
  trackId: string;
  mediaType: 'audio' | 'video';
  /** "desktop" is a shared screen; null for sound. */
  videoType: 'camera' | 'desktop' | null;
  muted: boolean;
  facingMode: 'user' | 'environment' | null;
  streamId: string;
  /** For video views. */
  streamURL: string;
  isReceivingData: boolean;
  captureSettings: { width?: number; height?: number; frameRate?: number } | null;
}

export interface MeldoRtkRemoteTrack {
  trackId: string;
  participantId: string;
  mediaType: 'audio' | 'video';
  videoType: 'camera' | 'desktop' | null;
  muted: boolean;
  streamId: string;
  streamURL: string;
  ssrc: number;
  sourceName: string | null;
}

export interface MeldoRtkRemoteParticipant {
  id: string;
  displayName: string;
  raisedHand: boolean;
  raisedHandOrder?: number;
  /** The service's time, in milliseconds since the epoch. */
  raisedHandTimestamp?: number;
  /** Records the conference on the own device. */
  isLocalRecorder: boolean;
  /** "inactive" while no media source is announced. */
  connectionStatus: 'active' | 'inactive';
  /** What the others may do on a screen that this participant shares. */
  screenShareDrawAccess: 'allowed' | 'viewOnly' | 'off';
  userKey?: string;
  post?: string;
  avatarURL?: string;
  anonymousId?: string;
  /** Of somebody who came by phone. */
  sipNumber?: string;
}

/** Records the conference for the service; key and name are those of whoever started it. */
export interface CloudRecorder {
  participantId: string;
  userKey?: string;
  displayName: string;
}

/** Who we are, as the others are told. */
export interface MeldoRtkLocalParticipantInfo {
  userKey?: string;
  anonymousId?: string;
  displayName?: string;
  avatarUrl?: string;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  post?: string;
  profileUrl?: string;
  avatarInfo?: unknown;
}

export interface MeldoRtkJoinArgs {
  conferenceId: string;
  roomName: string;
  pinCode?: string;
  ticketId?: string;
  participant: MeldoRtkLocalParticipantInfo;
}

export interface MeldoRtkJoinCallbacks {
  /** Signalling is up; the conference isn't joined yet. */
  onConnectionEstablished(): void;
  onJoinInProgress(): void;
}

export type ReceiverConstraints = ReceiverVideoConstraints;
