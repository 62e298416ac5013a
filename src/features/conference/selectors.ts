/*
 * Reads the conference slice for the rest of the app, from plain fields to derived lists.
 * Participants are stored as a list of ids, which holds the order, and a map of records, and the
 * selectors here join the two. Raised hands form a chain: remote hands and ours are merged and
 * sorted, then reduced to ids, from which the count, a person's turn and the screen order follow.
 * Derived id lists keep their identity while their content is equal, so a changed record does not
 * disturb those who depend only on ids.
 */
import { createSelector } from '@reduxjs/toolkit';
import { shallowEqual } from 'react-redux';
import type { RootState } from '../../shared/store';
import { compareRaisedHands } from './compareRaisedHands';

// The tiles and what we ask of the bridge are compared by identity after every action: a list of
// ids stays the same one while people only change their names.
const sameList = { memoizeOptions: { resultEqualityCheck: shallowEqual } };

export const conferenceStateSelector = (state: RootState) => state.conference.conferenceState;

export const conferenceStatusSelector = (state: RootState) => conferenceStateSelector(state).type;

export const conferenceIsConnectingSelector = (state: RootState) =>
  conferenceStatusSelector(state) === 'connecting';

export const conferenceIsJoinedSelector = (state: RootState) =>
  conferenceStatusSelector(state) === 'joined';

/**
 * The id lives inside the 'connecting' variant of the state, so it is undefined as soon as the
 * join succeeds, fails or is given up.
 */
export const connectingConferenceIdSelector = (state: RootState) => {
  const conference = conferenceStateSelector(state);
  return conference.type === 'connecting' ? conference.state.conferenceId : undefined;
};

export const failedConferenceIdSelector = (state: RootState) => {
  const conference = conferenceStateSelector(state);
  return conference.type === 'failed' ? conference.state.conferenceId : undefined;
};

/**
 * Written when a join is fulfilled and gone when the conference ends. During a first join it is
 * still undefined; connectingConferenceIdSelector has the id then.
 */
export const activeConferenceIdSelector = (state: RootState) => state.conference.conferenceId;

export const localParticipantIdSelector = (state: RootState) => state.conference.localParticipantId;

export const dominantSpeakerIdSelector = (state: RootState) => state.conference.dominantSpeakerId;

export const remoteParticipantIdsSelector = (state: RootState) =>
  state.conference.remoteParticipantIds;

export const remoteParticipantsMapSelector = (state: RootState) =>
  state.conference.remoteParticipants;

/**
 * An id without a record adds nothing, since flatMap flattens the empty array away. The result is
 * a new array whenever the ids or any record change.
 */
export const remoteParticipantsSelector = createSelector(
  [remoteParticipantIdsSelector, remoteParticipantsMapSelector],
  (ids, participants) => ids.flatMap(id => participants[id] ?? []),
);

/**
 * The type promises a record, but an unknown id gives undefined, so callers have to allow for
 * that.
 */
export const remoteParticipantByIdSelector = (state: RootState, participantId: string) =>
  remoteParticipantsMapSelector(state)[participantId];

/** With us. */
export const participantsCountSelector = (state: RootState) =>
  remoteParticipantIdsSelector(state).length + 1;

export const conferenceIsNotAloneSelector = (state: RootState) =>
  remoteParticipantIdsSelector(state).length > 0;

export const inactiveRemoteParticipantsCountSelector = createSelector(
  [remoteParticipantsSelector],
  participants =>
    participants.filter(({ connectionStatus }) => connectionStatus === 'inactive').length,
);

export const remoteParticipantConnectionStatusSelector = (
  state: RootState,
  participantId: string,
) => remoteParticipantByIdSelector(state, participantId)?.connectionStatus;

export const remoteParticipantIsDominantSelector = (state: RootState, participantId: string) =>
  dominantSpeakerIdSelector(state) === participantId;

// Tracks

const audioTracksOf = (state: RootState, participantId: string) =>
  Object.values(state.conference.remoteAudioTracks[participantId] ?? {});

/**
 * With several audio tracks the first in the record is taken; without one the result is undefined.
 */
export const remoteParticipantAudioTrackSelector = (state: RootState, participantId: string) =>
  audioTracksOf(state, participantId)[0];

/**
 * Muted only if no track is audible: one muted and one open track give false. Somebody without an
 * audio track counts as muted, because every is true for an empty list.
 */
