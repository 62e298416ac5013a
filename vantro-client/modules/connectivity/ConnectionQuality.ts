/*
 * Keeps one score from 0 to 100 for our own connection and passes on what others report of theirs.
 * Conference events record when the connection and the video began; each statistics report then
 * updates the shared _localStats object, computes a score from bitrate or packet loss, and emits
 * and broadcasts the result. An interruption sets the score to 0 directly, and later scores may
 * only climb slowly from the last one. Statistics go out and come in through the same filter of
 * known fields.
 */
import type { EventEmitter } from 'eventemitter3';
import type { VantroConference } from '../../VantroConference';
import type { VantroParticipant } from '../../VantroParticipant';
import type { ConferenceOptions } from '../../conference/ConferenceOptions';
import {
  ConnectionQualityEvents,
  RTCEvents,
  VantroConferenceEvents,
  XMPPEvents,
} from '../../events';
import { VideoType } from '../../mediaTypes';
import type { ConnectionStats } from '../RTC/PeerStatsCollector';
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import type { VantroRemoteTrack } from '../RTC/VantroRemoteTrack';
import { RESOLUTIONS, VIDEO_QUALITY_LEVELS } from '../RTC/videoQuality';
import type { JingleMediaSession } from '../jingle/JingleMediaSession';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/connectivity/ConnectionQuality');

const DEFAULT_STATS_INTERVAL_MS = 10_000;
/** Bitrates are in kilobits per second. */
const MAX_TARGET_BITRATE = 2_500;
/** How fast a sender finds out how much its way to the bridge takes. */
const RAMP_FACTOR_PER_SECOND = 1.08;
/**
 * No growth is expected in the first second; the ramp then runs for 60 s, so it stops limiting the
 * target 61 s after the start.
 */
const RAMP_GRACE_MS = 1_000;
const RAMP_DURATION_MS = 60_000;
const MAX_RISE_PER_SECOND = 2;
const HEAVY_LOSS = { percent: 10, score: 30 };
/** A loss of so many percent at most gives this score. */
const lossScores = [
  [2, 100],
  [4, 70],
  [6, 50],
  [8, 30],
  [12, 10],
] as const;
/** In a crowd not every report is sent. */
const PARTICIPANTS_PER_SKIPPED_REPORT = 50;
/**
 * Marks a time that isn't known. The clock never gives a negative value, so it can't be mistaken
 * for one.
 */
const NOT_SET = -1;

/** For the whole library: the conference that sets it sets it for all. */
let startBitrate = 800;

/** What participants tell each other about their connections. */
export interface SharedStats {
  bitrate?: ConnectionStats['bitrate'];
  packetLoss?: ConnectionStats['packetLoss'];
  connectionQuality?: number;
  vorlixRTT?: number;
  serverRegion?: string;
  maxEnabledResolution?: number;
}

export interface LocalStats extends Partial<ConnectionStats>, SharedStats {
  /** From 0 to 100. */
  connectionQuality: number;
  bridgeCount?: number;
}

/**
 * Serves both as the list of what we send and as the check of what we receive. The Record type
 * makes the compiler ask for an entry when SharedStats gains a field.
 */
const sharedFields: Record<keyof SharedStats, string> = {
  bitrate: 'object',
  packetLoss: 'object',
  connectionQuality: 'number',
  vorlixRTT: 'number',
  serverRegion: 'string',
  maxEnabledResolution: 'number',
};

/** How good our connection is, and what the others say of theirs. */
export class ConnectionQuality {
  /**
   * A single object that is changed in place: getStats and LOCAL_STATS_UPDATED hand out this very
   * object, so whoever keeps it sees later values too.
   */
  private readonly _localStats: LocalStats = { connectionQuality: 100 };
  private readonly _remoteStats = new Map<string, SharedStats>();
  /** On the engine's clock. */
  private _timeIceConnected = NOT_SET;
  /** When our video began to flow in its present form. */
  private _timeVideoUnmuted = NOT_SET;
  private _lastConnectionQualityUpdate = NOT_SET;
  private _sendStatsCounter = 0;

