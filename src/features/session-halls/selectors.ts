/*
 * Works out which conference of the room the user should join, which hall they are in now, and
 * whether the moderator's role has to be handed on. It joins the room's settings and lists with
 * the conference's state and the hall named at the launch. A remembered or requested conference is
 * checked against the room first, so one that is gone gives way to the next choice, down to the
 * main conference.
 */
import { createSelector } from '@reduxjs/toolkit';
import { shallowEqual } from 'react-redux';
import type { RootState } from '../../shared/store';
import { launchSessionHallIdSelector } from '../app-lifecycle';
import {
  activeConferenceIdSelector,
  buildRoomWithSessionHallKey,
  conferenceIsNotAloneSelector,
  failedConferenceIdSelector,
  remoteParticipantsSelector,
} from '../conference';
import {
  isParticipantModerator,
  mainConferenceIdSelector,
  roomHasConferenceSelector,
  roomHasModeratorSelector,
  roomNameSelector,
  roomSelector,
  sessionHallByConferenceIdSelector,
  sessionHallsEnabledSelector,
  sessionHallsSelector,
  userAssignedSessionHallSelector,
  userIsModeratorSelector,
} from '../room';

// Where the user is among the room's conferences, and who else has a say there.

const launchConferenceIdSelector = (state: RootState) => {
  const hallId = launchSessionHallIdSelector(state);
  // A hall in the launch parameters means nothing while the room has halls switched off.
  if (!hallId || !sessionHallsEnabledSelector(state)) return undefined;
  // An id that matches no hall gives undefined, and the choice falls through to the main
  // conference.
  return sessionHallsSelector(state).find(({ id }) => id === hallId)?.conferenceId;
};

/** Whoever was in a conference of the room, or failed to join it, goes back there. */
const ownConferenceIdSelector = (state: RootState) => {
  // The active conference goes before the failed one, which matters when both are set.
  const conferenceId = activeConferenceIdSelector(state) || failedConferenceIdSelector(state);
  // A hall may have been closed in the meantime; going back to it would then lead nowhere.
  return conferenceId && roomHasConferenceSelector(state, conferenceId) ? conferenceId : undefined;
};

/** The conference to join. */
export const targetConferenceIdSelector = (state: RootState) =>
  userAssignedSessionHallSelector(state)?.conferenceId ||
  ownConferenceIdSelector(state) ||
  launchConferenceIdSelector(state) ||
  mainConferenceIdSelector(state);

export const currentSessionHallSelector = (state: RootState) => {
  const conferenceId = activeConferenceIdSelector(state);
  // The main conference is no hall, so being there gives undefined, as does being in no
  // conference.
  if (!conferenceId || conferenceId === mainConferenceIdSelector(state)) return undefined;
  return sessionHallByConferenceIdSelector(state, conferenceId);
};

export const currentSessionHallTitleSelector = (state: RootState) =>
  currentSessionHallSelector(state)?.title;

/**
 * In room "demo" the hall "north" gives "demo@north", and the main conference gives "demo", which
 * keeps things of different halls apart.
 */
export const roomWithSessionHallSelector = (state: RootState) =>
  buildRoomWithSessionHallKey(roomNameSelector(state), currentSessionHallSelector(state));

export const userCanEndConferenceForAllSelector = (state: RootState) =>
  userIsModeratorSelector(state) && conferenceIsNotAloneSelector(state);

/**
 * Uses the same rule as for the local user, so listed guests count as well as signed-in people.
 */
const otherModeratorIsPresentSelector = createSelector(
  [roomSelector, remoteParticipantsSelector],
  (room, participants) =>
    participants.some(participant => isParticipantModerator(room, participant)),
);

/**
 * The room must have a listed moderator: where nobody is listed, every signed-in person counts as
 * one and there is no role to hand over. The search through the participants comes last.
 */
export const userIsLastModeratorSelector = (state: RootState) =>
  roomHasModeratorSelector(state) &&
  userIsModeratorSelector(state) &&
  !otherModeratorIsPresentSelector(state);

/** Who could take over the moderator's role. */
export const moderatorCandidatesSelector = createSelector(
  [roomSelector, remoteParticipantsSelector],
  (room, participants) =>
    participants.filter(
      participant => !participant.sipNumber && !isParticipantModerator(room, participant),
    ),
  { memoizeOptions: { resultEqualityCheck: shallowEqual } },
);
