/** What the collectors report on their conference's statistics hub. */
export const StatisticsEvents = {
  /** Peer connection, SSRC, level between 0 and 1, whether it is our own. */
  AUDIO_LEVEL: 'statistics.audio_level',
  BEFORE_DISPOSED: 'statistics.before_disposed',
  /** Peer connection, bytes by SSRC. */
  BYTE_SENT_STATS: 'statistics.byte_sent',
  /** Peer connection, `ConnectionStats`. */
  CONNECTION_STATS: 'statistics.connection',
  /** Peer connection, `EncodeTimeStats` by SSRC. */
  ENCODE_TIME_STATS: 'statistics.encode_time',
  LONG_TASKS_STATS: 'statistics.long_tasks',
} as const;
