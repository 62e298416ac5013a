/*
 * Holds the one trace to the statistics server and feeds it from connections, conferences, peer
 * connections and the log. `startWithConnection` has to run first, since it creates the capture
 * that `attachToConference` needs. From then on conference events drive it: joining sends an
 * identity and may open a new trace, a media session is followed, and leaving flushes the log and
 * closes the trace. What is sent goes through `sendStatsEntry`, which looks up the current trace
 * at that moment.
 */
import { EventEmitter } from 'eventemitter3';
import type { VantroConference } from '../../VantroConference';
import type { VantroConnection } from '../../VantroConnection';
import { VantroConferenceEvents } from '../../events';
import type { JingleMediaSession } from '../jingle/JingleMediaSession';
import { Settings } from '../settings/Settings';
import { getLogger } from '../util/logger';
import { DefaultLogStorage } from './DefaultLogStorage';
import { LogCollector } from './LogCollector';
import { RTCStatsEvents } from './RTCStatsEvents';
import { StatsCapture } from './StatsCapture';
import { TraceClient } from './TraceClient';

const logger = getLogger('modules/RTCStats/RTCStats');

const DEFAULT_POLL_INTERVAL_MS = 10_000;
const DEFAULT_LOG_ENTRY_LENGTH = 10_000;

/** Under `analytics` in the options of the connection and of the conference. */
export interface TraceSettings {
  rtcstatsEnabled?: boolean;
  rtcstatsEndpoint?: string;
  rtcstatsPollInterval?: number;
  rtcstatsSendSdp?: boolean;
}

/**
 * Tells a statistics server how media, identities and the library's log go on. It does nothing at
 * all unless the options ask for it.
 */
class Tracing {
  readonly events = new EventEmitter();
  /** The trace was opened for a new connection, and no conference has used it yet. */
  private _startedWithNewConnection = true;
  private _defaultLogCollector: LogCollector | undefined;
  private _trace: TraceClient | undefined;
  private capture: StatsCapture | undefined;

  isTraceAvailable(): boolean {
    return !!this._trace;
  }

  startWithConnection({ options }: VantroConnection): void {
    const { name = '', analytics = {} } = options as { name?: string; analytics?: TraceSettings };
    if (analytics.rtcstatsEnabled !== true) return;
    // Created once and kept, so a later connection with another poll interval or SDP setting
    // doesn't change it. Its callback goes through `sendStatsEntry`, so it keeps working when the
    // trace is replaced.
    this.capture ??= new StatsCapture({
      pollInterval: analytics.rtcstatsPollInterval ?? DEFAULT_POLL_INTERVAL_MS,
      sendSdp: analytics.rtcstatsSendSdp ?? false,
      sendEntry: (type, peerConnectionId, data) =>
        this.sendStatsEntry(type, peerConnectionId, data),
      onEvent: event => this.events.emit(RTCStatsEvents.RTC_STATS_PC_EVENT, event),
    });
    // Has to come before the identity, which would be dropped without a trace.
    this.openTrace(analytics, name, false);
    this.sendIdentity({ confName: name, ...withoutCredentials(options) });
    this._startedWithNewConnection = true;
  }

