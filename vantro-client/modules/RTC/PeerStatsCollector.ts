/*
 * Polls one peer connection's WebRTC statistics on timers that run between start and stop. The
 * slower timer turns the engine's running counters into rates by comparing each report with the
 * one before, then emits bytes sent, encode times and the connection's figures. The faster,
 * optional one emits audio levels and keeps nothing between reports. Totals that must outlive one
 * peer connection are held per event emitter in a module-wide map, so collectors that report to
 * the same emitter add to the same sums.
 */
import type { EventEmitter } from 'eventemitter3';
import { StatisticsEvents } from '../statistics/StatisticsEvents';
import { getLogger } from '../util/logger';
import { calculateAverage } from '../util/numbers';
import type { TracedPeerConnection } from './TracedPeerConnection';

const logger = getLogger('modules/RTC/PeerStatsCollector');

interface Rates {
  upload: number;
  download: number;
}

/**
 * The outer key is the endpoint id of the source's owner, the inner one the SSRC.
 */
type ByParticipantAndSsrc<Value> = Record<string, Record<number, Value>>;

/** Bitrates and bandwidth in kilobits per second, loss in percent, times in milliseconds. */
export interface ConnectionStats extends CumulativeStats {
  bitrate: Rates & { audio: Rates; video: Rates };
  bandwidth: Partial<Rates>;
  /**
   * The total is worked out from the packets of both directions together; it is neither the sum
   * nor the mean of the other two.
   */
  packetLoss: Rates & { total: number };
  jitterAvg: number;
  /** The connection in use; none while there is none. */
  transport: TransportStats[];
  framerate: ByParticipantAndSsrc<number>;
  resolution: ByParticipantAndSsrc<{ width: number; height: number }>;
  codec: ByParticipantAndSsrc<{ audio?: string; video?: string }>;
  qualityLimitations: ByParticipantAndSsrc<{
    reason: string;
    durations?: Record<string, number>;
  }>;
}

export interface TransportStats {
  type: string;
  /** The far end's address. */
  ip: string;
  localip: string;
  p2p: boolean;
  localCandidateType: string;
  networkType?: string;
  /** Only where the connection goes through a relay. */
  relayProtocol?: string;
  relayIp?: string;
  /**
   * Rounded from the engine's seconds: 0.0424 becomes 42. A missing value stays missing.
   */
  rtt?: number;
}

/** Since the conference began; durations in seconds. */
interface CumulativeStats {
  meldo_cumulativeFreezeCount: number;
  meldo_cumulativeFreezeDuration: number;
  meldo_cumulativePliCount: number;
  meldo_cumulativeOutboundPliCount: number;
  meldo_cumulativeKeyFramesEncoded: number;
  meldo_cumulativeKeyFramesDecoded: number;
}

export interface EncodeTimeStats {
  codec: string;
  encodeTime: number;
  qualityLimitationReason: string;
  resolution?: { width: number; height: number };
  timestamp: number;
}

/** https://w3c.github.io/webrtc-stats/; what an engine doesn't know is missing. */
type RtpStats = Record<string, number | undefined> & {
  id: string;
  type: string;
  kind: 'audio' | 'video';
  ssrc: number;
  codecId?: string;
  localId?: string;
  qualityLimitationReason?: string;
  qualityLimitationDurations?: Record<string, number>;
};

/**
 * Each row holds the name of the total, the type of the entries to read and the counter in them.
 * The type matters, since pliCount is found on both inbound and outbound streams.
 */
const cumulativeCounters = [
  ['meldo_cumulativeFreezeCount', 'inbound-rtp', 'freezeCount'],
  ['meldo_cumulativeFreezeDuration', 'inbound-rtp', 'totalFreezesDuration'],
  ['meldo_cumulativePliCount', 'inbound-rtp', 'pliCount'],
  ['meldo_cumulativeOutboundPliCount', 'outbound-rtp', 'pliCount'],
  ['meldo_cumulativeKeyFramesEncoded', 'outbound-rtp', 'keyFramesEncoded'],
  ['meldo_cumulativeKeyFramesDecoded', 'inbound-rtp', 'keyFramesDecoded'],
] as const;

/** By the hub that they are reported to: a conference may need more than one media session. */
const cumulativeStats = new WeakMap<EventEmitter, CumulativeStats>();

