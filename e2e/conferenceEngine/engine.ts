/*
 * Runs in the page and exposes the engine to the tests as `window.person`. When the host calls
 * `render`, a `Person` first wraps the browser's media functions, then takes the engine from the
 * app's container and records chosen events in `told`. `window.person` is set only after `init`
 * has finished. The tests then call the engine directly or through the helpers here, and
 * `openThings` counts what is still open.
 */
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../../contract/signalling';
import { createContainer } from '../../src/createContainer';
import type { LaunchParams } from '../../src/features/app-lifecycle';
import { NetworkManager } from '../../src/shared/api';
import { findStream } from '../../src/shared/platform/mediaEngine.web';
import { MeldoRtk } from '../../src/shared/rtk';
import type { MeldoRtkJoinArgs } from '../../src/shared/rtk';
import { VantroConnectionEvents, createConnection } from '../../vantro-client';

/** The conference engine and nothing else; the test uses it in the place of screens. */
class Person {
  readonly engine: MeldoRtk;
  /** What the engine told, in order. */
  readonly told: { event: string; payload: unknown }[] = [];
  /** Microphones, cameras and screens that were ever opened. */
  readonly devices: MediaStreamTrack[] = [];
  readonly peerConnections: RTCPeerConnection[] = [];
  private abortJoin = new AbortController();

  constructor(private readonly launchParams: LaunchParams) {
    // This has to come before the engine exists, or code that picks up the browser's functions
    // early would escape the count.
    this.watchDevices();
    const { get } = createContainer(launchParams.url);
    get(NetworkManager).start();
    this.engine = get(MeldoRtk);
    const keep = (event: string) => (payload: unknown) => this.told.push({ event, payload });
    const { engine } = this;
    for (const event of [
      'conference.joined',
      'conference.left',
      'conference.failed',
      'conference.kicked',
      'conference.localAudioMutedByRemote',
      'conference.roomPinChanged',
      'conference.screenShareDrawMessageReceived',
    ] as const) {
      engine.addConferenceEventListener(event, keep(event));
    }
    engine.addStageEventListener('stage.roomPinChanged', keep('stage.roomPinChanged'));
    engine.addStageEventListener(
      'stage.localVideoMutedByRemote',
      keep('stage.localVideoMutedByRemote'),
    );
  }

  argsFor(conferenceId: string, pinCode?: string): MeldoRtkJoinArgs {
    const { userInfo = {} } = this.launchParams;
    // 'Ben Okafor' gives 'Ben' and 'Okafor'; a third word is dropped, and without a display name
    // both stay undefined.
    const [firstName, lastName] = userInfo.displayName?.split(' ') ?? [];
    const participant = { ...userInfo, firstName, lastName, post: 'Engineer' };
    return { conferenceId, roomName: 'halls', pinCode, participant };
  }

  /** Fulfils with our id, or with the type of what went wrong. */
  join(conferenceId: string, pinCode?: string): Promise<string> {
    // An aborted signal stays aborted, so each attempt needs a fresh controller.
    this.abortJoin = new AbortController();
    const callbacks = { onConnectionEstablished() {}, onJoinInProgress() {} };
    // Failures become plain strings, so a caller compares the result with an id or a type, and an
    // abandoned join leaves no unhandled rejection.
    return this.engine
      .joinConference(this.argsFor(conferenceId, pinCode), callbacks, this.abortJoin.signal)
      .catch(error => error.type ?? error.name);
  }

  abort(): void {
    this.abortJoin.abort();
  }

  /** Draws what the others send, by the address that the engine gives. */
  showVideos(): void {
    for (const { mediaType, streamURL } of this.engine.getRemoteTracks()) {
      if (mediaType !== 'video') continue;
      const video = document.createElement('video');
      // Browsers let a video start without a click when it is muted.
      video.muted = true;
      video.autoplay = true;
      video.srcObject = findStream(streamURL)!;
      document.body.append(video);
    }
  }

  /** As a client of another kind would: this module gives no such orders. */
  async say(conferenceId: string, message: object): Promise<void> {
    const { sessionToken } = this.launchParams.url;
    // A second connection with the same person's token, beside the engine's own; it ends again
    // after the message.
    const connection = createConnection(undefined, sessionToken, {
      serviceUrl: `wss://${location.host}${SIGNALLING_PATH}?room=${conferenceId}`,
      hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
    });
    await new Promise(resolve => {
      connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, resolve as never);
      connection.connect();
    });
    const conference = connection.initVantroConference(conferenceId, { p2p: { enabled: false } });
    await conference.join();
    conference.sendMessage(message);
    await conference.dispose();
  }

  /**
   * The lists keep all that was ever opened, so the state is checked here: with microphone and
   * camera running and a screen stopped, three tracks are listed and two counted.
   */
  openThings() {
    return {
      devices: this.devices.filter(({ readyState }) => readyState === 'live').length,
      peerConnections: this.peerConnections.filter(
        ({ connectionState }) => connectionState !== 'closed',
      ).length,
    };
  }

  private watchDevices(): void {
    const { devices, peerConnections } = this;
    const { mediaDevices } = navigator;
    for (const capture of ['getUserMedia', 'getDisplayMedia'] as const) {
      // The original is taken before it is replaced, and bound because it fails without
      // `mediaDevices` as `this`.
      const open = mediaDevices[capture].bind(mediaDevices);
      mediaDevices[capture] = async constraints => {
        const stream = await open(constraints);
        devices.push(...stream.getTracks());
        return stream;
      };
    }
    // `extends` is evaluated before the assignment, so the new class builds on the browser's own
    // and not on itself.
    window.RTCPeerConnection = class extends RTCPeerConnection {
      constructor(configuration?: RTCConfiguration) {
        super(configuration);
        peerConnections.push(this);
      }
    };
  }
}

declare global {
  interface Window {
    person: Person;
  }
}

window.host.start({
  async render(launchParams: LaunchParams) {
    if (window.person) return;
    const person = new Person(launchParams);
    await person.engine.init();
    window.person = person;
    // `openModule` waits for an element under the root, so this comes last, when `window.person`
    // is ready.
    document.getElementById('root')!.append(document.createElement('p'));
  },
  unmount() {},
});
