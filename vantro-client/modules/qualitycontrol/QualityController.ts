/*
 * Connects a conference's events with the controllers for codecs, receiving and sending, and
 * adapts to what the encoder's statistics say. A report on the active connection is merged into
 * one record for each local track and stored. In adaptive mode, a record of an encoder held back
 * by the CPU starts a delayed switch to a simpler codec; one at full size cancels that and may
 * start a delayed raise of last-N. Both delays look at the stored records again before they act,
 * and dispose has to stop them when the conference ends.
 */
import type { VantroConference } from '../../VantroConference';
import { RTCEvents, VantroConferenceEvents } from '../../events';
import { VideoType } from '../../mediaTypes';
import type { EncodeTimeStats } from '../RTC/PeerStatsCollector';
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import { VIDEO_QUALITY_LEVELS } from '../RTC/videoQuality';
import type { JingleMediaSession } from '../jingle/JingleMediaSession';
import { getLogger } from '../util/logger';
import { calculateAverage, isValidNumber } from '../util/numbers';
import type { CodecSettings, SessionKind } from './CodecSelection';
import { CodecSelection, VIDEO_CODECS_BY_COMPLEXITY } from './CodecSelection';
import { FixedSizeArray } from './FixedSizeArray';
import { ReceiveVideoController } from './ReceiveVideoController';
import { SendVideoController } from './SendVideoController';
import { DEFAULT_LAST_N, LAST_N_UNLIMITED } from './lastN';

const logger = getLogger('modules/qualitycontrol/QualityController');

/**
 * Counted from the first join or leave; those that follow within it don't prolong it.
 */
const CODEC_SELECTION_DELAY_MS = 1_000;
/**
 * An encoder that gets back to its expected size within this time keeps its codec.
 */
const CODEC_SWITCH_DELAY_MS = 60_000;
const HISTORY_SIZE = 300;
/**
 * Lowering stops at this number, however few sources are forwarded.
 */
const MIN_LAST_N = 3;

export interface QualityOptions extends Record<SessionKind, CodecSettings> {
  /**
   * Counts as true where it is left out. When false, statistics are still recorded but nothing is
   * adapted.
   */
  enableAdaptiveMode?: boolean;
  lastNRampupTime: number;
}

type Timer = ReturnType<typeof setTimeout>;

interface EncodeRecord {
  avgEncodeTime: number;
  codec: string;
  /** The smaller side of the picture. */
  encodeResolution: number;
  qualityLimitationReason: string;
  localTrack: VantroLocalTrack;
  timestamp: number;
  tpc: TracedPeerConnection;
}

/** The video quality of one conference, and what a device that can't keep up does about it. */
export class QualityController {
  readonly codecController: CodecSelection;
  readonly receiveVideoController: ReceiveVideoController;
  readonly sendVideoController: SendVideoController;

  private readonly isAdaptive: boolean;
  private readonly rampupTimeMs: number;
  /** By the media layer's id of the local track. */
  private readonly encodeHistory = new Map<number, FixedSizeArray<EncodeRecord>>();
  /**
   * Belongs to the track that was handled last, not to all of them together.
   */
  private lastAvgEncodeTime = 0;
  private codecSelectionTimer?: Timer;
  private codecSwitchTimer?: Timer;
  private rampupTimer?: Timer;
  /**
   * Never goes back to false: once the CPU has fallen short around a waiting raise, the statistics
   * cause no further raise in this conference.
   */
  private isRampupBlocked = false;
  /**
   * Set when a delayed switch is carried out, and kept even if the encoder recovers afterwards.
   */
  private isCodecReduced = false;

