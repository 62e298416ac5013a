export const RTCStatsEvents = {
  /** Something happened to a peer connection that is traced. */
  RTC_STATS_PC_EVENT: 'rtcstats_pc_event',
  /** The line to the statistics server was closed; carries its `CloseEvent`. */
  RTC_STATS_WC_DISCONNECTED: 'rtcstats_ws_disconnected',
} as const;
