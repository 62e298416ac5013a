/** What the host hands over when it starts the module for a meeting. */
export interface LaunchParams {
  url: {
    /** The server's address with its scheme. */
    serverURL?: string;
    sessionToken?: string;
    /** A room's name, optionally followed by "@" and the id of a session hall. */
    room?: string;
  };
  pinCode?: string;
  /** The device's language unless given. */
  language?: string;
  sentryUserId?: string;
  userInfo?: LaunchUserInfo;
  /** A JSON list of the people to call once the meeting is joined. */
  outgoingCalls?: string;
  /** "kioskScreenShare" to share this phone's screen in a room where a kiosk already sits. */
  joinIntent?: string;
  /** The feedback form for staff. */
  feedbackLink?: string;
  /** The feedback form for everybody else. */
  externalFeedbackLink?: string;
  connectionQualityFeedbackDebug?: {
    shouldShowFormEveryConference?: boolean;
    shouldIgnoreStorePromptThrottle?: boolean;
  };
  /** Where the driver of an automated run listens; test builds only. */
  e2eBridgeUrl?: string;
  enableDeviceInfoLoggingFromVersion?: string;
  enablePowerConsumptionReportFromVersion?: string;
}

export interface LaunchUserInfo {
  /** Present for a signed-in user. */
  userKey?: string;
  /** Present for an anonymous one. */
  anonymousId?: string;
  displayName?: string;
  isGuest?: boolean;
  email?: string;
}

/** Splits a launch room into the room's name and the session hall's id. */
export function parseRoom(room: string): [roomName: string, sessionHallId: string | undefined] {
  const [roomName = '', sessionHallId] = room.split('@');
  return [roomName, sessionHallId];
}
