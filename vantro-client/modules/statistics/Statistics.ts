/*
 * Gathers the statistics of a conference and passes them on through one event emitter.
 * `startRemoteStats` makes a collector for a peer connection, with the intervals that `init`
 * stored in static fields, and the collector emits on the shared emitter that the add and remove
 * methods subscribe to. Long tasks take the same way once they are attached and the conference is
 * joined. `init` has to come before the collectors it should affect, and `dispose` ends them.
 * Analytics events go through static methods to one sink, independent of an instance.
 */
import { EventEmitter } from 'eventemitter3';
import type { VantroConference } from '../../VantroConference';
import { VantroConferenceEvents } from '../../events';
import { PeerStatsCollector } from '../RTC/PeerStatsCollector';
import type { ConnectionStats, EncodeTimeStats } from '../RTC/PeerStatsCollector';
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { RTCStats } from '../RTCStats/RTCStats';
import { browser } from '../util/EngineCapabilities';
import { getLogger } from '../util/logger';
import { FEEDBACK } from './AnalyticsEvents';
import type { AnalyticsEvent } from './AnalyticsEvents';
import { AnalyticsSink } from './AnalyticsSink';
import { PerformanceObserverStats } from './PerformanceObserverStats';
import type { LongTasksStats } from './PerformanceObserverStats';
import { StatisticsEvents } from './StatisticsEvents';

const logger = getLogger('modules/statistics/Statistics');

/** For the whole library; what isn't a number leaves the usual interval as it is. */
export interface StatisticsSettings {
  /**
   * Left out, it means that audio levels are on.
   */
  disableAudioLevels?: boolean;
  audioLevelsInterval?: number;
  pcStatsInterval?: number;
  longTasksStatsInterval?: number;
  disableThirdPartyRequests?: boolean;
}

/** Under which names a conference is known to whoever reads its statistics. */
export interface StatisticsOptions {
  aliasName?: string;
  userName?: string;
  confID?: string;
  roomName?: string;
  applicationName?: string;
}

type AudioLevelListener = (
  peerconnection: TracedPeerConnection,
  ssrc: number,
  level: number,
  isLocal: boolean,
) => void;
type ConnectionStatsListener = (
  peerconnection: TracedPeerConnection,
  stats: ConnectionStats,
) => void;
type EncodeTimeStatsListener = (
  peerconnection: TracedPeerConnection,
  statsBySsrc: Map<number, EncodeTimeStats>,
) => void;
type ByteSentStatsListener = (
  peerconnection: TracedPeerConnection,
  bytesBySsrc: Record<number, number>,
) => void;

/**
 * The statistics of one conference: a collector a peer connection, and everybody who listens to
 * them. Also the library's one door to analytics: nobody waits for an event, and none carries
 * credentials.
 */
export class Statistics {
  static readonly analytics = new AnalyticsSink();
  /** All that aren't disposed. */
  static readonly instances = new Set<Statistics>();
  /**
   * Off until `init` is called, which turns them on unless it is told otherwise.
   */
  static audioLevelsEnabled = false;
  static audioLevelsInterval = 200;
  static pcStatsInterval = 10_000;
  /**
   * While undefined, `PerformanceObserverStats` falls back to its own default of a minute.
   */
  static longTasksStatsInterval: number | undefined;
  static disableThirdPartyRequests: boolean | undefined;

  /**
   * Handed to the collectors and to the long task observer, so listeners can subscribe before a
   * peer connection exists.
   */
  readonly eventEmitter = new EventEmitter();
  readonly xmpp: VantroConference['xmpp'];
  /**
   * By the id of the peer connection, with one running collector at most for each id.
   */
  readonly rtpStatsMap = new Map<number, PeerStatsCollector>();
  performanceObserverStats: PerformanceObserverStats | undefined;