/** Reads the statistics of one peer connection at two paces and reports them to the hub. */
export class PeerStatsCollector {
  /**
   * Also tells whether a run is still current: a report whose timer is no longer listed here is
   * dropped.
   */
  private timers: ReturnType<typeof setInterval>[] = [];
  /**
   * While undefined, every remote speaker is reported; an empty list silences them all.
   */
  private speakers: string[] | undefined;
  /**
   * The last report's entries by their id, the baseline for all growth. It starts empty, so the
   * first report counts each counter from zero.
   */
  private previous = new Map<string, RtpStats>();
  private previousTime = performance.now();

  constructor(
    readonly peerconnection: TracedPeerConnection,
    private readonly audioLevelsInterval: number,
    private readonly statsInterval: number,
    private readonly eventEmitter: EventEmitter,
  ) {}

  start(withAudioLevels: boolean): void {
    // Without this a second start would leave the old timers running, and everything would be
    // reported twice. The baseline is kept, so the next report covers the pause as well.
    this.stop();
    this.timers = [this.every(this.statsInterval, report => this.reportStats(report))];
    if (withAudioLevels) {
      this.timers.push(
        this.every(this.audioLevelsInterval, report => this.reportAudioLevels(report)),
      );
    }
  }

  stop(): void {
    this.timers.forEach(clearInterval);
    // Clearing the timers doesn't recall a getStats request that is under way; emptying the list
    // makes its answer count for nothing.
    this.timers = [];
  }

  /** Whose audio levels are wanted, by endpoint id. */
  setSpeakerList(speakers: string[]): void {
    this.speakers = speakers;
  }

  private every(interval: number, handle: (report: RTCStatsReport) => void) {
    const timer = setInterval(async () => {
      try {
        const report = await this.peerconnection.getStats();
        // stop or a new start may have come while the report was awaited.
        if (this.timers.includes(timer)) handle(report);
      } catch (error) {
        // Also catches what a handler throws, including errors from the hub's listeners, which run
        // synchronously. The interval goes on, so the next tick tries again.
        logger.warn('No statistics', error);
      }
    }, interval);
    return timer;
  }

  private reportStats(report: RTCStatsReport): void {
    const all = [...(report as unknown as Map<string, RtpStats>).values()];
    const now = performance.now();
    // Taken from a monotonic clock, so a change of the system time can't yield negative or huge
    // rates.
    const seconds = (now - this.previousTime) / 1000;
    const { eventEmitter, peerconnection } = this;
    const outbound = all.filter(({ type }) => type === 'outbound-rtp');

    // These are the running totals of each SSRC, not the growth since the last report.
    eventEmitter.emit(
      StatisticsEvents.BYTE_SENT_STATS,
      peerconnection,
      Object.fromEntries(outbound.map(({ ssrc, bytesSent }) => [ssrc, bytesSent ?? 0])),
    );
    eventEmitter.emit(
      StatisticsEvents.ENCODE_TIME_STATS,
      peerconnection,
      this.describeEncoding(report, outbound),
    );
    eventEmitter.emit(StatisticsEvents.CONNECTION_STATS, peerconnection, {
      ...this.describeFlow(all, seconds),
      ...this.describeMedia(report, all),
      ...describeConnection(all as unknown as RTCStats[], report, peerconnection.isP2P),
      ...this.accumulate(all),
    } satisfies ConnectionStats);

    // Must come after the events above: the methods that describe them measure growth against the
    // previous report, and would find none if it were replaced earlier. Streams that have gone
    // drop out here.
    this.previous = new Map(all.map(stats => [stats.id, stats]));
    this.previousTime = now;
  }

  /** How much a counter has grown since the last report. */
  private grown(stats: RtpStats, counter: string): number {
    // A stream that wasn't in the last report counts in full.
    const before = this.previous.get(stats.id)?.[counter] ?? 0;
    // A counter may go down, as packetsLost can when duplicates arrive. From 500 to 480 counts as
    // 0, not as -20, so rates and totals never shrink below zero.
    return Math.max(0, (stats[counter] ?? 0) - before);
  }

