/** A route's name is its feature, a slash and its screen. */
function defineRoutes<Feature extends string, Screen extends string>(
  feature: Feature,
  screens: readonly Screen[],
) {
  return Object.fromEntries(screens.map(screen => [screen, `${feature}/${screen}`])) as {
    readonly [Key in Screen]: `${Feature}/${Key}`;
  };
}

export const AboutAppRoutes = defineRoutes('aboutApp', ['Root']);
export const AudioDeviceRoutes = defineRoutes('audioDevice', ['AudioDevicePicker']);
export const AudioOnlyRoutes = defineRoutes('audioOnly', ['ConfirmationModal']);
export const BootstrapRoutes = defineRoutes('bootstrap', ['Root']);
export const CallsRoutes = defineRoutes('calls', ['Root', 'OutgoingCallsBottomSheet']);
export const ChatRoutes = defineRoutes('chat', [
  'Root',
  'MediaGallery',
  'AttachmentPickerBottomSheet',
  'MessageDeletionModal',
]);
export const ConferenceRoutes = defineRoutes('conference', [
  'Prejoin',
  'PrejoinStatus',
  'Root',
  'Menu',
  'TileMenu',
  'LocalParticipantStats',
  'RemoteParticipantStats',
  'ReconnectDialog',
  'RejoinDialog',
  'Kick',
  'TimeoutEnd',
  'ModeratorEnd',
  'ModeratorLeaveBottomSheet',
  'ModeratorCandidateList',
  'EndForAllConfirmationDialog',
  'Feedback',
]);
export const KioskRoutes = defineRoutes('kiosk', ['Connection']);
export const LobbyTicketRoutes = defineRoutes('lobbyTicket', ['WaitingParticipants']);
export const MessengerRoomRoutes = defineRoutes('messengerRoom', [
  'CreationModal',
  'CreationResultModal',
  'NoPermissionModal',
]);
export const NoiseSuppressionRoutes = defineRoutes('noiseSuppression', ['BottomSheet', 'Settings']);
export const OnTheGoRoutes = defineRoutes('onTheGo', ['Root']);
export const ParticipantsRoutes = defineRoutes('participants', [
  'ParticipantList',
  'ActionConfirmationModal',
]);
export const PollsRoutes = defineRoutes('polls', ['VotingResults']);
export const RecordingRoutes = defineRoutes('recording', [
  'StartBottomSheet',
  'StopBottomSheet',
  'AttentionBottomSheet',
]);
export const RoomSettingsRoutes = defineRoutes('roomSettings', [
  'Root',
  'GeneralSettings',
  'SecuritySettings',
  'Moderators',
]);
export const ScreenShareDrawRoutes = defineRoutes('screenShareDraw', ['TextComposer']);
export const SessionHallRoutes = defineRoutes('sessionHall', ['ChangeBottomSheet']);
export const SpeakerTimerRoutes = defineRoutes('speakerTimer', ['Root', 'DeletionModal']);
export const VirtualBackgroundRoutes = defineRoutes('virtualBackground', [
  'Root',
  'CannotBeAppliedModal',
]);
/** The screens of the whiteboards' own stack. */
export const WhiteboardsRoutes = defineRoutes('whiteboards', [
  'WhiteboardList',
  'WhiteboardOpening',
  'WhiteboardCreation',
  'EditCapabilities',
  'LinkAccess',
]);
/** The whiteboard screens that lie over the meeting. */
export const WhiteboardsRootRoutes = defineRoutes('whiteboards', [
  'CannotOpenModal',
  'WhiteboardCopying',
  'ActionMenu',
  'WhiteboardRenaming',
  'CloseConfirmation',
  'LockLimit',
  'Participants',
]);

// A screen of a nested stack is reached through the stack's route with the parameter `screen`.
export const roomSettingsStackRoute = 'roomSettings/Stack';
export const whiteboardsStackRoute = 'whiteboards/Stack';
