/** The records that the service and the module exchange. What may be absent has a "?". */

type ValueOf<Values> = Values[keyof Values];

/**
 * The strings are what travels, the capitalised keys are for code only. "as const" keeps each
 * value a literal; without it ValueOf would give plain string and wrong values would compile.
 */
export const BillingTariffType = {
  Demo: 'demo',
  Trial: 'trial',
  Paid: 'paid',
  Free: 'free',
} as const;
/**
 * Shares its name with the constant: in a type it means 'demo' | 'trial' | 'paid' | 'free', in an
 * expression the object. The pairs below work the same way, and a new value in the object widens
 * the union by itself.
 */
export type BillingTariffType = ValueOf<typeof BillingTariffType>;

/**
 * Checked in chat records, but the channel in the path of fetchMessages is a plain string, so pass
 * a value from here.
 */
export const MeldoChatChannel = {
  General: 'general',
  Questions: 'questions',
} as const;
export type MeldoChatChannel = ValueOf<typeof MeldoChatChannel>;

export const MeldoRoomEntryRequestStatus = {
  None: 'none',
  Approved: 'approved',
  Rejected: 'rejected',
} as const;
export type MeldoRoomEntryRequestStatus = ValueOf<typeof MeldoRoomEntryRequestStatus>;

/**
 * Types the three policies of a room separately. They are optional there, so a reader meets
 * undefined as well as 'none'.
 */
export const MeldoInputPolicyEnum = {
  None: 'none',
  Muted: 'muted',
  Disabled: 'disabled',
} as const;
export type MeldoInputPolicyEnum = ValueOf<typeof MeldoInputPolicyEnum>;

export const MeldoRoomSecurityType = {
  None: 'none',
  PinCode: 'pinCode',
} as const;
export type MeldoRoomSecurityType = ValueOf<typeof MeldoRoomSecurityType>;

export const MeldoUserType = {
  Normal: 'normal',
  Kiosk: 'kiosk',
} as const;
export type MeldoUserType = ValueOf<typeof MeldoUserType>;

/**
 * The status of a found user is optional too, so "not known" can arrive as 'unknown' or as no
 * field.
 */
export const MeldoUserStatus = {
  Unknown: 'unknown',
  InMeeting: 'inMeeting',
  DoNotDisturb: 'doNotDisturb',
} as const;
export type MeldoUserStatus = ValueOf<typeof MeldoUserStatus>;

export const MeldoUserCallMethod = {
  Unknown: 'unknown',
  Email: 'email',
  Meldo: 'meldo',
  InnerPhone: 'innerPhone',
  MobilePhone: 'mobilePhone',
} as const;
export type MeldoUserCallMethod = ValueOf<typeof MeldoUserCallMethod>;

/**
 * Used for a call as a whole and again for each of its callees; the two are separate values and
 * may differ.
 */
export const MeldoUserCallCalleeStatus = {
  Unknown: 'unknown',
  Calling: 'calling',
  Answered: 'answered',
  Outgoing: 'outgoing',
  Missed: 'missed',
  Error: 'error',
} as const;
export type MeldoUserCallCalleeStatus = ValueOf<typeof MeldoUserCallCalleeStatus>;

export const AttendeeStatus = {
  None: 'none',
  Accept: 'accept',
  Tentative: 'tentative',
  Reject: 'reject',
} as const;
export type AttendeeStatus = ValueOf<typeof AttendeeStatus>;

export const ConnectionActorType = {
  User: 'user',
  Anonymous: 'anonymous',
  Other: 'other',
} as const;
export type ConnectionActorType = ValueOf<typeof ConnectionActorType>;

/**
 * Only the key is certain. Code that shows a name must cope with all its parts being absent.
 */
export interface UserInfo {
  key: string;
  firstname?: string;
  patronymic?: string;
  surname?: string;
  post?: string;
  avatarUrl?: string;
  profileUrl?: string;
  /**
   * Typed as unknown, so it must be narrowed before anything is read from it.
   */
  avatarInfo?: unknown;
}