  constructor(
    private readonly conference: VantroConference,
    private readonly eventEmitter: EventEmitter,
    private readonly options: ConferenceOptions,
  ) {
    const { config } = options;
    // Zero, a negative number or nothing leaves the present value, which an earlier conference may
    // have set.
    if (config.startBitrate && config.startBitrate > 0) startBitrate = config.startBitrate;
    this.followConnection();
    this.followVideo();
    this.followOthers();
    // Without this listener only an interruption still leads to a report.
    if (!config.disableLocalStats) {
      conference.statistics.addConnectionStatsListener((peerconnection, report) =>
        this._updateLocalStats(peerconnection, report),
      );
    }
  }

  getStats(): LocalStats {
    return this._localStats;
  }

  private followConnection(): void {
    const { conference, _localStats: stats } = this;
    conference.on(VantroConferenceEvents.CONNECTION_INTERRUPTED, () => {
      this._updateLocalConnectionQuality(0);
      this.reportLocalStats();
    });
    conference.room!.on(
      XMPPEvents.ICE_CONNECTION_STATE_CHANGED,
      (session: JingleMediaSession, state: RTCIceConnectionState) => {
        // Connecting again moves this time forward, so the expected bitrate starts its climb anew.
        if (!session.isP2P && state === 'connected') this._timeIceConnected = performance.now();
      },
    );
    conference.on(VantroConferenceEvents.BRIDGE_BWE_STATS_RECEIVED, (bitsPerSecond?: number) => {
      // Zero or nothing keeps the last known estimate.
      if (!bitsPerSecond) return;
      // From bits to kilobits, rounded down: 3,000,999 becomes 3000.
      stats.bandwidth = { ...stats.bandwidth, download: Math.floor(bitsPerSecond / 1000) };
    });
    conference.on(VantroConferenceEvents.SERVER_REGION_CHANGED, (region?: string) => {
      stats.serverRegion = region;
    });
    conference.on(
      VantroConferenceEvents.PROPERTIES_CHANGED,
      (properties: Record<string, string>) => {
        stats.bridgeCount = Number(properties['bridge-count']);
      },
    );
  }

  private followVideo(): void {
    const { conference } = this;
    type Track = VantroLocalTrack | VantroRemoteTrack;
    conference.on(VantroConferenceEvents.TRACK_MUTE_CHANGED, (track: Track) => {
      if (!track.isVideoTrack()) return;
      if (track.isMuted()) this._timeVideoUnmuted = NOT_SET;
      else this._maybeUpdateUnmuteTime();
    });
    conference.on(VantroConferenceEvents.TRACK_ADDED, (track: Track) => {
      if (track.isVideoTrack() && !track.isMuted()) this._maybeUpdateUnmuteTime();
    });
    // Counts the video as new from now on, so the bitrate is not judged for one interval and its
    // target grows from the start again.
    const restart = () => this._resetVideoUnmuteTime();
    conference.on(VantroConferenceEvents.VIDEO_CODEC_CHANGED, restart);
    conference.on(VantroConferenceEvents._MEDIA_SESSION_ACTIVE_CHANGED, restart);
    conference.rtc.on(
      RTCEvents.LOCAL_TRACK_MAX_ENABLED_RESOLUTION_CHANGED,
      (track: VantroLocalTrack) => {
        this._localStats.maxEnabledResolution = track.maxEnabledResolution;
      },
    );
  }

  private followOthers(): void {
    const { conference } = this;
    conference.on(
      VantroConferenceEvents.ENDPOINT_MESSAGE_RECEIVED,
      (participant: VantroParticipant, payload: { type?: string; values?: unknown } | null) => {
        if (payload?.type === 'stats') this._updateRemoteStats(participant.getId(), payload.values);
      },
    );
    conference.on(
      VantroConferenceEvents.ENDPOINT_STATS_RECEIVED,
      (participant: VantroParticipant, payload: unknown) =>
        this._updateRemoteStats(participant.getId(), payload),
    );
  }

