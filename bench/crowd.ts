/*
 * Measures what it costs the client to take in the presence of each person who enters a crowded
 * conference. A real client joins at the local service, the crowd is let in once, and the
 * presences that arrive are recorded as text. The recording is then played back into the same
 * socket handler round after round, so that the network has no part in the times. Parsing alone is
 * timed beside it as a measure of the machine.
 */
import '../vantro-client/testing/trustLocalService';
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../contract/signalling';
import { call, readSessionTokens } from '../local-service/conference/testClient';
import { startService } from '../local-service/startService';
import { VantroConnection } from '../vantro-client/VantroConnection';
import { VantroConferenceEvents, VantroConnectionEvents } from '../vantro-client/events';
import { removeGlobalTransport } from '../vantro-client/modules/util/logger';
import { median } from './median';

const PEOPLE = 500;
const LIMIT_MS = 1000;
const ROUNDS = 20;

// Otherwise writing log lines to the console would count in the times below.
removeGlobalTransport(console);

/**
 * Five hundred people come into Anna's conference within a second. What her client received then
 * comes to it again and again. Gives the median time that it takes for each presence, in the order
 * in which they came, and the time for only parsing it.
 */
export async function letCrowdIn() {
  const service = await startService();
  const { conference, socket } = await join(service.url);

  const crowd: string[] = [];
  const keep = ({ data }: MessageEvent) => {
    if (String(data).startsWith('<presence')) crowd.push(String(data));
  };
  // Listens before the crowd is sent for, so that no entry is missed. The count must exceed 500,
  // which 500 others and Anna herself make 501.
  const everybodyIsIn = new Promise<void>(resolve => {
    conference.on(VantroConferenceEvents.USER_JOINED, () => {
      if (conference.getParticipantCount() > PEOPLE) resolve();
    });
  });
  socket.addEventListener('message', keep);
  const properties = { 'user-info': { firstName: 'Ana', lastName: 'Sol', post: 'Engineer' } };
  const start = performance.now();
  await call(`${service.url}/control/people`, 'POST', { room: 'demo', count: PEOPLE, properties });
  await everybodyIsIn;
  const took = performance.now() - start;
  // Being late only gives a warning; the presences are measured all the same.
  if (took > LIMIT_MS) console.warn(`The crowd took ${took.toFixed()} ms to get in`);
  socket.removeEventListener('message', keep);

  // Calls the client's own handler directly, so it has run when this returns and can be timed.
  const receive = (data: string) => socket.onmessage!({ data } as MessageEvent);
  const library: number[][] = crowd.map(() => []);
  const parsing: number[][] = crowd.map(() => []);
  const parser = new DOMParser();
  for (let round = 0; round < ROUNDS; round++) {
    // Everybody leaves first, outside the timing; otherwise the presences below would come from
    // people already in the room. `<presence from=…` becomes `<presence type="unavailable"
    // from=…`.
    for (const presence of crowd) receive(presence.replace(' ', ' type="unavailable" '));
    crowd.forEach((presence, index) => {
      const before = performance.now();
      parser.parseFromString(presence, 'text/xml');
      const parsed = performance.now();
      receive(presence);
      library[index]!.push(performance.now() - parsed);
      parsing[index]!.push(parsed - before);
    });
  }
  await conference.dispose();
  await service.close();
  return { library: library.map(median), parsing: parsing.map(median) };
}

async function join(serviceUrl: string) {
  const { anna } = await readSessionTokens(serviceUrl);
  const connection = new VantroConnection(undefined, anna, {
    serviceUrl: `${serviceUrl.replace('http', 'ws')}${SIGNALLING_PATH}?room=demo-main`,
    hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
  });
  await new Promise<void>(resolve => {
    connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, resolve);
    connection.connect();
  });
  const conference = connection.initVantroConference('demo-main', { p2p: { enabled: false } });
  await conference.join();
  const { socket } = connection.xmpp.connection._proto as unknown as { socket: WebSocket };
  return { conference, socket };
}
