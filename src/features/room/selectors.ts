/*
 * Answers questions about the room from the store: its settings, its halls, and what the local
 * participant may do there. Plain selectors read a field through roomSelector and cope with a room
 * that has not been loaded. Those that search lists of people are built with createSelector and
 * recompute when the room's lists or the local participant change by reference. The compound ones
 * join both kinds, putting the cheap setting before the search.
 */
import { createSelector } from '@reduxjs/toolkit';
import { MeldoInputPolicyEnum, MeldoRoomSecurityType } from '../../shared/api';
import type { SessionHall } from '../../shared/api';
import type { RootState } from '../../shared/store';
import { isListedAsModerator, isParticipantModerator, roomHasModerator } from './moderators';
import type { ParticipantIdentity } from './moderators';

// Most features ask these after every action. Whatever walks through people is memoised, and is
// asked only where the room's settings leave the question open.

export const roomSelector = (state: RootState) => state.room.room;

export const roomNameSelector = (state: RootState) => roomSelector(state)?.roomName;

export const roomTitleSelector = (state: RootState) => roomSelector(state)?.title;

export const mainConferenceIdSelector = (state: RootState) => roomSelector(state)?.conferenceId;

export const stageConferenceIdSelector = (state: RootState) =>
  roomSelector(state)?.stageConferenceId;

export const roomAudioPolicySelector = (state: RootState) => roomSelector(state)?.audioPolicy;

export const roomVideoPolicySelector = (state: RootState) => roomSelector(state)?.videoPolicy;

export const roomScreenSharePolicySelector = (state: RootState) =>
  roomSelector(state)?.screenSharePolicy;

export const roomSipSettingsSelector = (state: RootState) => roomSelector(state)?.sipSettings;

export const roomOnlineUsersSelector = (state: RootState) => roomSelector(state)?.onlineUsers;

export const roomOnlineUsersCountSelector = (state: RootState) =>
  roomSelector(state)?.usersOnline ?? 0;

export const roomSecurityTypeSelector = (state: RootState) => roomSelector(state)?.securityType;

export const isPinCodeEnabledSelector = (state: RootState) =>
  roomSecurityTypeSelector(state) === MeldoRoomSecurityType.PinCode;

export const virtualBackgroundIsDisabledInRoomSelector = (state: RootState) =>
  roomSelector(state)?.disableVirtualBackgrounds ?? false;

export const clusterRegionSelector = (state: RootState) => state.room.region;

export const reachedTariffLimitSelector = (state: RootState) =>
  state.room.roomLimit?.reachedTariffLimit;

/**
 * One shared object stands for an unknown participant: a new one on each call would defeat the
 * memoised selectors below.
 */
const noParticipant: ParticipantIdentity = {};
const localParticipantSelector = (state: RootState) => state.room.localParticipant ?? noParticipant;

export const roomHasModeratorSelector = (state: RootState) => roomHasModerator(roomSelector(state));

export const userIsListedAsModeratorSelector = createSelector(
  [roomSelector, localParticipantSelector],
  isListedAsModerator,
);

/**
 * Differs from the listed check in a room without moderators: there a signed-in person passes
 * here, though no list names them.
 */
export const userIsModeratorSelector = createSelector(
  [roomSelector, localParticipantSelector],
  isParticipantModerator,
);

export const screenShareIsForbiddenByPolicySelector = (state: RootState) =>
  roomScreenSharePolicySelector(state) === MeldoInputPolicyEnum.Disabled &&
  !userIsModeratorSelector(state);

/**
 * In a room with a moderator, whoever is not one waits. In a room with none, a signed-in person
 * counts as a moderator and enters, while a guest with an anonymous id waits. Without the lobby
 * nobody waits.
 */
export const lobbyApprovalIsNeededInRoomSelector = (state: RootState) =>
  roomSelector(state)?.enableLobby === true &&
  !userIsModeratorSelector(state) &&
  (roomHasModeratorSelector(state) || Boolean(state.room.localParticipant?.anonymousId));

export const sessionHallsEnabledSelector = (state: RootState) =>
  roomSelector(state)?.enableSessionHall ?? false;

export const sessionHallsMovesIsDisabledSelector = (state: RootState) =>
  roomSelector(state)?.disableHallsMoves ?? false;

/**
 * Shared for the same reason as the empty participant: the hall search is memoised by reference.
 */
const noSessionHalls: SessionHall[] = [];
export const sessionHallsSelector = (state: RootState) =>
  roomSelector(state)?.sessionHalls ?? noSessionHalls;

export const sessionHallByConferenceIdSelector = (state: RootState, conferenceId: string) =>
  sessionHallsSelector(state).find(hall => hall.conferenceId === conferenceId);

/**
 * The main conference belongs to the room whatever its settings; that of a hall counts just while
 * halls are enabled.
 */
export const roomHasConferenceSelector = (state: RootState, conferenceId: string) =>
  conferenceId === mainConferenceIdSelector(state) ||
  (sessionHallsEnabledSelector(state) &&
    sessionHallByConferenceIdSelector(state, conferenceId) !== undefined);

const sessionHallOfUserSelector = createSelector(
  [sessionHallsSelector, localParticipantSelector],
  (halls, { anonymousId, userKey }) => {
    // The anonymous id wins when both are set, as it does in the moderator check.
    const localId = anonymousId || userKey;
    // Without this, an undefined id would equal the missing key or anonymousId of some listed
    // user, and a stranger's hall would be returned.
    if (!localId) return undefined;
    return halls.find(({ users }) =>
      users?.some(user => user.userInfo?.key === localId || user.anonymousId === localId),
    );
  },
);

/**
 * With halls switched off an assignment left in the list has no effect, and the list is not
 * searched.
 */
export const userAssignedSessionHallSelector = (state: RootState) =>
  sessionHallsEnabledSelector(state) ? sessionHallOfUserSelector(state) : undefined;
