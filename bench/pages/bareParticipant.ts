/*
 * Joins a conference with as little code as possible, to give the library something to be measured
 * against. The page first opens its devices, then joins: it logs in over XMPP, asks the focus for
 * the conference, enters the room, and answers the offer that comes back. The order is fixed,
 * since each step waits for the reply to the one before. The first video frame that is drawn
 * fulfils a promise made at the start, so one page serves for one measurement.
 */
import {
  CONFERENCING_NS,
  MUC_DOMAIN,
  SIGNALLING_PATH,
  XMPP_DOMAIN,
} from '../../contract/signalling';
import { MediaSections } from '../../vantro-client/modules/RTC/MediaSections';
import { readContents } from '../../vantro-client/modules/jingle/contents';
import { childElements } from '../../vantro-client/modules/jingle/elements';
import { readSources } from '../../vantro-client/modules/jingle/sources';

const SELF = 'abababab';

/** The same steps as the library's, with nothing around the browser's own peer connection. */
class BareParticipant {
  readonly firstPicture: Promise<number>;
  private onPicture!: (time: number) => void;
  private stream = new MediaStream();
  private socket!: WebSocket;

  /**
   * The promise is made before any track can arrive, and its resolver is kept for the video
   * element to call. Later pictures change nothing, as a promise is fulfilled only once.
   */
  constructor() {
    this.firstPicture = new Promise(resolve => (this.onPicture = resolve));
  }

  async open(device: string): Promise<void> {
    const size = { width: { ideal: 1280 }, height: { ideal: 720 } };
    const stream = await navigator.mediaDevices.getUserMedia({
      audio: device === 'audio',
      video: device === 'video' && size,
    });
    // Tracks of several calls gather in one stream, and joining sends what is there by then.
    for (const track of stream.getTracks()) this.stream.addTrack(track);
  }

  async join(conferenceId: string, sessionToken: string): Promise<void> {
    const query = new URLSearchParams({ room: conferenceId, sessionToken });
    const room = `${conferenceId}@${MUC_DOMAIN}`;
    const socket = new WebSocket(`wss://${location.host}${SIGNALLING_PATH}?${query}`, 'xmpp');
    this.socket = socket;
    const peerconnection = new RTCPeerConnection({ bundlePolicy: 'max-bundle' });
    await new Promise(resolve => (socket.onopen = resolve));
    const open = `<open xmlns="urn:ietf:params:xml:ns:xmpp-framing" to="${XMPP_DOMAIN}"/>`;
    await this.ask(open, 'features');
    await this.ask(
      '<auth xmlns="urn:ietf:params:xml:ns:xmpp-sasl" mechanism="ANONYMOUS"/>',
      'success',
    );
    // XMPP begins its stream anew after a successful login, so the same opening is sent a second
    // time.
    await this.ask(open, 'features');
    await this.ask(
      '<iq type="set" id="1"><bind xmlns="urn:ietf:params:xml:ns:xmpp-bind"/></iq>',
      'bind',
    );
    await this.ask(
      `<iq type="set" id="2" to="focus.${XMPP_DOMAIN}">
        <conference xmlns="${CONFERENCING_NS}" room="${room}"/></iq>`,
      'conference',
    );
    // The offer is not the reply to the presence itself: other frames may come first, and they are
    // passed over until one holds a jingle element.
    const offer = await this.ask(
      `<presence to="${room}/${SELF}"><x xmlns="http://jabber.org/protocol/muc"/></presence>`,
      'jingle',
    );

    const jingle = offer.getElementsByTagName('jingle')[0]!;
    const contents = readContents(jingle);
    const sources = childElements(jingle, 'content')
      .flatMap(content => childElements(content, 'description'))
      .flatMap(readSources);
    const sections = new MediaSections(
      contents,
      { camera: [], desktop: [] },
      { audio: {}, video: {} },
    );
    sections.receive(sources);
    peerconnection.createDataChannel('bridge');
    // Must be set before the remote description, which is what brings the tracks.
    peerconnection.ontrack = ({ track }) => this.play(track);
    // Both the camera and the microphone are sent, as the library does it.
    const sdp = sections.toSdp().replace(/(a=mid:(audio|video)\r\n)a=inactive/g, '$1a=recvonly');
    for (const track of this.stream.getTracks()) peerconnection.addTrack(track, this.stream);
    await peerconnection.setRemoteDescription({ type: 'offer', sdp });
    // Without an argument the browser makes the fitting description itself: an answer, because an
    // offer has just been set.
    await peerconnection.setLocalDescription();
    socket.send(this.writeAnswer(offer.getAttribute('from')!, jingle, peerconnection));
  }

