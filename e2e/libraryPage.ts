/**
 * The library in the module's place on the host page: it comes to a conference, and shows and plays
 * what the others send.
 */
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../contract/signalling';
import type {} from '../src/shared/platform/hostPage';
import {
  VantroConferenceEvents,
  VantroConnectionEvents,
  createConnection,
  createLocalTracks,
  initLib,
} from '../vantro-client';
import type { VantroConference, VantroLocalTrack, VantroRemoteTrack } from '../vantro-client';

declare global {
  interface Window {
    conference: VantroConference;
    shareScreen(): Promise<void>;
  }
}

/**
 * Goes from connection to conference to join, and rejects if the connection fails. The same
 * conference id goes into the query and into the conference itself.
 */
async function meet(conferenceId: string, sessionToken: string): Promise<void> {
  initLib({});
  const query = new URLSearchParams({ room: conferenceId, sessionToken });
  const connection = createConnection(undefined, undefined, {
    serviceUrl: `wss://${location.host}${SIGNALLING_PATH}?${query}`,
    hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
  });
  // Both listeners are in place before connect, so neither outcome can slip by while nobody
  // listens.
  await new Promise<void>((resolve, reject) => {
    connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, resolve);
    connection.addEventListener(VantroConnectionEvents.CONNECTION_FAILED, reject);
    connection.connect();
  });
  const conference = connection.initVantroConference(conferenceId, { p2p: { enabled: false } });
  // Registered before join, so that the tracks of people who are already there get their elements
  // too.
  conference.on(VantroConferenceEvents.TRACK_ADDED, play);
  conference.on(VantroConferenceEvents.TRACK_REMOVED, (track: VantroRemoteTrack) =>
    document.getElementById(track.getId())?.remove(),
  );
  for (const track of await createLocalTracks({ devices: ['audio', 'video'] })) {
    await conference.addTrack(track);
  }
  await conference.join();
  // Set after join has resolved, so whoever waits for this global finds the conference joined.
  window.conference = conference;
  window.shareScreen = async () => {
    const [screen] = await createLocalTracks({ devices: ['desktop'] });
    await conference.addTrack(screen!);
  };
}

function play(track: VantroLocalTrack | VantroRemoteTrack): void {
  // One's own tracks get no element, or the own voice would come back out of the speaker.
  if (track.isLocal()) return;
  const element = document.createElement(track.isVideoTrack() ? 'video' : 'audio');
  // The handler for removed tracks finds the element by this id.
  element.id = track.getId();
  element.className = track.getVideoType() ?? 'voice';
  element.autoplay = true;
  element.srcObject = track.getStream();
  document.getElementById('root')!.append(element);
}

window.host.start({
  render(props) {
    const { url } = props as { url: { room: string; sessionToken: string } };
    document.getElementById('root')!.append(document.createElement('hr'));
    // The conference is named after the room: "demo" becomes "demo-main". Render does not wait for
    // the meeting, so a failure shows up as an unhandled rejection on the page.
    void meet(`${url.room}-main`, url.sessionToken);
  },
  unmount() {},
});
