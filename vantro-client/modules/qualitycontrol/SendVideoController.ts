/*
 * Works out a maximum height for each local video track and applies it both to the track and to
 * the active media session. The heights wanted by receivers are remembered by source name, and a
 * preferred maximum is held beside them. A new local video, a started session, a received
 * constraint or a new preference each lead to configure(), which goes over all local videos again
 * from this state. Calls can therefore come in any order.
 */
import type { VantroConference } from '../../VantroConference';
import { RTCEvents, VantroConferenceEvents } from '../../events';
import { VideoType } from '../../mediaTypes';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/qualitycontrol/SendVideoController');

/** How large we send our own videos: no larger than anybody looks at them. */
export class SendVideoController {
  /** The largest height that anybody asked for, by source name. */
  private readonly wantedHeights = new Map<string, number>();
  /**
   * Infinity means no preference, since Math.min() then leaves the wanted height alone.
   */
  private preferredMaxHeight = Infinity;

  constructor(private readonly conference: VantroConference) {
    conference.on(VantroConferenceEvents.TRACK_ADDED, (track: VantroLocalTrack) => {
      if (track.isLocal() && track.isVideoTrack()) this.configureConstraintsForLocalSources();
    });
  }

  /**
   * Heights may have arrived before there was a session to tell, so they are all applied again.
   */
  onMediaSessionStarted(): void {
    this.configureConstraintsForLocalSources();
  }

  onSenderConstraintsReceived(constraints: { sourceName: string; maxHeight: number }): void {
    // The latest height for a source replaces the one before. It is kept even if no track has that
    // name yet, and is found once such a track is added.
    this.wantedHeights.set(constraints.sourceName, constraints.maxHeight);
    this.configureConstraintsForLocalSources();
  }

  configureConstraintsForLocalSources(): void {
    // Event handlers don't wait for the result, so a failure is caught and logged here.
    // setPreferredSendMaxFrameHeight() hands it to its caller instead.
    this.configure().catch(error => logger.warn('Local videos keep their size:', error));
  }

  /** Cameras only: a shared screen has to stay readable. */
  async setPreferredSendMaxFrameHeight(maxFrameHeight: number): Promise<void> {
    this.preferredMaxHeight = maxFrameHeight;
    await this.configure();
  }

  private async configure(): Promise<void> {
    const { rtc } = this.conference;
    const session = this.conference.getActiveMediaSession();
    // The tracks are handled side by side. The first failure rejects the whole, but doesn't stop
    // the work begun for the other tracks.
    await Promise.all(
      rtc.getLocalVideoTracks().map(async track => {
        const sourceName = track.getSourceName()!;
        const wanted = this.wantedHeights.get(sourceName) ?? Infinity;
        const isCamera = track.getVideoType() === VideoType.CAMERA;
        // With 720 wanted and 360 preferred, a camera gets 360 and a shared screen 720. A source
        // nobody has asked about counts as Infinity, so a camera then gets 360 as well.
        const maxHeight = isCamera ? Math.min(wanted, this.preferredMaxHeight) : wanted;
        if (track.limitResolution(maxHeight)) {
          rtc.eventEmitter.emit(RTCEvents.LOCAL_TRACK_MAX_ENABLED_RESOLUTION_CHANGED, track);
        }
        // Without an active session only the track itself is limited.
        await session?.setSenderVideoConstraint(maxHeight, sourceName);
      }),
    );
  }
}
