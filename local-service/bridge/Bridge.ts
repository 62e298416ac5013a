/*
 * Passes media and messages between the clients of one conference. A packet comes from a
 * ClientConnection, is matched to its source by SSRC and leaves through the Downlink of each
 * endpoint that receives the source. Who receives which video is settled in selectVideos, which
 * runs again when sources, wishes, mutes or speakers change. What clients are told of the outcome
 * goes through tell, which leaves out repetitions. An endpoint has to be connected before its
 * sources are set, because connecting clears them.
 */
import type {
  BridgeToClient,
  ClientToBridge,
  ReceiverVideoConstraints,
} from '../../contract/bridgeChannel';
import { ClientConnection } from './ClientConnection';
import { Downlink } from './Downlink';
import { type Link, usableBitrate } from './MediaPath';
import type { Source } from './Source';
import { SpeakerDetector } from './SpeakerDetector';
import { Uplink } from './Uplink';
import {
  isRtcp,
  isRtp,
  loudnessOf,
  readFeedback,
  requestKeyFrame,
  requestRetransmission,
  ssrcOf,
} from './rtp';
import { readConstraints, selectVideos } from './selectVideos';

/**
 * What the bridge keeps for one connected client. Sources name their owner by this id, which is
 * how a client is kept from getting its own media back.
 */
interface Endpoint {
  id: string;
  connection: ClientConnection;
  link: Link;
  uplink: Uplink;
  downlink: Downlink;
  /**
   * Empty until the client sends constraints; each such message replaces the whole of it.
   */
  wishes: ReceiverVideoConstraints;
  /** The videos that it gets, with the height that it wants of each. */
  videos: Map<string, number>;
  /** What it was last told of each subject: only changes are worth a message. */
  told: Map<string, string>;
}

/** For the journal. */
type MessageListener = (endpointId: string, direction: 'in' | 'out', message: unknown) => void;

/** A browser without a picture asks again and again, and several ask at once. */
const KEY_FRAME_INTERVAL_MS = 300;
/**
 * The pace of the uplink reports and of the check whether the bandwidth estimate has changed.
 */
const REPORT_INTERVAL_MS = 500;

/**
 * A conference's media. Every packet goes on to the others as it is; over its channel each client
 * says what it wants and hears what it gets.
 */
export class Bridge {
  private readonly endpoints = new Map<string, Endpoint>();
  private readonly sources = new Map<string, Source>();
  /**
   * The same sources under each of their SSRCs, for finding a packet's source. setSources has to
   * keep both maps in step.
   */
  private readonly sourcesBySsrc = new Map<number, Source>();
  /** Their senders go on, but there is nothing to see. */
  private readonly mutedVideos = new Set<string>();
  /**
   * When each source, by name, was last asked for a key frame.
   */
  private readonly keyFrameRequests = new Map<string, number>();
  private readonly reporting = setInterval(() => this.report(), REPORT_INTERVAL_MS);
  /**
   * The order of speakers also ranks the videos, so a change of speaker calls for a new selection.
   */
  private readonly detector = new SpeakerDetector(() => {
    for (const endpoint of this.endpoints.values()) this.tellSpeaker(endpoint);
    this.selectVideos();
  });

  constructor(private readonly onMessage: MessageListener) {}

  /** Takes the place of the endpoint's earlier connection. */
  connect(id: string, link: Link): ClientConnection {
    // This also drops the sources set under this id, so they have to be set again after
    // connecting.
    this.disconnect(id);
    // The callbacks name the endpoint that is declared only below. That works because they run
    // later; one called during construction would throw.
    const connection = new ClientConnection(id, link, {
      packet: (packet, media) => this.receivePacket(endpoint, packet, media),
      message: text => this.receiveMessage(endpoint, text),
      mediaOpened: () => endpoint.videos.forEach((_, name) => this.askForKeyFrame(name)),
      channelOpened: () => {
        // A new channel has heard nothing yet. Without this, whatever its predecessor was told
        // would be held back as unchanged.
        endpoint.told.clear();
        this.tellSpeaker(endpoint);
        this.selectVideos();
      },
    });
    const endpoint: Endpoint = {
      id,
      connection,
      link,
      uplink: new Uplink(connection, link),
      downlink: new Downlink(connection),
      wishes: {},
      videos: new Map(),
      told: new Map(),
    };
    this.endpoints.set(id, endpoint);
    this.selectVideos();
    return connection;
  }

  connectionOf(id: string): ClientConnection | undefined {
    return this.endpoints.get(id)?.connection;
  }

  disconnect(id: string) {
    this.endpoints.get(id)?.connection.close();
    // Goes before setSources, which then finds no endpoint and does not ask the closed connection
    // to negotiate again.
    this.endpoints.delete(id);
    this.detector.forget(id);
    this.setSources(id, []);
  }