  constructor(
    private readonly conference: VantroConference,
    options: QualityOptions,
  ) {
    this.isAdaptive = options.enableAdaptiveMode ?? true;
    this.rampupTimeMs = options.lastNRampupTime;
    this.codecController = new CodecSelection(conference, options);
    this.receiveVideoController = new ReceiveVideoController(conference);
    this.sendVideoController = new SendVideoController(conference);

    const { codecController, sendVideoController } = this;
    conference.on(VantroConferenceEvents._MEDIA_SESSION_STARTED, (session: JingleMediaSession) => {
      codecController.selectPreferredCodec(session);
      sendVideoController.onMediaSessionStarted();
    });
    conference.on(VantroConferenceEvents._MEDIA_SESSION_ACTIVE_CHANGED, () =>
      sendVideoController.configureConstraintsForLocalSources(),
    );
    conference.on(VantroConferenceEvents.CONFERENCE_VISITOR_CODECS_CHANGED, (codecs?: string[]) =>
      codecController.updateVisitorCodecs(codecs),
    );
    conference.on(VantroConferenceEvents.USER_JOINED, this.selectCodecSoon);
    conference.on(VantroConferenceEvents.USER_LEFT, this.selectCodecSoon);
    conference.rtc.on(
      RTCEvents.SENDER_VIDEO_CONSTRAINTS_CHANGED,
      (constraints: { sourceName: string; maxHeight: number }) =>
        sendVideoController.onSenderConstraintsReceived(constraints),
    );
    conference.on(
      VantroConferenceEvents.ENCODE_TIME_STATS_RECEIVED,
      (tpc: TracedPeerConnection, stats: Map<number, EncodeTimeStats>) =>
        this.processEncoderStats(tpc, stats),
    );
  }

  /** The conference is over: nothing that still waits may act on it. */
  dispose(): void {
    clearTimeout(this.codecSelectionTimer);
    this.cancelCodecSwitch();
    this.cancelRampup();
  }

  getAvgEncodeTime(): number {
    return this.lastAvgEncodeTime;
  }

  getCurrentCpuLimitations(): string[] {
    return [
      ...(this.isCodecReduced ? ['codecReduced'] : []),
      ...(this.receiveVideoController.isLastNLimitedByCpu() ? ['lastN'] : []),
      ...(this.receiveVideoController.isReceiveResolutionLimitedByCpu()
        ? ['receiveResolution']
        : []),
    ];
  }

  changeLastN(direction: 'lower' | 'raise'): void {
    const { receiveVideoController, conference } = this;
    const lastN = receiveVideoController.getLastN();
    // Unlimited is -1 and would pass for a value under the minimum, so it is told apart first; it
    // can be lowered.
    if (direction === 'lower' && lastN !== LAST_N_UNLIMITED && lastN <= MIN_LAST_N) return;

    const { channelLastN } = conference.options.config;
    // Without a configured limit the default serves as the ceiling, since raising needs a number
    // to stop at.
    const ceiling =
      channelLastN === undefined || channelLastN === LAST_N_UNLIMITED
        ? DEFAULT_LAST_N
        : channelLastN;
    // Up goes one step at a time, while down goes straight to half of the forwarded sources: with
    // ten of them, 8 becomes 5.
    const raised = lastN !== LAST_N_UNLIMITED && lastN < ceiling ? lastN + 1 : lastN;
    const lowered = Math.max(MIN_LAST_N, Math.floor(conference.getForwardedSources().length / 2));
    const newLastN = direction === 'lower' ? lowered : raised;
    if (newLastN === lastN) return;

    // While this holds, adapt may plan another raise. Reaching the ceiling clears it, and the
    // raising ends.
    const isLimited = newLastN < ceiling;
    receiveVideoController.setLastNLimitedByCpu(isLimited);
    logger.info(`QualityController - setting lastN=${newLastN}, limited by the CPU: ${isLimited}`);
    receiveVideoController.setLastN(newLastN);
  }