  private describeFlow(all: RtpStats[], seconds: number) {
    // Adds up the growth of one counter over all streams of a type; without a kind, audio and
    // video count together.
    const sum = (type: string, counter: string, kind?: string) =>
      all
        .filter(stats => stats.type === type && (!kind || stats.kind === kind))
        .reduce((total, stats) => total + this.grown(stats, counter), 0);
    const rates = (kind?: string): Rates => ({
      upload: kilobitsPerSecond(sum('outbound-rtp', 'bytesSent', kind), seconds),
      download: kilobitsPerSecond(sum('inbound-rtp', 'bytesReceived', kind), seconds),
    });
    // Packets received don't include the lost ones, so the download's whole is the sum of both,
    // while packets sent already include those that got lost. With 95 received and 5 missing,
    // download loss is 5 %; with 300 sent and 3 not arrived, upload loss is 1 %; the total is 8 of
    // 400, or 2 %.
    const received = sum('inbound-rtp', 'packetsReceived');
    const missing = sum('inbound-rtp', 'packetsLost');
    const sent = sum('outbound-rtp', 'packetsSent');
    // Only the far end knows what it missed of ours; these entries carry what it reported back.
    const notArrived = sum('remote-inbound-rtp', 'packetsLost');
    // Streams without a jitter value are left out instead of counting as 0, which would pull the
    // average down.
    const jitters = all.flatMap(({ type, jitter }) =>
      type === 'inbound-rtp' ? (jitter ?? []) : [],
    );
    return {
      bitrate: { ...rates(), audio: rates('audio'), video: rates('video') },
      packetLoss: {
        upload: percentage(notArrived, sent),
        download: percentage(missing, received + missing),
        total: percentage(notArrived + missing, sent + received + missing),
      },
      jitterAvg: 1000 * calculateAverage(jitters),
    };
  }

  private describeMedia(report: RTCStatsReport, all: RtpStats[]) {
    const media = {
      framerate: {} as ConnectionStats['framerate'],
      resolution: {} as ConnectionStats['resolution'],
      codec: {} as ConnectionStats['codec'],
      qualityLimitations: {} as ConnectionStats['qualityLimitations'],
    };
    // Creates the participant's inner map on first use, so a participant with nothing to report
    // has no entry at all.
    const put = <Value>(map: ByParticipantAndSsrc<Value>, id: string, ssrc: number, value: Value) =>
      ((map[id] ??= {})[ssrc] = value);
    const codecs = new Map<string, { audio?: string; video?: string }>();

    for (const stats of all) {
      const { type, kind, ssrc, framesPerSecond, frameWidth, frameHeight } = stats;
      const isOwn = type === 'outbound-rtp';
      // Other entries, such as remote-inbound-rtp, can carry the same SSRC and would overwrite the
      // stream's own values. A stream whose owner isn't known is skipped too.
      const id = isOwn || type === 'inbound-rtp' ? this.peerconnection.getOwner(ssrc) : undefined;
      if (!id) continue;
      const codec = codecName(report, stats);
      if (codec) {
        // Readers who don't know a source's SSRC take the first entry for the whole participant.
        codecs.set(id, { [kind]: codec, ...codecs.get(id) });
        put(media.codec, id, ssrc, { [kind]: codec });
      }
      // Audio streams contribute a codec and nothing more.
      if (kind !== 'video') continue;
      put(media.framerate, id, ssrc, framesPerSecond ?? 0);
      // A size that is missing or zero is left out, whereas a missing frame rate above is reported
      // as 0.
      if (frameWidth && frameHeight) {
        put(media.resolution, id, ssrc, { width: frameWidth, height: frameHeight });
      }
      if (isOwn) {
        put(media.qualityLimitations, id, ssrc, {
          reason: stats.qualityLimitationReason ?? 'none',
          durations: stats.qualityLimitationDurations,
        });
      }
    }
    // Needs a pass of its own, because a participant's codecs are complete only when all streams
    // have been seen. With opus on SSRC 1 and VP8 on SSRC 2, both entries end up with audio opus
    // and video VP8. A stream's own codec wins over the participant's.
    for (const [id, entries] of Object.entries(media.codec)) {
      for (const [ssrc, own] of Object.entries(entries)) {
        entries[Number(ssrc)] = { ...codecs.get(id), ...own };
      }
    }
    return media;
  }

  private describeEncoding(report: RTCStatsReport, outbound: RtpStats[]) {
    const encoding = new Map<number, EncodeTimeStats>();
    for (const stats of outbound.filter(({ kind }) => kind === 'video')) {
      const frames = this.grown(stats, 'framesEncoded');
      // A stream that encoded nothing since the last report has no time per frame, and dividing by
      // 0 would give no usable number.
      if (!frames) continue;
      const { frameWidth: width, frameHeight: height } = stats;
      // The engine counts encode time in seconds: a growth of 0.15 over 30 frames makes 5
      // milliseconds a frame.
      encoding.set(stats.ssrc, {
        codec: codecName(report, stats) ?? '',
        encodeTime: (1000 * this.grown(stats, 'totalEncodeTime')) / frames,
        qualityLimitationReason: stats.qualityLimitationReason ?? 'none',
        resolution: width && height ? { width, height } : undefined,
        timestamp: stats.timestamp!,
      });
    }
    return encoding;
  }

