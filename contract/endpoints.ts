/*
 * Describes REST calls as one constant tree and sends nothing itself. An entry starts from GET,
 * POST, PUT or DELETE, which keeps the path template as a literal type; query, sends and answers
 * then return the same object and change only its type. A call that leaves them out has undefined
 * for query and body and void for its answer, so what a chain declares is checked by the compiler
 * and not at run time. The placeholders in a template become the names that buildPath asks for, so
 * renaming one changes what callers must pass.
 */
import { DELETE, GET, POST, PUT } from './endpoint';
import type {
  ApplicationContext,
  CalendarEvent,
  Call,
  Callee,
  ChatMessage,
  ConferenceResource,
  ConferenceStart,
  Contact,
  Feedback,
  FoundUser,
  LobbyTicket,
  MetricsEvent,
  OutgoingChatMessage,
  Poll,
  Room,
  RoomEvent,
  RoomLimit,
  SipSettings,
  SpeakerTimer,
  UploadedFile,
  UserActivity,
  UserInfo,
  Whiteboard,
  WhiteboardAccess,
  WhiteboardPage,
} from './records';

/**
 * The REST API, one group for each domain of the module's API object. Requests carry the headers
 * "Authorization" ("Session" and the session token), "X-Pin-Code", "X-Enter-Ticket" and
 * "X-Platform". A session hall's room is named "{room}@{hall id}" everywhere.
 */