/** Somebody in a room or behind a message: with an account, or only with a name. */
export interface Author {
  /**
   * No field is required, so even an empty object is a valid author: test userInfo first, then the
   * anonymous fields, and keep a fallback.
   */
  userInfo?: UserInfo;
  isAnonymous?: boolean;
  anonymousId?: string;
  anonymousName?: string;
}

export interface ApplicationContext {
  /** Absent for a caller without an account. */
  user?: UserInfo & { roles?: string[] };
  billing?: {
    tariffType?: BillingTariffType;
    currentSubscription?: { tariff?: { tariffId?: string } };
    /**
     * Has a tariff type of its own, separate from the one directly under billing.
     */
    messengerBillingInfo?: { tariffType?: BillingTariffType };
  };
  domain?: {
    /** An ISO date. */
    tariffValidUntil?: string;
    friendlyName?: string;
    features?: DomainFeatures;
  };
  environment?: { isOnPrem?: boolean };
}

/**
 * Groups and the flags in them may both be absent. Mind the direction: a missing enableCalls and a
 * missing disableFrontNormalization are both falsy, but the first then reads as off and the second
 * as not disabled.
 */
export interface DomainFeatures {
  agenda?: { disableSavingToConferenceHistory?: boolean };
  calendars?: { enabled?: boolean };
  chat?: { enabled?: boolean; allowAttachments?: boolean; messengerIntegrationEnabled?: boolean };
  conferencing?: {
    enabled?: boolean;
    enableAnonymousDisabling?: boolean;
    enableAnonymousRoomAccessExpiresReminder?: boolean;
    enableCalls?: boolean;
    enableMultiScreenSharing?: boolean;
    enablePolls?: boolean;
    feedbackWhenLeaving?: boolean;
    /**
     * For this and the next two, compare with undefined: a truth test can't tell 0 from an absent
     * limit.
     */
    maxAllConferencesUsersCount?: number;
    maxConferencesCount?: number;
    maxConferenceUsersCount?: number;
  };
  corpTelephony?: { enabled?: boolean };
  kiosk?: { enabled?: boolean; kioskCodeInConferenceAvailable?: boolean };
  messenger?: { enabled?: boolean };
  nativeMobileConferencing?: { noiseSuppressionEnabled?: boolean };
  presentations?: { enabled?: boolean };
  recording?: { enabled?: boolean; enableCloudRecording?: boolean };
  sip?: {
    enabled?: boolean;
    configured?: boolean;
    enableIncomingCall?: boolean;
    disableFrontNormalization?: boolean;
  };
  timer?: { enabled?: boolean };
  whiteboard?: { enabled?: boolean };
}

export interface SipSettings {
  sipNumber?: string;
  phoneNumbers?: string[];
  sipUri?: string;
}

export interface SessionHall {
  /**
   * The part after "@" in the hall's room name: room "team" and hall "7" give "team@7". buildPath
   * leaves that "@" readable in the path.
   */
  id: string;
  conferenceId: string;
  title?: string;
  color?: string;
  chatRoom?: string;
  onlineUsersCount?: number;
  users?: Author[];
}

/** The service keeps and returns fields that it doesn't know: settings are saved as a whole. */
export interface Room {
  /**
   * To change settings, copy the received record and alter the copy, as in {...room, title}. An
   * object built from the fields listed here would drop those that the type doesn't name.
   */
  roomName: string;
  title?: string;
  description?: string;
  /** In lower case. */
  conferenceId?: string;
  stageConferenceId?: string;
  audioPolicy?: MeldoInputPolicyEnum;
  videoPolicy?: MeldoInputPolicyEnum;
  screenSharePolicy?: MeldoInputPolicyEnum;
  securityType?: MeldoRoomSecurityType;
  pinCode?: string;
  sipSettings?: SipSettings;
  onlineUsers?: Author[];
  usersOnline?: number;
  moderators?: UserInfo[];
  /**
   * Moderators without an account are kept apart from those with one, so a check for moderators
   * has to look in both lists.
   */
  anonymousModerators?: { anonymousId: string; anonymousName?: string }[];
  enableLobby?: boolean;
  enableSessionHall?: boolean;
  disableHallsMoves?: boolean;
  sessionHalls?: SessionHall[];
  disableVirtualBackgrounds?: boolean;
  anonymousAccessExpirationDate?: string;
  anonymousAccessModifiedDate?: string;
  roomStream?: { streamKey?: string };
}

