export const MetricsCategories = {
  Moderation: 'moderation',
  Conference: 'conference',
  Demonstration: 'demonstration',
  EntranceToRoom: 'entranceToRoom',
  Dial: 'dial',
  Kiosk: 'kiosk',
  Denoiser: 'denoiser',
  Settings: 'settings',
  VirtualBackground: 'virtualBackground',
  Meeting: 'meeting',
  Poll: 'poll',
  Calls: 'calls',
  Sip: 'sip',
  Recording: 'recording',
  Camera: 'camera',
  Version: 'version',
  SpeakerTimer: 'speakerTimer',
  CodePush: 'codePush',
  PictureInPicture: 'pictureInPicture',
  Lobby: 'lobby',
  Whiteboards: 'whiteboards',
  Feedback: 'feedback',
  MeetingChat: 'meetingChat',
} as const;
type MetricsCategory = (typeof MetricsCategories)[keyof typeof MetricsCategories];

const actionsByCategory = {
  [MetricsCategories.Moderation]: {
    AddModerator: 'addModerator',
    RemoveModerator: 'removeModerator',
  },
  [MetricsCategories.Conference]: {
    HandRaise: 'handRaise',
    AudioMutedByRoom: 'audioMutedByRoom',
    StartConference: 'startConference',
    ShowNotificationAccessAnonymous: 'showNotificationAccessAnonymous',
    ClickNotificationAccessAnonymous: 'clickNotificationAccessAnonymous',
    EnterModeGo: 'enterModeGo',
    LeaveModeGo: 'leaveModeGo',
    EcoMode: 'ecoMode',
  },
  [MetricsCategories.Demonstration]: {
    StartScreenSharing: 'startScreenSharing',
    StopScreenSharing: 'stopScreenSharing',
    Drawing: 'drawing',
    DrawToolUsed: 'drawToolUsed',
  },
  [MetricsCategories.EntranceToRoom]: {
    GotoRoom: 'gotoRoom',
    LeaveRoom: 'leaveRoom',
    SetAudioMuteOnEntrance: 'setAudioMuteOnEntrance',
    SetVideoMuteOnEntrance: 'setVideoMuteOnEntrance',
  },
  [MetricsCategories.Dial]: {
    StartDial: 'startDial',
  },
  [MetricsCategories.Kiosk]: {
    ConnectKiosk: 'connectKiosk',
    AcceptConnectToDevice: 'acceptConnectToDevice',
    ConnectByCodeWhenKioskInRoom: 'connectByCodeWhenKioskInRoom',
  },
  [MetricsCategories.Denoiser]: {
    NoiseCancellationStart: 'noiseCancellationStart',
    NoiseCancellationStop: 'noiseCancellationStop',
    NoiseCancellationFallback: 'noiseCancellationFallback',
  },
  [MetricsCategories.Settings]: {
    SetNoiseSuppression: 'setNoiseSuppression',
    SetVirtualBackground: 'setVirtualBackground',
    OpenSettingsRoomGeneral: 'openSettingsRoomGeneral',
  },
  [MetricsCategories.VirtualBackground]: {
    NativeMobileVirtualBackgroundSession: 'nativeMobileVirtualBackgroundSession',
    VirtualBackgroundUnavailableOnStart: 'virtualBackgroundUnavailableOnStart',
  },
  [MetricsCategories.Meeting]: {
    CopyLink: 'copyLink',
  },
  [MetricsCategories.Poll]: {
    CompletePoll: 'completePoll',
    AddVote: 'addVote',
    RetractVote: 'retractVote',
    RemovePoll: 'removePoll',
  },
  [MetricsCategories.Calls]: {
    OpenContactsModal: 'openContactsModal',
    SearchContact: 'searchContact',
    AddToFavorites: 'addToFavorites',
    SelectMethod: 'selectMethod',
    StartCall: 'startCall',
    CalleeParticipated: 'calleeParticipated',
    CallRejected: 'callRejected',
    IncomingCallPopupAction: 'incomingCallPopupAction',
    IncomingCall: 'incomingCall',
    IncomingCallPopup: 'IncomingCallPopup',
  },
  [MetricsCategories.Sip]: {
    IncomingSipCall: 'incomingSipCall',
  },
  [MetricsCategories.Recording]: {
    CancelRecording: 'cancelRecording',
    StartRecording: 'startRecording',
    StopRecording: 'stopRecording',
    OpenRecordingModal: 'openRecordingModal',
    ShowLimitBanner: 'showLimitBanner',
  },
  [MetricsCategories.Camera]: {
    Switch: 'switch',
  },
  [MetricsCategories.Version]: {
    ClickOnChange: 'clickOnChange',
    Update: 'update',
  },
  [MetricsCategories.SpeakerTimer]: {
    RunTimer: 'runTimer',
    StartTimer: 'startTimer',
    CloseTimer: 'closeTimer',
    StopTimer: 'stopTimer',
    AddTime: 'addTime',
  },
  [MetricsCategories.CodePush]: {
    CodePushUpdateDownloading: 'codePushUpdateDownloading',
    CodePushUpdateInstalled: 'codePushUpdateInstalled',
  },
  [MetricsCategories.PictureInPicture]: {
    PictureInPictureEnter: 'pictureInPictureEnter',
    PictureInPictureExit: 'pictureInPictureExit',
    PictureInPictureUnavailableOnStart: 'pictureInPictureUnavailableOnStart',
    PictureInPictureAvailabilityChanged: 'pictureInPictureAvailabilityChanged',
    PictureInPictureForceEnter: 'pictureInPictureForceEnter',
  },
  [MetricsCategories.Lobby]: {
    LobbyTicketApprove: 'lobbyTicketApprove',
    LobbyTicketReject: 'lobbyTicketReject',
    LobbyTicketApproveAll: 'lobbyTicketApproveAll',
  },
  [MetricsCategories.Whiteboards]: {
    ListOpenInConference: 'listOpenInConference',
    OpenInConference: 'openInConference',
    ConferenceError: 'conferenceError',
    AccessLink: 'accessLink',
    CreateInConference: 'createInConference',
    CopyWhiteboard: 'copy',
    RenameWhiteboard: 'rename',
    CloseInConference: 'closeInConference',
    OpenCopyDialog: 'openCopyDialog',
    OpenRenameDialog: 'openRenameDialog',
    CollapseWhiteboard: 'collapse',
    ZoomWhiteboard: 'zoom',
  },
  [MetricsCategories.Feedback]: {
    ShowReviewForm: 'showReviewForm',
    SubmitReview: 'submitReview',
    ShowDetailedReview: 'showDetailedReview',
    DetailedReview: 'detailedReview',
    ShowStorePrompt: 'showStorePrompt',
    StorePrompt: 'storePrompt',
    RedirectToStore: 'redirectToStore',
  },
  [MetricsCategories.MeetingChat]: {
    ShowChatEntryPoint: 'showChatEntryPoint',
    ShowToolsEntryPoint: 'showToolsEntryPoint',
    CloseChatEntryPoint: 'closeChatEntryPoint',
    OpenCreateModal: 'openCreateModal',
    CreateMeetingChatInConference: 'createMeetingChatInConference',
    OpenMeetingChat: 'openMeetingChat',
  },
} as const satisfies Record<MetricsCategory, Record<string, string>>;

type ActionsByCategory = typeof actionsByCategory;
type AllActions = {
  [Category in MetricsCategory]: (actions: ActionsByCategory[Category]) => void;
}[MetricsCategory] extends (actions: infer Actions) => void
  ? Actions
  : never;

/** What a feature can report to the service's analytics. */
export const MetricsAction: AllActions = Object.assign({}, ...Object.values(actionsByCategory));
export type MetricsAction = AllActions[keyof AllActions];

export const metricAction2MetricCategory = Object.fromEntries(
  Object.entries(actionsByCategory).flatMap(([category, actions]) =>
    Object.values(actions).map(action => [action, category]),
  ),
) as Record<MetricsAction, MetricsCategory>;

/** Analytics tell these apart from another category's action of the same name. */
export const metricActionNameOverrides: { [Action in MetricsAction]?: string } = {
  [MetricsAction.CreateMeetingChatInConference]: MetricsAction.CreateInConference,
};

/** Where somebody was called from. */
export const Locations = {
  CallScreenLocation: 'contacts-modal',
  ContactsPageLocation: 'contacts-page',
} as const;