export const endpoints = {
  appContext: {
    fetchApplicationContext: GET('/app-context').answers<ApplicationContext>(),
  },
  calendar: {
    fetchCalendar: GET('/calendar')
      .query<{ from: string; to: string }>()
      .answers<{ items: CalendarEvent[] }>(),
  },
  calls: {
    fetchCalls: GET('/users/${userKey}/calls').answers<{
      calls: Call[];
      /**
       * A lookup by a string can give undefined at run time although the value type is FoundUser,
       * so check the result before reading a name from it.
       */
      users: Record<string, FoundUser>;
    }>(),
    notifyCall: POST('/rooms/${roomName}/calls')
      .sends<{
        /**
         * Several people can be called with one request, and the answer wraps each one again as a
         * callee, with a user only where there is one. Match results by the callee's own fields,
         * since they carry no separate request id.
         */
        callees: Callee[];
        roomTitle?: string;
        callerUserKey?: string;
        /**
         * One key at most, while callees is a list; the type doesn't tie the two together.
         */
        calleeUserKey?: string;
      }>()
      .answers<{ calleeResults: { callee: Callee & { user?: UserInfo } }[] }>(),
    cancelCall: POST('/rooms/${roomName}/calls/cancel').sends<{ callees: Callee[] }>(),
  },
  chat: {
    fetchMessages: GET('/rooms/${roomName}/chat/${channel}')
      .query<{ fromDate?: string; pageSize: number }>()
      .answers<{ messages: ChatMessage[] }>(),
    sendMessage: POST('/rooms/${roomName}/chat').sends<OutgoingChatMessage>(),
    sendRemoveMessage: DELETE('/rooms/${roomName}/chat/messages/${messageId}'),
    sendJoin: POST('/rooms/${roomName}/chat/join').sends<{
      /**
       * Required, so a join has to say true or false, while the PIN and the ticket may be left
       * out.
       */
      forced: boolean;
      pinCode?: string;
      ticketId?: string;
    }>(),
    sendLeave: POST('/rooms/${roomName}/chat/leave'),
  },
  conference: {
    fetchRoomById: GET('/rooms/${roomName}').answers<Room>(),
    fetchRoomLimit: GET('/rooms/${roomName}/limit').answers<RoomLimit>(),
    fetchClusterRegions: GET('/cluster/region').answers<{ region: string }>(),
    sendChatPing: POST('/rooms/${roomName}/chat/ping'),
    sendRoomEvent: POST('/rooms/${roomName}/events').sends<RoomEvent>(),
    startConference: POST('/rooms/${roomName}/start').sends<ConferenceStart>(),
    endConference: POST('/rooms/${roomName}/end'),
  },
  conferenceResource: {
    fetchOpenedResources: GET('/rooms/${roomName}/resources')
      .query<{ meetId?: string }>()
      .answers<ConferenceResource[]>(),
  },
  contacts: {
    fetchContacts: GET('/users/${userKey}/contacts').answers<Contact[]>(),
    addContact: POST('/users/${userKey}/contacts').sends<{ userKey: string }>().answers<Contact>(),
    removeContact: DELETE('/users/${userKey}/contacts/${contact}'),
  },
  domainBranding: {
    fetchBackgrounds: GET('/branding/backgrounds').answers<string[]>(),
  },
  feedback: {
    fetchParams: GET('/feedback/${key}').answers<{
      /**
       * The list itself may be absent, but an entry in it has both enabled and order, so it can be
       * filtered and sorted without defaults. With the key "conference" the path becomes
       * "/feedback/conference", and that is the one key that the Feedback record accepts.
       */
      problems?: { key: string; enabled: boolean; order: number; feature?: string }[];
    }>(),
    postFeedback: POST('/feedback').sends<Feedback>(),
  },
  files: {
    /** The form has the field "file". */
    uploadRoomFile: POST('/rooms/${roomName}/files')
      .sends<FormData>()
      .answers<{ files: UploadedFile[] }>(),
    /** The bytes. Pictures are drawn from this address, so its id is all that it asks for. */
    file: GET('/file/${fileId}'),
  },
  kiosk: {
    connectToKiosk: POST('/kiosk/accept').sends<{
      /**
       * The room travels in the body here, so buildPath neither encodes nor checks it: "a b" stays
       * "a b".
       */
      roomName: string;
      kioskId: string;
      controllerId: string;
    }>(),
    fetchConnectInfo: GET('/kiosk/connect-info/${kioskId}').answers<{
      /**
       * Absent at two levels: read it as conferenceStatus?.roomName and expect undefined.
       */
      conferenceStatus?: { roomName?: string };
    }>(),
  },
  lobbyTicket: {
    createTicket: PUT('/roomtickets/${roomName}').answers<LobbyTicket>(),
    acceptTicket: POST('/roomtickets/${ticketId}/accept'),
    rejectTicket: POST('/roomtickets/${ticketId}/reject'),
    acceptAllTicketsForRoom: POST('/roomtickets/room/${roomName}/accept'),
  },
  messenger: {
    createMeetingRoom: POST('/rooms/${roomName}/messengerRoom')
      .sends<{ title: string; userKeys: string[]; privacy: 'public' | 'private' }>()
      .answers<{ messengerRoomId: string }>(),
  },
  metrics: {
    postMetrics: POST('/metrics').sends<MetricsEvent>(),
    postConnection: POST('/metrics/connection').sends<Record<string, unknown>>(),
    postPowerConsumption: POST('/metrics/power').sends<Record<string, unknown>>(),
  },
  polls: {
    fetchPolls: GET('/rooms/${roomName}/polls').answers<{ polls: Poll[] }>(),
    fetchPoll: GET('/polls/${pollId}').answers<Poll>(),
    sendVote: PUT('/polls/${pollId}/vote').sends<{ optionIds: string[] }>(),
    cancelVote: DELETE('/polls/${pollId}/vote'),
    completePoll: POST('/polls/${pollId}/complete'),
    deletePoll: DELETE('/polls/${pollId}'),
    /** The bytes of a table, for the downloader. */
    report: GET('/polls/${pollId}/report'),
  },
  prejoinSteps: {
    verifyPinCode: POST('/rooms/${roomName}/pin/verify').sends<{
      pinCode: string;
      /**
       * The room is named twice, in the path and here, and the compiler doesn't compare them. Pass
       * the same plain name to both: "a b" becomes "a%20b" in the path only, so don't copy the
       * encoded form into the body.
       */
      roomName: string;
    }>(),
  },
  presentation: {
    fetchContext: GET('/presentations/context').answers<{
      appBaseUrl: string;
      /**
       * May be absent while appBaseUrl is required, so a caller needs a branch for having no such
       * address.
       */
      appCdnBaseUrl?: string;
    }>(),
  },
  record: {
    startRecord: POST('/records/start').sends<{
      /**
       * The room and the optional hall are separate fields here, not one name joined by "@".
       * Stopping takes the same pair and no recording id, so keep both values from the start until
       * the stop.
       */
      roomName: string;
      sessionHall?: string;
      title: string;
      invitedParticipantKeys?: string[];
    }>(),
    stopRecord: POST('/records/stop').sends<{ roomName: string; sessionHall?: string }>(),
    fetchRecordingLimits: GET('/records/limits').answers<{ freeSpaceMb: number }>(),
  },
  roomSettings: {
    updateSettings: PUT('/rooms/${roomName}').sends<Room>().answers<Room | undefined>(),
    enableSip: PUT('/rooms/${roomName}/sip').answers<SipSettings | undefined>(),
    disableSip: DELETE('/rooms/${roomName}/sip'),
    /** An empty PIN removes it. */
    setPin: PUT('/rooms/${roomName}/pin').sends<{ pinCode: string }>(),
    addModerator: PUT('/rooms/${roomName}/moderators/${moderatorId}').answers<Room>(),
    deleteModerator: DELETE('/rooms/${roomName}/moderators/${moderatorId}').answers<Room>(),
  },
  speakerTimer: {
    fetch: GET('/rooms/${roomName}/timer').answers<SpeakerTimer>(),
    start: POST('/rooms/${roomName}/timer').sends<{ durationInSeconds: number; muted: boolean }>(),
    pause: POST('/rooms/${roomName}/timer/pause'),
    resume: POST('/rooms/${roomName}/timer/resume'),
    reset: POST('/rooms/${roomName}/timer/reset'),
    delete: DELETE('/rooms/${roomName}/timer'),
    updateDuration: POST('/rooms/${roomName}/timer/duration').sends<{ changeInSeconds: number }>(),
    updateSoundState: POST('/rooms/${roomName}/timer/sound').sends<{ muted: boolean }>(),
  },
  time: {
    fetchServerTime: GET('/time').answers<{ serverTimestamp: number }>(),
  },
  userActivities: {
    postUserActivity: POST('/user-activities').sends<UserActivity>(),
  },
  users: {
    fetchUsers: GET('/users')
      .query<{
        /**
         * All four fields must be given. A query type may hold only strings, numbers, booleans and
         * undefined, so adding a list or a nested object here fails to compile.
         */
        query: string;
        top: number;
        fillInMeetingStatus: boolean;
        includeDeletedBySelf: boolean;
      }>()
      .answers<{ users?: FoundUser[] }>(),
  },
  whiteboard: {
    fetchContext: GET('/whiteboards/context').answers<{
      appBaseUrl: string;
      /**
       * Absent and false are both falsy, so a plain truth test treats a missing flag as not
       * expired.
       */
      limitExpired?: boolean;
    }>(),
    fetchWhiteboards: GET('/whiteboards')
      .query<WhiteboardPage>()
      .answers<{ items: Whiteboard[]; totalCount: number }>(),
    fetchWhiteboard: GET('/whiteboards/board/${key}').answers<Whiteboard>(),
    createWhiteboard: POST('/whiteboards').sends<{ title: string }>().answers<Whiteboard>(),
    renameWhiteboard: PUT('/whiteboards/board/${key}/title').sends<{ title: string }>(),
    cloneWhiteboard: POST('/whiteboards/board/${key}/copies').sends<{
      /**
       * Unlike createWhiteboard, this call declares no answer, so the key of the copy isn't
       * returned to the caller; it has to be found by another call, such as fetchWhiteboards.
       */
      title: string;
      copyPermissions: boolean;
    }>(),
    fetchAccess: GET('/whiteboards/board/${key}/access').answers<WhiteboardAccess>(),
    updateAccess: PUT('/whiteboards/board/${key}/access').sends<WhiteboardAccess>(),
    fetchRecentWhiteboards: GET('/rooms/${roomName}/whiteboards').answers<
      { key: string; sharePermanentAccess: boolean }[]
    >(),
    openWhiteboard: PUT('/rooms/${roomName}/whiteboards/${key}').sends<{
      /**
       * Has to be stated at each opening, and comes back beside the board's key in
       * fetchRecentWhiteboards. Closing uses the same path with DELETE and takes no flag.
       */
      sharePermanentAccess: boolean;
    }>(),
    closeWhiteboard: DELETE('/rooms/${roomName}/whiteboards/${key}'),
  },
} as const;

/** Every call above stands under this path. */
export const API_PATH = '/api';
