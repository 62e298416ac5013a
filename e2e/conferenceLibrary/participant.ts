/*
 * Puts a person on the page who uses the library directly, as `window.participant`. Tracks opened
 * before `join` enter the conference with the person, while `share` adds the screen later;
 * `share`, `leave` and `receives` need the conference that `join` sets. Remote tracks come in
 * through events and get a media element each in `players`, and that map is what `receives` goes
 * through to report sources with their decoding statistics.
 */
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../../contract/signalling';
import {
  ConnectionQualityEvents,
  VantroConferenceEvents,
  VantroConnectionEvents,
  createConnection,
  createLocalTracks,
  initLib,
  setNetworkInfo,
} from '../../vantro-client';
import type { VantroConference, VantroLocalTrack, VantroRemoteTrack } from '../../vantro-client';

/** What arrives of one source of somebody else's. */
export interface Received {
  owner: string;
  /** "audio", "camera" or "desktop". */
  kind: string;
  muted: boolean;
  /**
   * Counts up from the start of the stream, and is 0 for audio or before statistics exist.
   */
  framesDecoded: number;
  audioEnergy: number;
}

/** A person in a conference through nothing but the library; the test presses the buttons. */
class Participant {
  private conference!: VantroConference;
  private readonly tracks = new Map<string, VantroLocalTrack>();
  /**
   * Holds remote tracks from being added until being removed, so a source is missing from
   * `receives` exactly when it isn't here.
   */
  private readonly players = new Map<VantroRemoteTrack, HTMLMediaElement>();
  readonly failures: unknown[] = [];
  /** How good each person's connection is, by endpoint id. */
  readonly scores: Record<string, number> = {};

  /** The time at which a picture of somebody else's was drawn for the first time. */
  readonly firstPicture: Promise<number>;
  private onPicture!: (time: number) => void;

  constructor() {
    // Takes effect only when no script has called `initLib` before, as `measuredParticipant.ts`
    // does.
    initLib({ disableAudioLevels: true, pcStatsInterval: 20_000 });
    this.firstPicture = new Promise(resolve => (this.onPicture = resolve));
    for (const change of ['online', 'offline']) {
      addEventListener(change, () => setNetworkInfo(navigator.onLine));
    }
  }

  /** "audio", "video" or "desktop". */
  async open(device: string): Promise<void> {
    const [track] = await createLocalTracks({ devices: [device] });
    this.tracks.set(device, track!);
  }

  /** Fulfils with the person's endpoint id. */
  async join(conferenceId: string, sessionToken: string): Promise<string> {
    const query = new URLSearchParams({ room: conferenceId, sessionToken });
    const connection = createConnection(undefined, sessionToken, {
      serviceUrl: `wss://${location.host}${SIGNALLING_PATH}?${query}`,
      hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
    });
    await new Promise<void>((resolve, reject) => {
      connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, resolve);
      connection.addEventListener(VantroConnectionEvents.CONNECTION_FAILED, reject);
      connection.connect();
    });
    this.conference = connection.initVantroConference(conferenceId, {
      p2p: { enabled: false },
      desktopSharingFrameRate: { max: 5 },
      videoQuality: { preferredCodec: 'vp8', ssPreferredCodec: 'h264' },
    });
    const { conference } = this;
    // The listeners come before `conference.join`, so that tracks of people already there are
    // caught. Own tracks are skipped, or the person would hear themselves.
    conference.on(VantroConferenceEvents.TRACK_ADDED, track => track.isLocal() || this.play(track));
    conference.on(VantroConferenceEvents.TRACK_REMOVED, track => this.stopPlaying(track));
    conference.on(VantroConferenceEvents.CONFERENCE_FAILED, (...why) => this.failures.push(why));
    // Small pictures: many people share one machine here.
    conference.setReceiverConstraints({ lastN: -1, defaultConstraints: { maxHeight: 180 } });
    conference.on(ConnectionQualityEvents.LOCAL_STATS_UPDATED, stats => {
      this.scores[conference.myUserId()!] = stats.connectionQuality;
    });
    conference.on(ConnectionQualityEvents.REMOTE_STATS_UPDATED, (id, stats) => {
      this.scores[id] = stats.connectionQuality;
    });
    // One after another and before joining, so that the others get microphone and camera from the
    // outset.
    for (const track of this.tracks.values()) await conference.addTrack(track);
    await conference.join();
    return conference.myUserId()!;
  }

  async leave(): Promise<void> {
    await this.conference.dispose();
    for (const track of this.tracks.values()) await track.dispose();
  }

  async mute(device: string): Promise<void> {
    await this.tracks.get(device)!.mute();
  }

  async unmute(device: string): Promise<void> {
    await this.tracks.get(device)!.unmute();
  }

  async share(): Promise<void> {
    await this.open('desktop');
    await this.conference.addTrack(this.tracks.get('desktop')!);
  }

  async stopSharing(): Promise<void> {
    await this.tracks.get('desktop')!.dispose();
  }

  async receives(): Promise<Received[]> {
    const peerconnection = this.conference.getActivePeerConnection();
    return Promise.all(
      [...this.players.keys()].map(async track => {
        // Without a connection or a receiver the chain ends in an empty list, and the source is
        // still reported, with zeros for frames and energy.
        const receiver = peerconnection?.findReceiverForTrack(track.getTrack());
        const stats = [...((await receiver?.getStats())?.values() ?? [])];
        const inbound = stats.find(({ type }) => type === 'inbound-rtp');
        // An audio track has no video type, so its kind falls back to 'audio'; a video gives
        // 'camera' or 'desktop'.
        return {
          owner: track.getParticipantId()!,
          kind: track.getVideoType() ?? track.getType(),
          muted: track.isMuted(),
          framesDecoded: inbound?.framesDecoded ?? 0,
          audioEnergy: inbound?.totalAudioEnergy ?? 0,
        };
      }),
    );
  }

  private play(track: VantroRemoteTrack): void {
    const element = document.createElement(track.isVideoTrack() ? 'video' : 'audio');
    this.players.set(track, element);
    element.srcObject = track.getStream();
    element.autoplay = true;
    document.body.append(element);
    // Only pictures go on from here: sound stays audible, while a video is muted so that it may
    // start by itself.
    if (!(element instanceof HTMLVideoElement)) return;
    element.muted = true;
    // Each video passes the time of its first frame, but a promise settles once, so the earliest
    // wins.
    element.requestVideoFrameCallback(this.onPicture);
  }

  private stopPlaying(track: VantroRemoteTrack): void {
    // An own track was never put in `players`; for it both lines do nothing.
    this.players.get(track)?.remove();
    this.players.delete(track);
  }
}

declare global {
  interface Window {
    participant: Participant;
  }
}

window.participant = new Participant();