  private writeAnswer(to: string, jingle: Element, { localDescription }: RTCPeerConnection) {
    const { sdp } = localDescription!;
    // Takes the first match in the whole description. That will do for both contents, because
    // bundled sections share one transport and so have the same credentials and fingerprint.
    const read = (pattern: RegExp) => pattern.exec(sdp)![1]!;
    const contents = ['audio', 'video'].map(media => {
      const section = sdp.split('m=').find(text => text.includes(`a=mid:${media}\r\n`))!;
      // A source has several a=ssrc lines, such as one for cname and one for msid; the set keeps
      // each number once.
      const ssrcs = new Set([...section.matchAll(/a=ssrc:(\d+)/g)].map(([, ssrc]) => ssrc));
      // Gives abababab-a0 for the microphone and abababab-v0 for the camera. Where a section has
      // several numbers, all get the same name.
      const name = `${SELF}-${media[0]}0`;
      const sources = [...ssrcs].map(
        ssrc => `<source xmlns="urn:xmpp:jingle:apps:rtp:ssma:0" ssrc="${ssrc}">
          <source-info xmlns="${CONFERENCING_NS}" name="${name}"/></source>`,
      );
      return `<content name="${media}">
        <description xmlns="urn:xmpp:jingle:apps:rtp:1" media="${media}">${sources.join('')}</description>
        <transport xmlns="urn:xmpp:jingle:transports:ice-udp:1"
          ufrag="${read(/a=ice-ufrag:(\S+)/)}" pwd="${read(/a=ice-pwd:(\S+)/)}">
          <fingerprint xmlns="urn:xmpp:jingle:apps:dtls:0" hash="sha-256" setup="active"
            >${read(/a=fingerprint:sha-256 (\S+)/)}</fingerprint></transport></content>`;
    });
    return `<iq type="set" id="3" to="${to}"><jingle xmlns="urn:xmpp:jingle:1"
      action="session-accept" sid="${jingle.getAttribute('sid')}">${contents.join('')}</jingle></iq>`;
  }

  private play(track: MediaStreamTrack): void {
    const element = document.createElement(track.kind as 'audio' | 'video');
    element.srcObject = new MediaStream([track]);
    element.autoplay = true;
    document.body.append(element);
    if (!(element instanceof HTMLVideoElement)) return;
    element.muted = true;
    // The callback's first argument is a time on the clock of performance.now(), so a caller can
    // subtract its own start from it.
    element.requestVideoFrameCallback(this.onPicture);
  }

  /** Fulfils with the first frame that holds such an element. */
  private ask(frame: string, elementName: string): Promise<Element> {
    // Listens before sending, so that a quick reply isn't missed. The search ignores namespaces,
    // so `features` also finds `stream:features`.
    const answer = new Promise<Element>(resolve => {
      const listen = ({ data }: MessageEvent<string>) => {
        const received = new DOMParser().parseFromString(data, 'text/xml');
        if (!received.getElementsByTagNameNS('*', elementName).length) return;
        this.socket.removeEventListener('message', listen);
        resolve(received.documentElement);
      };
      this.socket.addEventListener('message', listen);
    });
    this.socket.send(frame);
    return answer;
  }
}

declare global {
  interface Window {
    bare: BareParticipant;
  }
}

window.bare = new BareParticipant();