  close() {
    // A running interval would keep the process alive.
    clearInterval(this.reporting);
    for (const id of [...this.endpoints.keys()]) this.disconnect(id);
  }

  /** All that this endpoint sends. */
  setSources(owner: string, sources: Source[]) {
    for (const source of this.sources.values()) {
      // Sources are compared as objects: a new object under an old name first takes the old one
      // out, along with its mute and its numbering, and is then entered below.
      if (source.owner !== owner || sources.includes(source)) continue;
      this.sources.delete(source.name);
      this.mutedVideos.delete(source.name);
      for (const ssrc of source.ssrcs) this.sourcesBySsrc.delete(ssrc);
      for (const { downlink } of this.endpoints.values()) downlink.forget(source);
    }
    for (const source of sources) {
      this.sources.set(source.name, source);
      for (const ssrc of source.ssrcs) this.sourcesBySsrc.set(ssrc, source);
    }
    // An owner need not have an endpoint. Its sources are still offered to the others, and their
    // packets can come in through forward.
    const endpoint = this.endpoints.get(owner);
    endpoint?.uplink.expect(sources);
    endpoint?.connection.expect(sources);
    this.selectVideos();
  }

  /** Sends a source's packet on to everybody who gets it. */
  forward(source: Source, packet: Buffer) {
    if (source.media === 'audio') {
      const loudness = loudnessOf(packet);
      // A loudness of 0 is a value and is heard; only a packet that gives none is passed over.
      if (loudness !== undefined) this.detector.hear(source.owner, loudness);
    }
    for (const endpoint of this.receiversOf(source)) endpoint.downlink.send(source, packet);
  }

  private report() {
    for (const endpoint of this.endpoints.values()) {
      endpoint.uplink.report();
      // Read anew each time, so a changed link shows at the next report. A limit of 1,000,000
      // gives 850,000, while 10,000,000 or no limit gives 4,000,000.
      const bps = usableBitrate(endpoint.link);
      this.tell(endpoint, 'bandwidth', { type: 'bandwidth-estimate', bps });
    }
  }

  private receiversOf({ owner, media, name }: Source): Endpoint[] {
    // Sound goes to everybody but its owner, video only to those whose selection holds it.
    return [...this.endpoints.values()].filter(
      ({ id, videos }) => id !== owner && (media === 'audio' || videos.has(name)),
    );
  }

  private receivePacket(endpoint: Endpoint, packet: Buffer, media: 'audio' | 'video') {
    if (isRtp(packet)) {
      const source = this.sourcesBySsrc.get(ssrcOf(packet));
      // Drops packets with an unknown SSRC as well as those under an SSRC that belongs to another
      // endpoint.
      if (source?.owner !== endpoint.id) return;
      endpoint.uplink.hear(packet);
      this.forward(source, packet);
    } else if (isRtcp(packet)) {
      this.receiveReports(endpoint, packet, media);
    }
  }

  private receiveReports(endpoint: Endpoint, packet: Buffer, media: 'audio' | 'video') {
    for (const report of readFeedback(packet)) {
      const source = this.sourcesBySsrc.get(report.ssrc);
      if (!source) continue;
      switch (report.type) {
        case 'sender-report':
          // One packet comes out once for each medium that it mentions.
          if (source.owner !== endpoint.id || source.media !== media) break;
          endpoint.uplink.hearSender(report);
          // Receivers keep sound and picture in step by it.
          for (const { connection } of this.receiversOf(source)) {
            connection.sendPacket(media, report.packet);
          }
          break;
        case 'key-frame-request':
          this.askForKeyFrame(source.name);
          break;
        case 'retransmission-request': {
          // The client counts in the numbers that its downlink gave out, the sender in its own. If
          // a stream paused after 100 and went on with the sender's 151 as 101, a request for 120
          // has to ask the sender for 170.
          const missing = endpoint.downlink.toOriginal(report.ssrc, report.sequenceNumbers);
          const request = requestRetransmission(report.ssrc, missing);
          this.connectionOf(source.owner)?.sendPacket(source.media, request);
        }
      }
    }
  }

  private askForKeyFrame(name: string) {
    const source = this.sources.get(name);
    const now = Date.now();
    // The interval holds for the source, whoever asks. After a request at 1000 ms, one at 1200 is
    // dropped and not made up for later, and one at 1350 goes out.
    if (!source || now - (this.keyFrameRequests.get(name) ?? 0) < KEY_FRAME_INTERVAL_MS) return;
    this.keyFrameRequests.set(name, now);
    this.connectionOf(source.owner)?.sendPacket('video', requestKeyFrame(source.ssrcs[0]!));
  }

