import '../vantro-client/testing/trustLocalService';
import { SIGNALLING_PATH } from '../contract/signalling';
import { call } from '../local-service/conference/testClient';
import { startService } from '../local-service/startService';
import type { VantroConference } from '../vantro-client/VantroConference';
import { VantroConnection } from '../vantro-client/VantroConnection';
import { VantroConferenceEvents, VantroConnectionEvents } from '../vantro-client/events';
import { removeGlobalTransport } from '../vantro-client/modules/util/logger';

const PEOPLE = 500;
const ROUNDS = 20;

removeGlobalTransport(console);

/**
 * Five hundred people come into a conference at once. Gives the median time that the library takes
 * for each presence, in the order in which they come, and the time for only parsing it.
 */
export async function letCrowdIn() {
  const service = await startService();
  const { people } = (await call(`${service.url}/control/directory`)) as Directory;
  const enter = (name: string) => {
    const { sessionToken } = people.find(person => person.name === name)!;
    return join(`${service.url.replace('http', 'ws')}${SIGNALLING_PATH}`, sessionToken, name);
  };
  const anna = await enter('anna');
  const socket = socketOf(anna);
  const benAppears = new Promise<string>(resolve => {
    socket.addEventListener('message', ({ data }) => {
      if (String(data).includes('vantro_participant_user-info')) resolve(String(data));
    });
  });
  const ben = await enter('ben');
  const presence = await benAppears;
  // What Ben's client really sent, under five hundred names.
  const crowd = Array.from({ length: PEOPLE }, (_, index) =>
    presence.replaceAll(ben.myUserId()!, (0x10000000 + index).toString(16)),
  );

  const library: number[][] = crowd.map(() => []);
  const parsing: number[][] = crowd.map(() => []);
  const parser = new DOMParser();
  for (let round = 0; round < ROUNDS; round++) {
    crowd.forEach((stanza, index) => {
      const start = performance.now();
      parser.parseFromString(stanza, 'text/xml');
      const parsed = performance.now();
      socket.onmessage!({ data: stanza } as MessageEvent);
      library[index]!.push(performance.now() - parsed);
      parsing[index]!.push(parsed - start);
    });
    if (anna.getParticipantCount() < PEOPLE) throw new Error('The crowd did not get in');
    for (const stanza of crowd) {
      const farewell = stanza.replace('<presence ', '<presence type="unavailable" ');
      socket.onmessage!({ data: farewell } as MessageEvent);
    }
  }
  await Promise.all([anna.dispose(), ben.dispose()]);
  await service.close();
  return { library: library.map(median), parsing: parsing.map(median) };
}

interface Directory {
  people: { name: string; sessionToken: string }[];
}

async function join(address: string, sessionToken: string, name: string) {
  const connection = new VantroConnection(undefined, sessionToken, {
    serviceUrl: `${address}?room=demo-main`,
    hosts: { domain: 'meldo.local', muc: 'conference.meldo.local' },
  });
  await new Promise<void>(resolve => {
    connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, resolve);
    connection.connect();
  });
  const conference = connection.initVantroConference('demo-main', {});
  conference.setDisplayName(name);
  const userInfo = { key: `user-${name}`, firstName: name, lastName: 'Berg', post: 'Engineer' };
  conference.setLocalParticipantProperty('user-info', JSON.stringify(userInfo));
  conference.setLocalParticipantProperty('participant-info', '{}');
  const sources = { [`${conference.myUserId()}-a0`]: { muted: true } };
  conference.sendCommand('SourceInfo', { value: JSON.stringify(sources) });
  conference.on(VantroConferenceEvents.USER_JOINED, () => undefined);
  await conference.join();
  return conference;
}

function socketOf({ xmpp }: VantroConference): WebSocket {
  return (xmpp.connection._proto as unknown as { socket: WebSocket }).socket;
}

export const median = (values: number[]) =>
  [...values].sort((one, other) => one - other)[Math.floor(values.length / 2)]!;