  private _updateLocalStats(peerconnection: TracedPeerConnection, report: ConnectionStats): void {
    const { conference, _localStats: stats } = this;
    const isBridge = !peerconnection.isP2P;
    // Taken before the check below, so the round trip to the bridge stays current even while
    // another connection is the active one. A value of 0 counts as unknown.
    if (isBridge) stats.vorlixRTT = report.transport[0]?.rtt || undefined;
    if (peerconnection !== conference.getActivePeerConnection()) return;

    const track = conference.getLocalVideoTrack();
    const isMuted = track?.isMuted() ?? true;
    if (!isMuted) this._maybeUpdateUnmuteTime();
    // The bridge knows better how much it can send us.
    const download = (isBridge && stats.bandwidth?.download) || report.bandwidth.download;
    // Has to come before the scoring, which reads packet loss and bitrate from stats.
    Object.assign(stats, report, { bandwidth: { ...report.bandwidth, download } });

    // During an interruption the score stays at 0, but the other figures are still reported.
    if (!conference.isConnectionInterrupted()) {
      // The smaller of what the track has and what it may send; a value that is missing counts as
      // 0. Without a track it stays undefined.
      const resolution = track && Math.min(track.resolution ?? 0, track.maxEnabledResolution ?? 0);
      this._updateLocalConnectionQuality(
        this._calculateConnectionQuality(track?.getVideoType(), isMuted, resolution),
      );
    }
    this.reportLocalStats();
  }

  private _calculateConnectionQuality(
    videoType: VideoType | undefined,
    isMuted: boolean,
    resolution: number | undefined,
  ): number {
    const loss = this._localStats.packetLoss?.upload;
    const size = resolution === undefined ? undefined : RESOLUTIONS[resolution];
    const isFlowing = this._timeIceConnected !== NOT_SET && this._timeVideoUnmuted !== NOT_SET;
    let quality = 100;
    // Bitrate tells something only for a camera picture of known size that is being sent over an
    // established connection. In all other cases packet loss alone decides.
    if (!isMuted && size && videoType !== VideoType.DESKTOP && isFlowing) {
      quality = this.scoreBitrate(Math.min(size.height, size.width));
      // Heavy loss can only lower the score: 100 becomes 30, but 20 stays 20.
      if (loss && loss >= HEAVY_LOSS.percent) quality = Math.min(quality, HEAVY_LOSS.score);
    } else if (loss === undefined) {
      logger.error('Cannot calculate connection quality, unknown packet loss.');
    } else {
      // Relies on lossScores being sorted by rising loss. A loss of 5 fails 2 and 4 and meets 6,
      // which gives 50; above 12 the score is 0.
      quality = lossScores.find(([percent]) => loss <= percent)?.[1] ?? 0;
    }
    // The limit builds on the previous score, so it must be worked out before the new one is
    // stored.
    return Math.min(100, quality, this.highestScore());
  }

  /** What we send, in percent of what our sender should reach by now. */
  private scoreBitrate(height: number): number {
    const peerconnection = this.conference.getActivePeerConnection();
    // The later of the two, since video flows only once both have happened.
    const since = Math.max(this._timeVideoUnmuted, this._timeIceConnected);
    const duration = performance.now() - since;
    const interval = this.options.config.pcStatsInterval ?? DEFAULT_STATS_INTERVAL_MS;
    // In the first interval the bitrate isn't judged: with the default, 10 s still gives 100.
    if (!peerconnection || duration <= interval) return 100;

    // The lowest of three limits. With a start of 800, 11 s after the beginning and an aim of
    // 4000, the ramp decides: 800 × 1.08^10, about 1727.
    const target = Math.min(
      targetBitrate(peerconnection, height),
      reachableBitrate(duration),
      MAX_TARGET_BITRATE,
    );
    const score = (100 * (this._localStats.bitrate?.upload ?? NaN)) / target;
    // Where nothing is measured or to be reached, only loss can tell.
    return Number.isNaN(score) ? 100 : score;
  }