  /**
   * The intervals keep their value if a call leaves them out, but the two switches are set anew
   * each time: `init({})` turns audio levels on and clears `disableThirdPartyRequests`. Collectors
   * that already run keep the intervals they were made with.
   */
  static init(settings: StatisticsSettings): void {
    const { audioLevelsInterval, pcStatsInterval, longTasksStatsInterval } = settings;
    this.audioLevelsEnabled = !settings.disableAudioLevels;
    if (typeof audioLevelsInterval === 'number') this.audioLevelsInterval = audioLevelsInterval;
    if (typeof pcStatsInterval === 'number') this.pcStatsInterval = pcStatsInterval;
    if (typeof longTasksStatsInterval === 'number') {
      this.longTasksStatsInterval = longTasksStatsInterval;
    }
    this.disableThirdPartyRequests = settings.disableThirdPartyRequests;
  }

  static sendAnalytics(
    event: AnalyticsEvent | string,
    properties: Record<string, unknown> = {},
  ): void {
    this.analytics.sendEvent(event, properties);
  }

  /**
   * An empty string counts as no event: it is warned about and not sent.
   */
  static sendAnalyticsAndLog(
    event: AnalyticsEvent | string | undefined,
    properties: Record<string, unknown> = {},
  ): void {
    if (!event) {
      logger.warn('No event or event name given.');
      return;
    }
    logger.debug(JSON.stringify(typeof event === 'string' ? { name: event, properties } : event));
    this.sendAnalytics(event, properties);
  }

  constructor(
    readonly conference: VantroConference,
    readonly options: StatisticsOptions = {},
  ) {
    this.xmpp = conference.xmpp;
    // The set holds on to this object until `dispose` removes it.
    Statistics.instances.add(this);
    RTCStats.attachToConference(conference);
  }

  /**
   * Replaces a collector that already runs for this connection, so that it isn't measured twice. A
   * failure is logged and not thrown, as a call can go on without statistics.
   */
  startRemoteStats(peerconnection: TracedPeerConnection): void {
    this.stopRemoteStats(peerconnection);
    try {
      const collector = new PeerStatsCollector(
        peerconnection,
        Statistics.audioLevelsInterval,
        Statistics.pcStatsInterval,
        this.eventEmitter,
      );
      collector.start(Statistics.audioLevelsEnabled);
      // Filed only after a successful start, so the map has no collector whose start threw.
      this.rtpStatsMap.set(peerconnection.id, collector);
    } catch (error) {
      logger.error('Failed to start collecting remote statistics: ', error);
    }
  }

  /**
   * Does nothing for a connection that isn't being measured.
   */
  stopRemoteStats({ id }: TracedPeerConnection): void {
    this.rtpStatsMap.get(id)?.stop();
    this.rtpStatsMap.delete(id);
  }

  /** Whose audio levels are wanted from the bridge, by endpoint id. */
  setSpeakerList(speakers: string[]): void {
    for (const collector of this.rtpStatsMap.values()) {
      // The list comes from the bridge and says nothing about a direct connection, whose levels
      // must not be filtered by it.
      if (!collector.peerconnection.isP2P) collector.setSpeakerList(speakers);
    }
  }

  /** What keeps the script engine busy for long, while we are in the conference. */
  attachLongTasksStats(): void {
    if (!browser.supportsPerformanceObserver()) {
      logger.warn('Performance observer for long tasks not supported by browser!');
      // Leaves `performanceObserverStats` unset, so `getLongTasksStats` answers undefined.
      return;
    }
    const observer = new PerformanceObserverStats(
      this.eventEmitter,
      Statistics.longTasksStatsInterval,
    );
    this.performanceObserverStats = observer;
    // Measuring begins with the join event, not with this call. Joining again restarts the
    // observer, and its earlier figures remain.
    this.conference.on(VantroConferenceEvents.CONFERENCE_JOINED, () => observer.startObserver());
  }

  getLongTasksStats(): LongTasksStats | undefined {
    return this.performanceObserverStats?.getLongTasksStats();
  }