  attachToConference(conference: VantroConference): void {
    const { config } = conference.options;
    const { analytics = {} } = config as { analytics?: TraceSettings };
    if (analytics.rtcstatsEnabled !== true) return;
    const { capture } = this;
    if (!capture) {
      logger.error('Calling attachToConference before RTCStats proxy module is initialized.');
      return;
    }
    const confName = conference.getName();

    conference.once(VantroConferenceEvents.CONFERENCE_JOINED, () => {
      const isBreakoutRoom = !!conference.getBreakoutRooms()?.isBreakoutRoom();
      // The first conference to join after a connection goes on with that connection's trace.
      // Joining clears the flag, so a second conference on the same connection opens a trace under
      // its own name, which closes the one before.
      if (!this._startedWithNewConnection) this.openTrace(analytics, confName, isBreakoutRoom);
      this.sendIdentity({
        ...withoutCredentials(config),
        endpointId: conference.myUserId(),
        confName,
        displayName: conference._statsCurrentId,
        meetingUniqueId: conference.getMeetingUniqueId(),
        isBreakoutRoom,
        localId: Settings.statsUserName,
      });
      this._startedWithNewConnection = false;
    });
    // Not `once`: a conference can start more than one media session.
    conference.on(VantroConferenceEvents._MEDIA_SESSION_STARTED, (session: JingleMediaSession) =>
      capture.follow(session.peerconnection),
    );
    conference.once(VantroConferenceEvents.CONFERENCE_UNIQUE_ID_SET, (meetingUniqueId: string) =>
      this.sendIdentity({ meetingUniqueId }),
    );
    conference.once(VantroConferenceEvents.CONFERENCE_CREATED_TIMESTAMP, (time: number) =>
      this.sendStatsEntry('conferenceStartTimestamp', null, time),
    );
    // The log is handed over here while the trace is still open; `CONFERENCE_LEFT` then closes it.
    conference.once(VantroConferenceEvents.BEFORE_STATISTICS_DISPOSED, () => {
      capture.stop();
      this._defaultLogCollector?.flush();
    });
    conference.once(VantroConferenceEvents.CONFERENCE_LEFT, () => this.reset());
  }

  sendIdentity(identity: Record<string, unknown>): void {
    this.sendStatsEntry('identity', null, identity);
  }

  /**
   * Without a trace the entry is dropped silently, so callers needn't check first.
   */
  sendStatsEntry(type: string, peerConnectionId: string | null, data: unknown): void {
    this._trace?.send(type, peerConnectionId, data);
  }

  reset(): void {
    // Before the trace goes, because the log storage is ready only while there is one. The
    // collector itself stays, and gathers lines for the next trace.
    this._defaultLogCollector?.flush();
    this._trace?.close();
    this._trace = undefined;
  }

  /** One for the process; the first caller decides on the length. */
  getDefaultLogCollector(maxEntryLength = DEFAULT_LOG_ENTRY_LENGTH): LogCollector {
    this._defaultLogCollector ??= new LogCollector(new DefaultLogStorage(this), maxEntryLength);
    return this._defaultLogCollector;
  }

  private openTrace(
    { rtcstatsEndpoint: endpoint = '' }: TraceSettings,
    meetingName: string,
    isBreakoutRoom: boolean,
  ): void {
    this.reset();
    try {
      const trace: TraceClient = new TraceClient({
        endpoint,
        meetingName,
        isBreakoutRoom,
        onClose: event => {
          // An old trace may report its close after a new one has taken its place; without this
          // comparison it would clear the new one. The event is emitted in either case.
          if (this._trace === trace) this._trace = undefined;
          this.events.emit(RTCStatsEvents.RTC_STATS_WC_DISCONNECTED, event);
        },
      });
      this._trace = trace;
      // Only after `_trace` is set, or the storage would not be ready. This sends the lines logged
      // before there was a trace.
      this._defaultLogCollector?.flush();
    } catch (error) {
      // A meeting doesn't depend on it.
      logger.error('The statistics server has no usable address', error);
    }
  }
}

export const RTCStats = new Tracing();

/** The query of the service's address holds the session token, the PIN and the ticket. */
function withoutCredentials(options: object): Record<string, unknown> {
  // Works on a copy, so the caller's options stay as they are. Every string at any depth is cut at
  // its first question mark: `path?room=1` becomes `path`, and an ordinary text with a question
  // mark is cut as well. Functions and undefined values disappear in the JSON.
  return JSON.parse(
    JSON.stringify(options, (_key, value) =>
      typeof value === 'string' ? value.split('?')[0] : value,
    ),
  );
}
