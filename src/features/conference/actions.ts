/*
 * Declares the plain actions that bring news of the conference into the store; there is no logic
 * here. `joinConference` dispatches the first two from its callbacks, while the join is still
 * running. Most other payloads take their type from the engine's event maps, so an event and its
 * action have the same shape.
 */
import { createAction } from '@reduxjs/toolkit';
import type {
  ConferenceError,
  ConferenceEvents,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
  RemoteParticipantEvents,
  RemoteTrackEvents,
} from '../../shared/rtk';

interface JoiningConference {
  conferenceId: string;
}

/** Signalling is up; the join may still fail. */
export const conferenceEstablished = createAction<JoiningConference>(
  'conference/conferenceEstablished',
);

export const conferenceJoinInProgress = createAction<JoiningConference>(
  'conference/conferenceJoinInProgress',
);

// What the engine reports of the joined conference, as it stands.

/** Whoever is there when we join. */
export const setRemoteParticipants = createAction<{ participants: MeldoRtkRemoteParticipant[] }>(
  'conference/setRemoteParticipants',
);

/**
 * `isReplacing` marks somebody who comes back after a broken line, and the matching departure
 * carries `isReplaced`.
 */
export const remoteParticipantJoined = createAction<
  RemoteParticipantEvents['remoteParticipant.joined']
>('conference/remoteParticipantJoined');

export const remoteParticipantUpdated = createAction<
  RemoteParticipantEvents['remoteParticipant.updated']
>('conference/remoteParticipantUpdated');

export const remoteParticipantLeft = createAction<
  RemoteParticipantEvents['remoteParticipant.left']
>('conference/remoteParticipantLeft');

/**
 * Carries the whole list; the three track actions below carry one change each.
 */
export const setRemoteTracks = createAction<{ tracks: MeldoRtkRemoteTrack[] }>(
  'conference/setRemoteTracks',
);

export const remoteTrackAdded = createAction<RemoteTrackEvents['remoteTrack.added']>(
  'conference/remoteTrackAdded',
);

export const remoteTrackUpdated = createAction<RemoteTrackEvents['remoteTrack.updated']>(
  'conference/remoteTrackUpdated',
);

/**
 * Names the track itself, because the participant may already have a newer one that must stay.
 */
export const remoteTrackRemoved = createAction<RemoteTrackEvents['remoteTrack.removed']>(
  'conference/remoteTrackRemoved',
);

/**
 * The speaker can also be ourselves.
 */
export const dominantSpeakerChanged = createAction<
  ConferenceEvents['conference.dominantSpeakerChanged']
>('conference/dominantSpeakerChanged');

/** Somebody else lowered our hand. */
export const localHandLowered = createAction('conference/localHandLowered');

/**
 * Somebody was sent away, and `kickedId` tells who; `conferenceKicked` below is a separate event.
 */
export const participantKicked = createAction<ConferenceEvents['conference.participantKicked']>(
  'conference/participantKicked',
);

export const conferenceLeft = createAction('conference/conferenceLeft');

/**
 * Carries the id of the conference that failed, unlike `conferenceLeft`, which has no payload.
 */
export const conferenceFailed = createAction<{ conferenceId: string; error: ConferenceError }>(
  'conference/conferenceFailed',
);

export const conferenceKicked = createAction<ConferenceEvents['conference.kicked']>(
  'conference/conferenceKicked',
);