  lowerReceiveResolution(): void {
    const { constraints = {} } = this.receiveVideoController.getCurrentReceiverConstraints();
    // The tallest picture asked for decides. Without constraints the height is 0, no level matches
    // and nothing changes.
    const height = Math.max(0, ...Object.values(constraints).map(({ maxHeight }) => maxHeight));
    // This takes the first level that isn't above the height, and the entry after it is the next
    // lower one. It relies on the levels running from large to small.
    const level = VIDEO_QUALITY_LEVELS.findIndex(entry => height > 0 && entry.height <= height);
    const lower = level < 0 ? undefined : VIDEO_QUALITY_LEVELS[level + 1];
    if (!lower) return;
    logger.info(`QualityController - Setting receive video height to ${lower.height}`);
    this.receiveVideoController.setPreferredReceiveMaxFrameHeight(lower.height);
    this.receiveVideoController.setReceiveResolutionLimitedByCpu(true);
  }

  /** People come in crowds, and each of them may understand other codecs. */
  private readonly selectCodecSoon = (): void => {
    // The first event starts the timer and the others find it set. Emptying the field when it
    // fires lets a later join start a new one. The session is looked up only then, so one that was
    // replaced in the meantime isn't used.
    this.codecSelectionTimer ??= setTimeout(() => {
      this.codecSelectionTimer = undefined;
      this.codecController.selectPreferredCodec(this.conference.vorlixJingleSession);
    }, CODEC_SELECTION_DELAY_MS);
  };

  private processEncoderStats(
    tpc: TracedPeerConnection,
    stats: Map<number, EncodeTimeStats>,
  ): void {
    // Only the connection in use tells how the device copes. Without an active session the left
    // side is undefined, and the report is dropped as well.
    if (this.conference.getActiveMediaSession()?.peerconnection !== tpc) return;

    const statsByTrack = new Map<number, EncodeTimeStats[]>();
    for (const [ssrc, entry] of stats) {
      // One track can be sent under several SSRCs, as with simulcast, so the entries are gathered
      // by the track's id. Those without a resolution or a known track are passed over.
      const trackId = entry.resolution && tpc.getTrackBySSRC(ssrc)?.rtcId;
      if (trackId === undefined) continue;
      statsByTrack.set(trackId, [...(statsByTrack.get(trackId) ?? []), entry]);
    }

    const localTracks = this.conference.getLocalVideoTracks();
    for (const [trackId, entries] of statsByTrack) {
      const localTrack = localTracks.find(track => track.rtcId === trackId);
      // The statistics may still speak of a track that is no longer among the local ones.
      if (!localTrack) continue;
      const { codec, timestamp } = entries.at(-1)!;
      // Encode times of 10, 20 and 30 give 20, while of 320x180, 640x360 and 1280x720 the largest
      // counts, as 720. Taking the smaller side makes a picture in portrait format count like one
      // in landscape.
      const record: EncodeRecord = {
        avgEncodeTime: calculateAverage(entries.map(({ encodeTime }) => encodeTime)),
        codec,
        encodeResolution: Math.max(
          0,
          ...entries.map(({ resolution }) => Math.min(resolution!.height, resolution!.width)),
        ),
        qualityLimitationReason:
          entries.find(entry => entry.qualityLimitationReason !== 'none')
            ?.qualityLimitationReason ?? 'none',
        localTrack,
        timestamp,
        tpc,
      };
      const history = this.encodeHistory.get(trackId) ?? new FixedSizeArray(HISTORY_SIZE);
      this.encodeHistory.set(trackId, history);
      // Has to come before adapt, which reads the newest record back through lastRecord.
      history.add(record);
      logger.debug('Encoder:', { ...record, localTrack: localTrack.getSourceName(), tpc: tpc.id });
      this.lastAvgEncodeTime = record.avgEncodeTime;
      if (this.isAdaptive) this.adapt(record);
    }
  }