  private highestScore(): number {
    // The first score has nothing to rise from and is not limited.
    if (this._lastConnectionQualityUpdate === NOT_SET) return 100;
    const seconds = (performance.now() - this._lastConnectionQualityUpdate) / 1000;
    // From 0, a score can be at most 20 after 10 s. Falling is not limited.
    return this._localStats.connectionQuality + MAX_RISE_PER_SECOND * seconds;
  }

  private _updateLocalConnectionQuality(quality: number): void {
    // Score and time belong together, as highestScore counts the allowed rise from both.
    this._localStats.connectionQuality = quality;
    this._lastConnectionQualityUpdate = performance.now();
  }

  private _maybeUpdateUnmuteTime(): void {
    // Keeps a time that is already set. Each report with unmuted video comes through here, and
    // moving the time would keep the video forever new.
    if (this._timeVideoUnmuted === NOT_SET) this._timeVideoUnmuted = performance.now();
  }

  private _resetVideoUnmuteTime(): void {
    this._timeVideoUnmuted = NOT_SET;
    // Works only because the time was cleared just before; otherwise the old one would stay.
    this._maybeUpdateUnmuteTime();
  }

  private reportLocalStats(): void {
    this.eventEmitter.emit(ConnectionQualityEvents.LOCAL_STATS_UPDATED, this._localStats);
    this._broadcastLocalStats();
  }

  private _broadcastLocalStats(): void {
    const { conference } = this;
    if (this.options.config.disableLocalStatsBroadcast) return;
    this._sendStatsCounter += 1;
    // One report in so many is sent: 75 people give 2, 125 give 3. Below 25 it is 0, and each
    // report goes out.
    const everyNth = Math.round(conference.getParticipantCount() / PARTICIPANTS_PER_SKIPPED_REPORT);
    if (this._sendStatsCounter < everyNth) return;
    this._sendStatsCounter = 0;
    try {
      conference.sendEndpointStatsMessage({ ...readSharedStats(this._localStats) });
    } catch {
      // The next report tells it as well.
    }
  }

  private _updateRemoteStats(endpointId: string, data: unknown): void {
    const stats = readSharedStats(data);
    this._remoteStats.set(endpointId, stats);
    this.eventEmitter.emit(ConnectionQualityEvents.REMOTE_STATS_UPDATED, endpointId, stats);
  }
}

/** The others are believed only as far as their values make sense. */
function readSharedStats(data: unknown): SharedStats {
  // Null or undefined becomes an empty object, so such a payload yields no fields instead of an
  // exception.
  const values = (data ?? {}) as Record<string, unknown>;
  return Object.fromEntries(
    Object.entries(sharedFields)
      .filter(([name, type]) => values[name] !== null && typeof values[name] === type)
      .map(([name]) => [name, values[name]]),
  );
}

/** What the sender aims at for a picture of this height. */
function targetBitrate(peerconnection: TracedPeerConnection, height: number): number {
  const targets = peerconnection.getTargetVideoBitrates();
  // Takes the first level that fits, which is the largest one only if the list runs from large to
  // small.
  const level = VIDEO_QUALITY_LEVELS.find(entry => entry.height <= height);
  // With a target of 0 the score comes out as Infinity or NaN, and both end as 100.
  if (!level) return 0;
  if (!peerconnection.doesTrueSimulcast()) return targets[level.level] / 1000;

  // The smaller pictures are sent beside the large one, each half as high as the one before.
  let total = 0;
  // Stops at the first height that is no level of its own. Layers of 1,750,000, 400,000 and
  // 100,000 bits add up to 2250 kilobits.
  for (let next = level.height as number; ; next /= 2) {
    const layer = VIDEO_QUALITY_LEVELS.find(entry => entry.height === next);
    if (!layer) return total / 1000;
    total += targets[layer.level];
  }
}

/** The most that a sender can have worked up to after so long. */
function reachableBitrate(durationMs: number): number {
  const ramp = Math.max(0, durationMs - RAMP_GRACE_MS);
  // Infinity takes the ramp out of the minimum, so the other two limits decide.
  return ramp > RAMP_DURATION_MS
    ? Infinity
    : startBitrate * RAMP_FACTOR_PER_SECOND ** (ramp / 1000);
}
