/** The host app brings these files. */
export const SOUND_FILES = {
  recordingStart: 'recording_start.mp3',
  recordingStop: 'recording_stop.mp3',
  recordingError: 'recording_error.mp3',
  connectionLost: 'connection_lost.mp3',
  connectionInterrupted: 'connection_interrupted.mp3',
  participantJoined: 'joined.mp3',
  participantLeft: 'left.mp3',
  incomingMessage: 'chat_message.mp3',
  startTimer: 'start_timer.mp3',
  timesUp: 'times_up.mp3',
  knock: 'knock.mp3',
} as const;

/**
 * Follows the keys above: an entry added there becomes a name that `SoundPlayer.play` accepts and
 * a file that `preload` loads.
 */
export type SoundName = keyof typeof SOUND_FILES;