export interface RoomLimit {
  /** "none", "maxMemberSessionsCount" or the name of another limit. */
  reachedTariffLimit?: string;
}

/**
 * Only the id is certain: the person is described by user, by anonymousName, or not at all.
 */
export interface LobbyTicket {
  ticketId: string;
  status?: string;
  user?: {
    firstname?: string;
    surname?: string;
    login?: string;
    avatarUrl?: string;
    post?: string;
  };
  anonymousName?: string;
}

/**
 * Carried by both the accepted and the rejected event, so the event's name tells the outcome; a
 * missing rejectReason doesn't mean acceptance.
 */
export interface LobbyTicketDecision {
  ticketId: string;
  rejectReason?: string;
}

/**
 * Shaped unlike UploadedFile, so an upload must be converted before it is attached: {id: "f1",
 * width: 640, height: 480} becomes fileId "f1" with mediaMetaData {width: 640, height: 480}.
 */
export interface ChatAttachment {
  fileId: string;
  fileName: string;
  contentType: string;
  size: number;
  mediaMetaData?: { width?: number; height?: number };
}

export interface ChatMessage {
  id: string;
  text: string;
  channelId: MeldoChatChannel;
  /** An ISO date with milliseconds. */
  created: string;
  createdBy: Author;
  /**
   * Holds the author and text of the quoted message, so a quote can be drawn without loading that
   * message. The sender gives only its id, as replyId.
   */
  replyOn?: { messageId: string; createdBy: Author; text: string };
  files?: ChatAttachment[];
  poll?: Poll;
}

export interface OutgoingChatMessage {
  /** The room's name; for a session hall "{room}@{hall id}". */
  chatId: string;
  channelId: MeldoChatChannel;
  text: string;
  replyId?: string;
  /** Chosen by the sender: the same message sent again is one message. */
  messageId: string;
  files?: ChatAttachment[];
  user?: UserInfo;
  anonymousId?: string;
  anonymousName?: string;
}

export interface UploadedFile {
  id: string;
  fileName: string;
  contentType: string;
  size: number;
  width?: number;
  height?: number;
}

export interface PollOption {
  id: string;
  text: string;
  /**
   * The event poll_vote_changed brings only this count and the option's id. Merge it into the
   * known option by id, or the text and the flags are lost.
   */
  votesCount: number;
  isChosenByUser?: boolean;
  isCorrectAnswer?: boolean;
  votedUsers?: Author[];
}

export interface Poll {
  id: string;
  title: string;
  /** Sorted as a text. */
  created: string;
  createdBy?: Author;
  isAnonymous?: boolean;
  isMultiSelection?: boolean;
  isRevoteDisabled?: boolean;
  isCompleted?: boolean;
  /**
   * Not part of poll_vote_changed, so that event alone doesn't refresh it.
   */
  votesCount: number;
  options: PollOption[];
}

/** A whiteboard, presentation or messenger room that is opened in a conference. */
export interface ConferenceResource {
  roomName: string;
  resourceType: 'whiteboard' | 'presentation' | 'messengerRoom';
  resourceKey: string;
  resourceTitle?: string;
  /**
   * One set of optional fields serves all three resource types, so testing resourceType doesn't
   * narrow it; check each field before use.
   */
  resourceAdditionalProps?: {
    isOpened?: boolean;
    boardId?: string;
    isBlocked?: boolean;
    presentationId?: string;
    fileId?: string;
    fileToken?: string;
    /**
     * Compare with undefined, since 0 is falsy.
     */
    slideIndex?: number;
    slidesCount?: number;
    initiator?: { firstname?: string; surname?: string };
    initiatorType?: string;
  };
}

export interface Whiteboard {
  key: string;
  title: string;
  createdDate: string;
  modifiedDate?: string;
  createdBy?: UserInfo;
  linkAccess?: { scope: 'none' | 'domain' };
  isPublic?: boolean;
  isBlocked?: boolean;
  currentUserRole?: string;
  importSource?: string;
}