  private receiveMessage(endpoint: Endpoint, text: string) {
    const message = parseMessage(text);
    if (!message) return;
    // Noted before the type is looked at, so messages of a type that is not handled below reach
    // the journal too.
    this.onMessage(endpoint.id, 'in', message);
    const from = endpoint.id;
    const others = [...this.endpoints.values()].filter(({ id }) => id !== from);
    switch (message.type) {
      case 'message':
        for (const other of others) {
          // Without a recipient the message goes to all the others. One addressed to its own
          // sender reaches nobody, as the sender is not among them.
          if (message.to && message.to !== other.id) continue;
          this.send(other, { type: 'message', from, payload: message.payload });
        }
        break;
      case 'endpoint-stats':
        for (const other of others) {
          this.send(other, { type: 'endpoint-stats', from, stats: message.stats });
        }
        break;
      case 'source-video-type': {
        // Only the owner can mute or show a source; a name that is not known is ignored in the
        // same way.
        if (this.sources.get(message.source)?.owner !== from) return;
        if (message.videoType === 'none') this.mutedVideos.add(message.source);
        else this.mutedVideos.delete(message.source);
        this.selectVideos();
        break;
      }
      case 'receiver-constraints':
        endpoint.wishes = readConstraints(message);
        this.selectVideos();
        break;
    }
  }

  /** Decides anew who gets which video, and tells those for whom something changed. */
  private selectVideos() {
    const { speakers } = this.detector;
    // The lower the rank, the earlier the video is offered. With the speakers 'one' and 'two',
    // their videos rank 0 and 1, and those of everybody else share rank 2 and keep their order
    // among themselves.
    const rank = ({ owner }: Source) =>
      speakers.includes(owner) ? speakers.indexOf(owner) : speakers.length;
    const videos = [...this.sources.values()]
      .filter(({ media, name }) => media === 'video' && !this.mutedVideos.has(name))
      .sort((a, b) => rank(a) - rank(b));

    for (const endpoint of this.endpoints.values()) {
      const before = endpoint.videos;
      const ofOthers = videos.filter(({ owner }) => owner !== endpoint.id);
      // This is the imported function, not the method around it. It gets the names in order of
      // rank, together with the endpoint's wishes.
      endpoint.videos = selectVideos(
        ofOthers.map(({ name }) => name),
        endpoint.wishes,
      );
      for (const source of ofOthers) {
        const isForwarded = endpoint.videos.has(source.name);
        // Only coming in or dropping out matters here; another height for a video that is already
        // forwarded does not.
        if (before.has(source.name) === isForwarded) continue;
        // A decoder cannot begin in the middle of a stream, so a video that comes in needs a fresh
        // key frame.
        if (isForwarded) this.askForKeyFrame(source.name);
        else endpoint.downlink.pause(source);
      }
      // Sorted, so that a mere change of rank does not look like news to tell.
      const sources = [...endpoint.videos.keys()].sort();
      this.tell(endpoint, 'forwarded', { type: 'forwarded-sources', sources });
    }

    // A loop of its own, because the height for a sender depends on the finished selections of all
    // endpoints.
    for (const source of videos) {
      const heights = this.receiversOf(source).map(({ videos: wanted }) =>
        wanted.get(source.name)!,
      );
      const owner = this.endpoints.get(source.owner);
      if (!owner) continue;
      this.tell(owner, source.name, {
        type: 'sender-constraints',
        source: source.name,
        maxHeight: Math.max(0, ...heights),
      });
    }
  }

  private tellSpeaker(endpoint: Endpoint) {
    const [speaker, ...previousSpeakers] = this.detector.speakers;
    // Until somebody has spoken there is nothing to tell.
    if (!speaker) return;
    this.tell(endpoint, 'speaker', { type: 'dominant-speaker', speaker, previousSpeakers });
  }

  private tell(endpoint: Endpoint, subject: string, message: BridgeToClient) {
    const text = JSON.stringify(message);
    // Without a channel nothing is noted as told, so the same message can still go out once there
    // is one.
    if (endpoint.told.get(subject) === text || !endpoint.connection.hasChannel) return;
    endpoint.told.set(subject, text);
    this.send(endpoint, message);
  }

  private send({ id, connection }: Endpoint, message: BridgeToClient) {
    // Checked before the journal is written, so that it does not list a message for which there
    // was no channel.
    if (!connection.hasChannel) return;
    this.onMessage(id, 'out', message);
    connection.sendMessage(JSON.stringify(message));
  }
}

function parseMessage(text: string): (ClientToBridge & Record<string, unknown>) | undefined {
  try {
    const message = JSON.parse(text);
    // null also has the type 'object', hence the second check. Numbers, strings and the like are
    // ignored just as broken JSON is.
    return typeof message === 'object' && message ? message : undefined;
  } catch {
    return undefined;
  }
}