  private accumulate(all: RtpStats[]): CumulativeStats {
    // A copy, so totals handed out earlier don't change. It is empty for an emitter's first
    // report, hence the fallback to 0 below.
    const totals = { ...cumulativeStats.get(this.eventEmitter) } as CumulativeStats;
    for (const [name, type, counter] of cumulativeCounters) {
      // Adds growth, not the counters themselves: those start again with a new peer connection,
      // while the totals must go on.
      totals[name] = all
        .filter(stats => stats.type === type)
        .reduce((total, stats) => total + this.grown(stats, counter), totals[name] ?? 0);
    }
    cumulativeStats.set(this.eventEmitter, totals);
    return totals;
  }

  private reportAudioLevels(report: RTCStatsReport): void {
    // The engine's media-source entries have no SSRC, so our own level is reported under the first
    // SSRC of our first audio source.
    const own = this.peerconnection
      .getLocalSources()
      .find(({ mediaType }) => mediaType === 'audio');
    for (const stats of (report as unknown as Map<string, RtpStats>).values()) {
      // A level of 0 is silence and is reported; only a missing level is skipped.
      if (stats.kind !== 'audio' || stats.audioLevel === undefined) continue;
      const isOwn = stats.type === 'media-source';
      const ssrc = isOwn ? own?.ssrcs[0] : stats.ssrc;
      const owner = ssrc && this.peerconnection.getOwner(ssrc);
      // The speaker list filters remote participants only; our own level passes whenever its owner
      // is known.
      if (!owner || (!isOwn && this.speakers && !this.speakers.includes(owner))) continue;
      this.eventEmitter.emit(
        StatisticsEvents.AUDIO_LEVEL,
        this.peerconnection,
        ssrc,
        stats.audioLevel,
        isOwn,
      );
    }
  }
}

function describeConnection(all: RTCStats[], report: RTCStatsReport, p2p: boolean) {
  const transport = all.find(({ type }) => type === 'transport') as RTCTransportStats | undefined;
  const pairs = all.filter(({ type }) => type === 'candidate-pair') as RTCIceCandidatePairStats[];
  // The transport names the pair in use. Where an engine doesn't, a nominated pair that succeeded
  // stands in.
  const pair =
    pairs.find(({ id }) => id === transport?.selectedCandidatePairId) ??
    pairs.find(({ nominated, state }) => nominated && state === 'succeeded');
  const local = pair && report.get(pair.localCandidateId);
  const remote = pair && report.get(pair.remoteCandidateId);
  // Judged by our own candidate alone; a relay at the far end only doesn't count.
  const isRelayed = local?.candidateType === 'relay';
  return {
    bandwidth: {
      upload: toKilobits(pair?.availableOutgoingBitrate),
      download: toKilobits(pair?.availableIncomingBitrate),
    },
    transport:
      local && remote
        ? [
            {
              type: local.protocol,
              ip: remote.address ?? remote.ip ?? '',
              localip: local.address ?? local.ip ?? '',
              p2p,
              localCandidateType: local.candidateType,
              networkType: local.networkType,
              relayProtocol: isRelayed ? local.relayProtocol : undefined,
              relayIp: isRelayed ? (local.address ?? local.ip) : undefined,
              rtt: pair.currentRoundTripTime && Math.round(1000 * pair.currentRoundTripTime),
            },
          ]
        : [],
  };
}

/** "VP8" of "video/VP8". */
function codecName(report: RTCStatsReport, { codecId }: RtpStats): string | undefined {
  // Undefined while the stream names no codec or the report lacks its entry.
  return codecId && report.get(codecId)?.mimeType?.split('/')[1];
}

function toKilobits(bitsPerSecond: number | undefined): number | undefined {
  // Keeps an unknown estimate apart from an estimate of 0.
  return bitsPerSecond === undefined ? undefined : Math.round(bitsPerSecond / 1000);
}

function kilobitsPerSecond(bytes: number, seconds: number): number {
  // 250,000 bytes in 2 seconds make 1,000 kilobits per second. No elapsed time gives 0 instead of
  // a division by zero.
  return seconds > 0 ? Math.round((bytes * 8) / 1000 / seconds) : 0;
}

function percentage(part: number, whole: number): number {
  // Rounds to one decimal: 1 of 3 gives 333, then 33.3. The cap is needed because the far end
  // reports losses late: 12 lost against 10 sent in the same interval would be 120 %.
  return whole > 0 ? Math.min(100, Math.round((1000 * part) / whole) / 10) : 0;
}