  /**
   * A picture smaller than expected counts against the device only if the reason is the CPU. When
   * the network is the reason nothing happens, and a codec switch that already waits goes on
   * waiting.
   */
  private adapt({ encodeResolution, qualityLimitationReason, localTrack, tpc }: EncodeRecord) {
    if (!isValidNumber(encodeResolution)) return;
    if (encodeResolution === tpc.calculateExpectedSendResolution(localTrack)) {
      // Full size is enough to call off the switch, whatever reason is reported with it.
      this.cancelCodecSwitch();
      if (
        qualityLimitationReason === 'none' &&
        this.receiveVideoController.isLastNLimitedByCpu() &&
        !this.rampupTimer &&
        !this.isRampupBlocked
      ) {
        this.rampUpLater(localTrack);
      }
    } else if (qualityLimitationReason === 'cpu') {
      // The device fell short while a raise was waiting. More videos would only add to its work,
      // so the raise is dropped and further ones are blocked.
      if (this.rampupTimer) {
        this.cancelRampup();
        this.isRampupBlocked = true;
      }
      this.switchCodecLater(localTrack);
    }
  }

  /**
   * Adds one video. After that the next good record can start the wait again, until last-N reaches
   * the ceiling or raising is blocked.
   */
  private rampUpLater(localTrack: VantroLocalTrack): void {
    this.rampupTimer = setTimeout(() => {
      this.rampupTimer = undefined;
      // The newest record counts, not the one that started the timer. An encoder can be at full
      // size and still report the CPU as its limit, and adapt doesn't stop the raise for that.
      if (this.lastRecord(localTrack).qualityLimitationReason === 'cpu') {
        this.isRampupBlocked = true;
      } else {
        this.changeLastN('raise');
      }
    }, this.rampupTimeMs);
  }

  /**
   * Codec and size are remembered from the start of the wait, while the reason is read afresh at
   * its end.
   */
  private switchCodecLater(localTrack: VantroLocalTrack): void {
    const { codec, encodeResolution } = this.lastRecord(localTrack);
    const codecs = VIDEO_CODECS_BY_COMPLEXITY[localTrack.getVideoType() ?? VideoType.CAMERA];
    // vp8 is the last by complexity, so nothing simpler is left to switch to. A switch that
    // already waits isn't started anew, or regular reports would put it off for ever.
    if (codec.toLowerCase() === codecs.at(-1) || this.codecSwitchTimer) return;

    this.codecSwitchTimer = setTimeout(() => {
      this.codecSwitchTimer = undefined;
      const { maxEnabledResolution = 0, resolution = 0 } = localTrack;
      // The size at the start is enough on its own: 360 for a track of 720 leads to a switch even
      // if the newest reason is another one, because a return to the expected size would have
      // cancelled the timer. Missing track sizes count as 0, and then only the reason decides.
      if (
        this.lastRecord(localTrack).qualityLimitationReason === 'cpu' ||
        encodeResolution < Math.min(maxEnabledResolution, resolution)
      ) {
        this.isCodecReduced = true;
        // The statistics may write VP9 where the codec lists have vp9.
        this.codecController.changeCodecPreferenceOrder(localTrack, codec.toLowerCase());
      }
    }, CODEC_SWITCH_DELAY_MS);
  }

  /**
   * clearTimeout leaves the old id in the field. Emptying it matters, because a field that is
   * still set keeps switchCodecLater from starting again.
   */
  private cancelCodecSwitch(): void {
    clearTimeout(this.codecSwitchTimer);
    this.codecSwitchTimer = undefined;
  }

  /**
   * The field is emptied for the same reason: adapt takes a set one for a raise that still waits.
   */
  private cancelRampup(): void {
    clearTimeout(this.rampupTimer);
    this.rampupTimer = undefined;
  }

  /**
   * Needs at least one record of the track. Its callers are reached only after processEncoderStats
   * has added one, and histories are not removed.
   */
  private lastRecord(localTrack: VantroLocalTrack): EncodeRecord {
    const history = this.encodeHistory.get(localTrack.rtcId)!;
    return history.get(history.size - 1);
  }
}