export const remoteParticipantIsAudioMutedSelector = (state: RootState, participantId: string) =>
  audioTracksOf(state, participantId).every(({ muted }) => muted);

export const remoteCameraTracksSelector = (state: RootState) => state.conference.remoteCameraTracks;

export const remoteScreenShareTracksSelector = (state: RootState) =>
  state.conference.remoteScreenShareTracks;

export const remoteParticipantCameraTrackSelector = (state: RootState, participantId: string) =>
  remoteCameraTracksSelector(state)[participantId];

export const remoteParticipantScreenShareTrackSelector = (
  state: RootState,
  participantId: string,
) => remoteScreenShareTracksSelector(state)[participantId];

/** The newest last. */
export const remoteCameraParticipantIdsSelector = (state: RootState) =>
  state.conference.remoteCameraParticipantIds;

/** The newest last. */
export const remoteScreenShareParticipantIdsSelector = (state: RootState) =>
  state.conference.remoteScreenShareParticipantIds;

export const remoteScreenShareCountSelector = (state: RootState) =>
  remoteScreenShareParticipantIdsSelector(state).length;

// Raised hands

const localRaisedHandSelector = (state: RootState) => state.conference.localRaisedHand;

/**
 * The hand is undefined until a toggle has been answered, and that reads as down.
 */
export const localParticipantRaisedHandSelector = (state: RootState) =>
  localRaisedHandSelector(state)?.handRaised === true;

/** Ours among them, in the order of their turns. */
const raisedHandsSelector = createSelector(
  [remoteParticipantsSelector, localRaisedHandSelector, localParticipantIdSelector],
  (participants, localHand, localParticipantId) => {
    // filter makes a new array, so the push and the sort below leave the memoized participants
    // list alone.
    const hands: { id: string; raisedHandTimestamp?: number; raisedHandOrder?: number }[] =
      participants.filter(({ raisedHand }) => raisedHand);
    if (localHand?.handRaised) {
      hands.push({
        id: localParticipantId ?? '',
        raisedHandTimestamp: localHand.serverTimestamp,
        raisedHandOrder: localHand.handRaiseOrder,
      });
    }
    return hands.sort(compareRaisedHands);
  },
);

/**
 * Any change to a participant record rebuilds the hands above, but if the ids come out the same,
 * the previous array is returned and selectors built on it do not run again.
 */
const raisedHandIdsSelector = createSelector(
  [raisedHandsSelector],
  hands => hands.map(({ id }) => id),
  sameList,
);

export const raisedHandsCountSelector = (state: RootState) => raisedHandIdsSelector(state).length;

/** Counted from 1; undefined while the hand is down. Our own id is answered too. */
export const remoteParticipantRaisedHandOrderSelector = (
  state: RootState,
  participantId: string,
) => {
  // With hands in the order b, a, the answer for a is index 1 plus 1, so 2.
  const index = raisedHandIdsSelector(state).indexOf(participantId);
  return index >= 0 ? index + 1 : undefined;
};

/**
 * One above the highest order in use, not the number of hands: orders 2 and 5 give 6. A hand
 * without an order counts as 0, and with no hands at all the result is 1.
 */
export const nextRaisedHandOrderSelector = (state: RootState) =>
  Math.max(0, ...raisedHandsSelector(state).map(({ raisedHandOrder }) => raisedHandOrder ?? 0)) + 1;

/** As on the screen: whoever wants to speak goes first, the others stay where they came in. */
export const sortedRemoteParticipantIdsSelector = createSelector(
  [raisedHandIdsSelector, remoteParticipantIdsSelector],
  (raisedHandIds, ids) => {
    // Our own id can be among the raised hands but is not a remote one, so it is dropped here. For
    // hands me, c, a and people a, b, c, waiting is c, a and the result is c, a, b.
    const waiting = raisedHandIds.filter(id => ids.includes(id));
    return [...waiting, ...ids.filter(id => !waiting.includes(id))];
  },
  sameList,
);

/**
 * The ids fix the order and the map supplies the records, so a changed name gives a new array here
 * while the id list stays the same.
 */
export const sortedRemoteParticipantsSelector = createSelector(
  [sortedRemoteParticipantIdsSelector, remoteParticipantsMapSelector],
  (ids, participants) => ids.flatMap(id => participants[id] ?? []),
);
