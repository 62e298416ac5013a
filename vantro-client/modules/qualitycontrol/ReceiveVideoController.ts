/*
 * Keeps one set of receiver constraints and tells the bridge of it over the bridge channel. The
 * setters for last-N, constraints, bandwidth and frame height store their value first and then go
 * through send(), which does nothing while the channel is closed. What is stored then goes out
 * when the channel opens. The height limit is worked in only on the way out, so
 * getCurrentReceiverConstraints() returns what was asked for, not what was sent. The two CPU flags
 * are just kept for callers and change nothing that is sent.
 */
import type { ReceiverVideoConstraints } from '../../../contract/bridgeChannel';
import type { VantroConference } from '../../VantroConference';
import { RTCEvents } from '../../events';
import { LAST_N_UNLIMITED } from './lastN';

/** Which of the others' videos the bridge shall send us, and how large. */
export class ReceiveVideoController {
  private constraints: ReceiverVideoConstraints;
  /**
   * Infinity stands for no limit; limitHeights() then passes the constraints on as they are.
   */
  private maxFrameHeight = Infinity;
  private lastNLimitedByCpu = false;
  private receiveResolutionLimitedByCpu = false;

  constructor(private readonly conference: VantroConference) {
    const { startLastN } = conference.options.config;
    // Only a missing startLastN falls back to unlimited; 0 is kept as 0.
    this.constraints = { lastN: startLastN ?? LAST_N_UNLIMITED };
    // What was asked before there was a channel, or on the channel before this one.
    conference.rtc.on(RTCEvents.DATA_CHANNEL_OPEN, () => this.send());
  }

  getLastN(): number {
    return this.constraints.lastN ?? LAST_N_UNLIMITED;
  }

  setLastN(lastN: number): void {
    // An unchanged number costs no message to the bridge.
    if (lastN === this.getLastN()) return;
    this.constraints = { ...this.constraints, lastN };
    this.send();
  }

  isLastNLimitedByCpu(): boolean {
    return this.lastNLimitedByCpu;
  }

  setLastNLimitedByCpu(isLimited: boolean): void {
    this.lastNLimitedByCpu = isLimited;
  }

  isReceiveResolutionLimitedByCpu(): boolean {
    return this.receiveResolutionLimitedByCpu;
  }

  setReceiveResolutionLimitedByCpu(isLimited: boolean): void {
    this.receiveResolutionLimitedByCpu = isLimited;
  }

  /** Replaces all that was asked before; last-N stays where the new ones don't name it. */
  setReceiverConstraints(constraints: ReceiverVideoConstraints): void {
    // The order matters: with 5 stored, { lastN: 2 } gives 2, and constraints without lastN keep
    // 5. An assumed bandwidth set earlier is dropped unless the new constraints name one.
    this.constraints = { lastN: this.getLastN(), ...constraints };
    this.send();
  }

  getCurrentReceiverConstraints(): ReceiverVideoConstraints {
    return this.constraints;
  }

  setAssumedBandwidthBps(assumedBandwidthBps: number): void {
    this.constraints = { ...this.constraints, assumedBandwidthBps };
    this.send();
  }

  /** No video larger than this, whatever the constraints ask for. */
  setPreferredReceiveMaxFrameHeight(maxFrameHeight: number): void {
    this.maxFrameHeight = maxFrameHeight;
    this.send();
  }

  private send(): void {
    const { rtc } = this.conference;
    // Nothing is queued while the channel is closed, as the handler in the constructor sends the
    // latest state once it opens.
    if (rtc.isBridgeChannelOpen()) rtc.sendReceiverConstraints(this.limitHeights());
  }

  private limitHeights(): ReceiverVideoConstraints {
    const { maxFrameHeight, constraints } = this;
    if (maxFrameHeight === Infinity) return constraints;
    const limit = ({ maxHeight }: { maxHeight: number }) => ({
      maxHeight: Math.min(maxHeight, maxFrameHeight),
    });
    // With a limit of 360, a source wanted at 720 goes out as 360 and one at 180 stays 180. A
    // missing default becomes 360, so that sources not named are limited too. The result is a new
    // object: the stored heights survive, and a higher limit later brings them back.
    return {
      ...constraints,
      defaultConstraints: limit(constraints.defaultConstraints ?? { maxHeight: maxFrameHeight }),
      constraints: Object.fromEntries(
        Object.entries(constraints.constraints ?? {}).map(([name, wanted]) => [
          name,
          limit(wanted),
        ]),
      ),
    };
  }
}