/**
 * Read and written in the same shape, so fetched access can be edited and sent back.
 */
export interface WhiteboardAccess {
  userRoles?: { userKey: string; roleId: string }[];
  linkAccess?: { scope: 'none' | 'domain' };
}

/**
 * Holds times and lengths but no remaining time, and each field may be absent.
 */
export interface SpeakerTimer {
  startDateTime?: string;
  pauseDateTime?: string;
  durationInSeconds?: number;
  pauseDurationInSeconds?: number;
  muted?: boolean;
}

export interface Callee {
  userKey?: string;
  phoneNumber?: string;
  email?: string;
  /**
   * The one required field. The type doesn't check that the matching address is present, and both
   * phone methods share phoneNumber.
   */
  userCallMethod: MeldoUserCallMethod;
}

export interface FoundUser extends UserInfo {
  mobilePhone?: string;
  email?: string;
  /**
   * Separate from mobilePhone: the flag may be true while the number is absent.
   */
  hasMobilePhone?: boolean;
  hasInnerPhone?: boolean;
  hasEmail?: boolean;
  status?: MeldoUserStatus;
}

export interface Call {
  callTime: string;
  callStatus: MeldoUserCallCalleeStatus;
  roomName?: string;
  callerUserKey?: string;
  callees: (Callee & { status: MeldoUserCallCalleeStatus; callTime?: string })[];
}

export interface Contact {
  userInfo: FoundUser;
}

export interface CalendarAttendee {
  /**
   * May be absent, while ConferenceStart takes a list of strings, so attendees without a mailbox
   * must be left out of it.
   */
  mailbox?: string;
  name?: string;
  status?: AttendeeStatus;
  user?: UserInfo & { isFederationUser?: boolean };
}

export interface CalendarEvent {
  id: string;
  meetId?: string;
  roomName?: string;
  subject?: string;
  description?: string;
  start: string;
  end: string;
  organizer?: { mailbox?: string; user?: { key: string } };
  requiredAttendees?: CalendarAttendee[];
  optionalAttendees?: CalendarAttendee[];
}

export interface MetricsEvent {
  action: string;
  metricPrefix: string;
  stringVariables: Record<string, string>;
  /**
   * Numbers go here and texts in stringVariables. The type is plain number, so a fraction isn't
   * stopped by the compiler.
   */
  integerVariables?: Record<string, number>;
}

/**
 * The common fields are joined to each variant, and $type tells them apart: after a test for
 * 'HandStateChanged', raised can be read and enabled can't.
 */
export type UserActivity = {
  /** An ISO date in UTC. */
  timestamp: string;
  roomName: string;
} & (
  | { $type: 'GotoRoom'; cameraEnabled: boolean; micEnabled: boolean }
  | { $type: 'HandStateChanged'; raised: boolean }
  | {
      $type: 'MicStateChanged' | 'CameraStateChanged' | 'ScreenShareStateChanged';
      enabled: boolean;
    }
);

/** What the service is told about somebody's devices while it asks for it. */
export type RoomEvent =
  | { isMicEnabled?: boolean; isCameraEnabled?: boolean }
  | { isCloudRecording: boolean }
  | { isScreenShare: boolean }
  | { connectionStats: Record<string, unknown> };

/** Invites the guests of a calendar event when its meeting begins. */
export interface ConferenceStart {
  roomTitle: string;
  participantsEmails: string[];
  meetId?: string;
  organizerMailbox?: string;
  calendarEventDescription?: string;
  calendarEventId: string;
  calendarMeetId?: string;
}

export interface Feedback {
  key: 'conference';
  rating: number;
  /**
   * Required, so no problems means an empty list; likewise comment needs a text, even an empty
   * one.
   */
  problems: string[];
  comment: string;
  lastConnectionStats?: Record<string, unknown>;
}

export type WhiteboardPage = {
  membership: string;
  /**
   * With take 20, the third page has skip 40; totalCount in the answer shows when to stop.
   */
  skip: number;
  take: number;
  orderField: string;
  orderDirection: string;
};
