/** Whether the gateway takes calls. */
export const VideoSIPGWStatusConstants = {
  STATUS_AVAILABLE: 'available',
  STATUS_BUSY: 'busy',
  STATUS_UNDEFINED: 'undefined',
} as const;

/** How far one call is. */
export const VideoSIPGWStateConstants = {
  STATE_ON: 'on',
  STATE_OFF: 'off',
  STATE_PENDING: 'pending',
  STATE_RETRYING: 'retrying',
  STATE_FAILED: 'failed',
} as const;
/**
 * The union of the values above, such as 'on' or 'off', not of the keys; a state added there
 * belongs to it by itself.
 */
export type VideoSIPGWState =
  (typeof VideoSIPGWStateConstants)[keyof typeof VideoSIPGWStateConstants];

/**
 * These texts become the messages of the errors, by which a caller tells the cases apart.
 */
export const VideoSIPGWErrorConstants = {
  ERROR_NO_CONNECTION: 'error_no_connection',
  ERROR_SESSION_EXISTS: 'error_session_already_exists',
} as const;
