/**
 * The JSON messages on the data channel between a client and the video bridge. The channel is
 * opened by the client with this label. The bridge stamps `from`; a sender can't choose it.
 */
export const BRIDGE_CHANNEL_LABEL = 'bridge';

export type SourceVideoType = 'camera' | 'desktop' | 'desktop_high_fps' | 'none';

export interface ReceiverVideoConstraints {
  /** How many video sources at most; -1 for all. */
  lastN?: number;
  /** Source names in the order in which they are wanted. */
  selectedSources?: string[];
  onStageSources?: string[];
  defaultConstraints?: { maxHeight: number };
  constraints?: Record<string, { maxHeight: number }>;
  assumedBandwidthBps?: number;
}

export type ClientToBridge =
  | { type: 'message'; /** Endpoint id, or "" for everybody. */ to: string; payload: unknown }
  | { type: 'endpoint-stats'; stats: Record<string, unknown> }
  | { type: 'source-video-type'; source: string; videoType: SourceVideoType }
  | ({ type: 'receiver-constraints' } & ReceiverVideoConstraints);

export type BridgeToClient =
  | { type: 'message'; from: string; payload: unknown }
  | { type: 'endpoint-stats'; from: string; stats: Record<string, unknown> }
  /** The video sources that the bridge now forwards to this client, by name. */
  | { type: 'forwarded-sources'; sources: string[] }
  | { type: 'dominant-speaker'; speaker: string; previousSpeakers: string[] }
  /** The largest height that anybody wants of this client's source; 0 when nobody does. */
  | { type: 'sender-constraints'; source: string; maxHeight: number }
  | { type: 'bandwidth-estimate'; bps: number };
