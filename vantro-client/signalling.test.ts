/*
 * Runs the client end to end against a local service started once for the whole suite. Each
 * `Person` is a child process; `does` sends it a call, and what it reports queues up in `heard`
 * until `hears` takes it out. `beforeAll` has to fill `tokens` before `enter` can log anybody in,
 * and `people` lists the processes to end afterwards.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import path from 'node:path';
import { SIGNALLING_PATH } from '../contract/signalling';
import { call } from '../local-service/conference/testClient';
import type { RunningService } from '../local-service/startService';
import { startService } from '../local-service/startService';
import { VantroConnectionErrors } from './errors';

jest.setTimeout(30_000);

let service: RunningService;
const tokens: Record<string, string> = {};
const people: Person[] = [];

beforeAll(async () => {
  service = await startService();
  const directory = await call(`${service.url}/control/directory`);
  for (const { name, sessionToken } of (directory as { people: Record<string, string>[] }).people) {
    tokens[name!] = sessionToken!;
  }
});
// The processes go first, so that none still holds a connection when the service closes, even if a
// test failed halfway.
afterAll(async () => {
  for (const person of people) person.process.kill();
  await service.close();
});

/** Somebody who takes part from a process of his own. */
class Person {
  id = '';
  readonly process;
  private readonly heard: [event: string, ...details: unknown[]][] = [];

  constructor(sessionToken: string) {
    const query = new URLSearchParams({ room: 'demo-main', sessionToken });
    const address = `${service.url.replace('http', 'ws')}${SIGNALLING_PATH}?${query}`;
    this.process = fork(path.join(__dirname, 'testing/participant.ts'), [address, 'demo-main'], {
      execArgv: ['--require', 'tsx/cjs'],
    });
    // Listening starts in the constructor, so an event that comes before the test asks for it is
    // kept.
    this.process.on('message', event => this.heard.push(event as [string]));
    people.push(this);
  }

  does(method: string, ...details: unknown[]) {
    this.process.send([method, ...details]);
  }

  /** What the first such event told that wasn't looked at yet. */
  async hears(name: string): Promise<unknown[]> {
    // Takes out only the match and leaves other events in place, so a test can ask in another
    // order than they came. The listener of the constructor was added first, so a new message is
    // already queued when `once` wakes the loop. An event that never comes ends in jest's timeout.
    for (;;) {
      const index = this.heard.findIndex(([event]) => event === name);
      if (index >= 0) return this.heard.splice(index, 1)[0]!.slice(1);
      await once(this.process, 'message');
    }
  }

  /** Nothing but the line to the test may keep the process alive. */
  async exitCode(): Promise<unknown> {
    this.process.disconnect();
    return (await once(this.process, 'exit'))[0];
  }
}

async function enter(name: string): Promise<Person> {
  // The child takes calls only once it is connected, which "ready" tells. Name and hand are set
  // before joining because the others' USER_JOINED is expected to carry them.
  const person = new Person(tokens[name]!);
  [person.id] = (await person.hears('ready')) as [string];
  person.does('setDisplayName', name);
  person.does('setLocalParticipantProperty', 'raisedHand', 'down');
  person.does('join');
  await person.hears('CONFERENCE_JOINED');
  return person;
}

test('two people follow each other from entering to leaving', async () => {
  // The order matters: Anna comes first and is expected to be the moderator, Ben is not.
  const anna = await enter('anna');
  const ben = await enter('ben');
  const seenBen = { id: ben.id, name: 'ben', isModerator: false, hand: 'down' };
  const seenAnna = { id: anna.id, name: 'anna', isModerator: true, hand: 'down' };
  expect(await anna.hears('USER_JOINED')).toEqual([ben.id, seenBen]);
  expect(await ben.hears('USER_JOINED')).toEqual([anna.id, seenAnna]);

  // XML 1.0 can't carry the control character U+0007, so the name has to arrive without it.
  ben.does('setDisplayName', 'Benjamin\u0007');
  expect(await anna.hears('DISPLAY_NAME_CHANGED')).toEqual([ben.id, 'Benjamin']);
  ben.does('setLocalParticipantProperty', 'raisedHand', 'up');
  const seenHand = { ...seenBen, name: 'Benjamin', hand: 'up' };
  expect(await anna.hears('PARTICIPANT_PROPERTY_CHANGED')).toEqual([
    seenHand,
    'raisedHand',
    'down',
    'up',
  ]);
  ben.does('sendMessage', { hello: 'Anna & <all>' });
  expect(await anna.hears('ENDPOINT_MESSAGE_RECEIVED')).toEqual([
    seenHand,
    expect.objectContaining({ hello: 'Anna & <all>' }),
  ]);

  // Ben is no moderator, so his attempt must come to nothing: Anna is still there to remove him
  // and to hear him leave.
  ben.does('kickParticipant', anna.id);
  anna.does('kickParticipant', ben.id, 'Time to go');
  expect(await ben.hears('KICKED')).toEqual([seenAnna, 'Time to go', false]);
  expect(await anna.hears('USER_LEFT')).toEqual([ben.id, seenHand, 'Time to go']);
  await ben.hears('CONFERENCE_LEFT');
  expect(await ben.exitCode()).toBe(0);

  anna.does('dispose');
  await anna.hears('CONFERENCE_LEFT');
  expect(await anna.exitCode()).toBe(0);
});

test('a wrong token is refused for what it is', async () => {
  // `enter` would wait for a "ready" that a refused connection never sends.
  const stranger = new Person('made-up');
  expect(await stranger.hears('CONNECTION_FAILED')).toEqual([
    VantroConnectionErrors.PASSWORD_REQUIRED,
  ]);
  expect(await stranger.exitCode()).toBe(0);
});