  /**
   * Resolves at once and doesn't tell whether anything was delivered. As the event is a plain
   * name, the sink files the rating and the comment as its attributes.
   */
  sendFeedback(rating: number, comment: string): Promise<void> {
    Statistics.sendAnalytics(FEEDBACK, { rating, comment });
    return Promise.resolve();
  }

  /** Whatever its listeners make of the end, nothing is collected after it. */
  dispose(): void {
    try {
      // Comes first, so that listeners can still read the statistics. A listener that throws keeps
      // the later ones from being called, and the error goes on to the caller after the cleanup.
      this.eventEmitter.emit(StatisticsEvents.BEFORE_DISPOSED);
    } finally {
      for (const collector of this.rtpStatsMap.values()) collector.stop();
      this.rtpStatsMap.clear();
      this.performanceObserverStats?.stopObserver();
      // Has to follow the event above, which would otherwise reach nobody.
      this.eventEmitter.removeAllListeners();
      Statistics.instances.delete(this);
    }
  }

  /** While audio levels are off there is nothing to listen to. */
  addAudioLevelListener(listener: AudioLevelListener): void {
    // The switch is read at this moment: a listener refused here isn't added later when audio
    // levels are turned on.
    if (Statistics.audioLevelsEnabled) this.eventEmitter.on(StatisticsEvents.AUDIO_LEVEL, listener);
  }

  removeAudioLevelListener(listener: AudioLevelListener): void {
    if (Statistics.audioLevelsEnabled) {
      this.eventEmitter.off(StatisticsEvents.AUDIO_LEVEL, listener);
    }
  }

  /**
   * Such listeners run synchronously within `dispose`, while the collectors are still running.
   */
  addBeforeDisposedListener(listener: () => void): void {
    this.eventEmitter.on(StatisticsEvents.BEFORE_DISPOSED, listener);
  }

  removeBeforeDisposedListener(listener: () => void): void {
    this.eventEmitter.off(StatisticsEvents.BEFORE_DISPOSED, listener);
  }

  /**
   * Direct and bridge connections report through the same event; the first argument tells the
   * listener which one it was.
   */
  addConnectionStatsListener(listener: ConnectionStatsListener): void {
    this.eventEmitter.on(StatisticsEvents.CONNECTION_STATS, listener);
  }

  /**
   * Needs the same function that was added; a new closure with the same body removes nothing.
   */
  removeConnectionStatsListener(listener: ConnectionStatsListener): void {
    this.eventEmitter.off(StatisticsEvents.CONNECTION_STATS, listener);
  }

  addEncodeTimeStatsListener(listener: EncodeTimeStatsListener): void {
    this.eventEmitter.on(StatisticsEvents.ENCODE_TIME_STATS, listener);
  }

  removeEncodeTimeStatsListener(listener: EncodeTimeStatsListener): void {
    this.eventEmitter.off(StatisticsEvents.ENCODE_TIME_STATS, listener);
  }

  /**
   * The byte counts come keyed by SSRC, for one peer connection at a time.
   */
  addByteSentStatsListener(listener: ByteSentStatsListener): void {
    this.eventEmitter.on(StatisticsEvents.BYTE_SENT_STATS, listener);
  }

  removeByteSentStatsListener(listener: ByteSentStatsListener): void {
    this.eventEmitter.off(StatisticsEvents.BYTE_SENT_STATS, listener);
  }

  /**
   * Called once per interval while the observer runs. Without `attachLongTasksStats` there is no
   * observer, and the listener hears nothing.
   */
  addLongTasksStatsListener(listener: (stats: LongTasksStats) => void): void {
    this.eventEmitter.on(StatisticsEvents.LONG_TASKS_STATS, listener);
  }

  removeLongTasksStatsListener(listener: (stats: LongTasksStats) => void): void {
    this.eventEmitter.off(StatisticsEvents.LONG_TASKS_STATS, listener);
  }
}
