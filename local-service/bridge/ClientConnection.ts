import { Audio, type DataChannel, PeerConnection, type Track, Video } from 'node-datachannel';
import { BRIDGE_CHANNEL_LABEL } from '../../contract/bridgeChannel';
import { type Link, MediaPath } from './MediaPath';
import type { Source } from './Source';

/** What one side of a WebRTC transport tells the other. */
export interface Transport {
  ufrag: string;
  pwd: string;
  fingerprint: { hash: string; value: string };
}

interface ConnectionEvents {
  packet(packet: Buffer, media: 'audio' | 'video'): void;
  message(text: string): void;
  /** From now on the client can be sent something. */
  mediaOpened(): void;
  channelOpened(): void;
}

/**
 * What a browser reports under when it sends nothing itself: without a section for it the reports
 * would be dropped.
 */
const SILENT_RECEIVER_SSRC = 1;

/** The bridge's peer connection with one client: a section for each medium, and the channel. */
export class ClientConnection {
  private readonly peer: PeerConnection;
  private readonly tracks: Record<'audio' | 'video', Track>;
  private path?: MediaPath;
  private channel?: DataChannel;
  private answer?: Transport;
  private sources: Source[] = [];
  private isClosed = false;

  constructor(
    name: string,
    private readonly link: Link,
    events: ConnectionEvents,
  ) {
    this.peer = new PeerConnection(name, {
      iceServers: [],
      bindAddress: '127.0.0.1',
      disableAutoNegotiation: true,
    });
    // The packets pass unread, so what codecs stand here makes no difference.
    const audio = new Audio('audio', 'SendRecv');
    audio.addOpusCodec(111);
    const video = new Video('video', 'SendRecv');
    video.addVP8Codec(96);
    this.tracks = { audio: this.peer.addTrack(audio), video: this.peer.addTrack(video) };
    // Only a channel of our own brings the section into the offer; nobody hears of this one.
    const unused = this.peer.createDataChannel('', { negotiated: true, id: 1000 });

    // Only who listens for the end is freed at the end, and lets the process end.
    this.peer.onStateChange(() => undefined);
    for (const part of [this.tracks.audio, this.tracks.video, unused]) {
      part.onClosed(() => undefined);
    }

    for (const media of ['audio', 'video'] as const) {
      this.tracks[media].onMessage(packet => events.packet(packet, media));
    }
    this.tracks.video.onOpen(() => events.mediaOpened());
    this.peer.onDataChannel(channel => {
      channel.onClosed(() => undefined);
      const isWelcome = Date.now() >= link.noChannelUntil;
      if (channel.getLabel() !== BRIDGE_CHANNEL_LABEL || !isWelcome) return channel.close();
      this.channel = channel;
      channel.onMessage(message => events.message(String(message)));
      channel.onOpen(() => events.channelOpened());
    });
  }

  /** Our side of the transport, and the port to reach it; nothing where it was closed meanwhile. */
  async open(): Promise<{ transport: Transport; port: number } | undefined> {
    const sdp = await new Promise<string>(resolve => {
      this.peer.onGatheringStateChange(state => {
        if (state === 'complete' && !this.isClosed)
          resolve(this.peer.localDescription()?.sdp ?? '');
      });
      this.peer.setLocalDescription('offer');
    });
    const read = (pattern: RegExp) => pattern.exec(sdp)?.[1] ?? '';
    this.path = await MediaPath.open(Number(read(/^m=audio (\d+)/m)), this.link);
    if (this.isClosed) {
      this.path.close();
      return undefined;
    }
    return {
      port: this.path.port,
      transport: {
        ufrag: read(/^a=ice-ufrag:(\S+)/m),
        pwd: read(/^a=ice-pwd:(\S+)/m),
        fingerprint: { hash: 'sha-256', value: read(/^a=fingerprint:sha-256 (\S+)/m) },
      },
    };
  }

  accept(answer: Transport) {
    this.answer = answer;
    this.peer.setRemoteDescription(describe(answer, this.sources), 'answer');
  }

  /** What the client sends: packets of other streams never come out of the connection. */
  expect(sources: Source[]) {
    this.sources = sources;
    if (!this.answer) return;
    this.peer.setLocalDescription('offer');
    // A connection that has failed offers nothing.
    if (this.peer.signalingState() !== 'have-local-offer') return;
    this.peer.setRemoteDescription(describe(this.answer, sources), 'answer');
  }

  get hasChannel() {
    return this.channel?.isOpen() === true;
  }

  sendPacket(media: 'audio' | 'video', packet: Buffer) {
    const track = this.tracks[media];
    if (track.isOpen()) attempt(() => track.sendMessageBinary(packet));
  }

  sendMessage(text: string) {
    if (this.hasChannel) attempt(() => this.channel?.sendMessage(text));
  }

  closeChannel() {
    this.channel?.close();
  }

  /** Nothing passes any more; each side has to find that out. */
  cut() {
    this.path?.cut();
  }

  close() {
    this.isClosed = true;
    this.channel?.close();
    for (const track of Object.values(this.tracks)) track.close();
    this.peer.close();
    this.path?.close();
  }
}

/** Connections close on a thread of their own, at any moment, and what is closed throws. */
function attempt(send: () => void) {
  try {
    send();
  } catch {
    // The client is gone.
  }
}

/** The client's candidates stay out: the bridge would send to them past the path. */
function describe({ ufrag, pwd, fingerprint }: Transport, sources: Source[]): string {
  const transport = [
    'c=IN IP4 0.0.0.0',
    `a=ice-ufrag:${ufrag}`,
    `a=ice-pwd:${pwd}`,
    `a=fingerprint:${fingerprint.hash} ${fingerprint.value}`,
    'a=setup:active',
  ];
  const streams = (kind: 'audio' | 'video') =>
    sources
      .filter(({ media }) => media === kind)
      .flatMap(({ ssrcs }) => ssrcs.map(ssrc => `a=ssrc:${ssrc} cname:${kind}`));
  return [
    'v=0',
    'o=- 1 1 IN IP4 127.0.0.1',
    's=-',
    't=0 0',
    'a=group:BUNDLE audio video 0',
    'm=audio 9 UDP/TLS/RTP/SAVPF 111',
    ...transport,
    'a=mid:audio',
    'a=sendrecv',
    'a=rtcp-mux',
    'a=rtpmap:111 opus/48000/2',
    ...streams('audio'),
    'm=video 9 UDP/TLS/RTP/SAVPF 96',
    ...transport,
    'a=mid:video',
    'a=sendrecv',
    'a=rtcp-mux',
    'a=rtpmap:96 VP8/90000',
    ...streams('video'),
    `a=ssrc:${SILENT_RECEIVER_SSRC} cname:receiver`,
    'm=application 9 UDP/DTLS/SCTP webrtc-datachannel',
    ...transport,
    'a=mid:0',
    'a=sctp-port:5000',
    '',
  ].join('\r\n');
}
