export { assignModerator, fetchClusterRegion, fetchRoom, fetchRoomLimit } from './asyncActions';
export { isParticipantModerator } from './moderators';
export type { ParticipantIdentity } from './moderators';
export { isSessionHallRoomName } from './sessionHallRoomName';
export {
  clusterRegionSelector,
  isPinCodeEnabledSelector,
  lobbyApprovalIsNeededInRoomSelector,
  mainConferenceIdSelector,
  reachedTariffLimitSelector,
  roomAudioPolicySelector,
  roomHasConferenceSelector,
  roomHasModeratorSelector,
  roomNameSelector,
  roomOnlineUsersCountSelector,
  roomOnlineUsersSelector,
  roomScreenSharePolicySelector,
  roomSecurityTypeSelector,
  roomSelector,
  roomSipSettingsSelector,
  roomTitleSelector,
  roomVideoPolicySelector,
  screenShareIsForbiddenByPolicySelector,
  sessionHallByConferenceIdSelector,
  sessionHallsEnabledSelector,
  sessionHallsMovesIsDisabledSelector,
  sessionHallsSelector,
  stageConferenceIdSelector,
  userAssignedSessionHallSelector,
  userIsListedAsModeratorSelector,
  userIsModeratorSelector,
  virtualBackgroundIsDisabledInRoomSelector,
} from './selectors';
export { roomReceived, roomSettingsUpdateReceived, setRoomLocalParticipantInfo } from './slice';
