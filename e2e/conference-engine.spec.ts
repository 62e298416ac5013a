/*
 * Tests the conference engine in real browser pages, without the app's screens. The `open` fixture
 * gives `conferenceEngine/engine.ts` to `playScript` before the page loads, so that
 * `window.person` stands ready there. From then on the tests act through `page.evaluate` and poll
 * for what the engine told, what the other person sees and which signalling sockets are open. The
 * people of a test share one service, so what one does shows up at the other.
 */
import path from 'node:path';
import type { WebSocket } from '@playwright/test';
import type {} from './conferenceEngine/engine';
import { expect, test as base, type Page } from './harness';
import { playScript } from './harness/playScript';

interface OpenedPerson {
  page: Page;
  /** Which conferences a signalling socket stands for. */
  connections(): string[];
  /** Payloads, the oldest first. */
  told(event: string): Promise<unknown[]>;
}

const script = path.join(__dirname, 'conferenceEngine/engine.ts');

const test = base.extend<{ open(user: string): Promise<OpenedPerson> }>({
  open: async ({ openModule }, provide) => {
    await provide(async user => {
      const sockets: WebSocket[] = [];
      const page = await openModule({
        user,
        room: 'halls',
        // This runs before the page is opened, so the listener hears of the very first socket too.
        prepare: opened => {
          opened.on('websocket', socket => sockets.push(socket));
          return playScript(opened, script);
        },
      });
      return {
        page,
        // One entry per open socket, so two sockets for the same conference give its name twice. A
        // socket with `/media/` and `?room=halls-stage` in its address becomes 'halls-stage'.
        connections: () =>
          sockets
            .filter(socket => !socket.isClosed() && socket.url().includes('/media/'))
            .map(socket => new URL(socket.url()).searchParams.get('room')!),
        told: event =>
          page.evaluate(
            name => window.person.told.filter(one => one.event === name).map(one => one.payload),
            event,
          ),
      };
    });
  },
});

test.use({ ownService: true });

test('two people get to know, see and hear each other', async ({ open }) => {
  const anna = await open('anna');
  const ben = await open('ben');
  const annasId = await anna.page.evaluate(async () => {
    await window.person.engine.createLocalTracks({ deviceTypes: ['audio', 'video'] });
    return window.person.join('halls-main');
  });
  // He switches everything on while he still joins.
  const bensId = await ben.page.evaluate(async () => {
    const joined = window.person.join('halls-main');
    await window.person.engine.createLocalTracks({ deviceTypes: ['audio', 'video'] });
    return joined;
  });
  await ben.page.evaluate(() => window.person.engine.setRaisedHand(true, 1, 1000));

  const seenBy = ({ page }: OpenedPerson) =>
    page.evaluate(() => window.person.engine.getRemoteParticipants());
  // The whole record has to match, so an extra field with a value fails too. The hand's order and
  // time are the 1 and 1000 that Ben passed, and the post is what `argsFor` gives everybody.
  await expect
    .poll(() => seenBy(anna))
    .toEqual([
      {
        id: bensId,
        displayName: 'Ben Okafor',
        userKey: 'user-ben',
        post: 'Engineer',
        raisedHand: true,
        raisedHandOrder: 1,
        raisedHandTimestamp: 1000,
        isLocalRecorder: false,
        connectionStatus: 'active',
        screenShareDrawAccess: 'off',
      },
    ]);
  await expect.poll(() => seenBy(ben)).toMatchObject([{ id: annasId, displayName: 'Anna Berg' }]);

  for (const [viewer, owner] of [
    [anna, bensId],
    [ben, annasId],
  ] as const) {
    const tracks = () => viewer.page.evaluate(() => window.person.engine.getRemoteTracks());
    // Two tracks have to be there before the next check, which reads the list once and compares it
    // by position: audio first, then the camera.
    await expect.poll(tracks).toHaveLength(2);
    expect(await tracks()).toMatchObject([
      { participantId: owner, mediaType: 'audio', muted: false, sourceName: `${owner}-a0` },
      { participantId: owner, videoType: 'camera', muted: false, sourceName: `${owner}-v0` },
    ]);
    await viewer.page.evaluate(() => window.person.showVideos());
    await viewer.page.waitForFunction(
      () => document.querySelector('video')!.getVideoPlaybackQuality().totalVideoFrames > 5,
    );
    await expect(viewer.page.locator('audio')).toHaveCount(1);
  }

  await anna.page.evaluate(id => window.person.engine.sendScreenShareDrawMessage(id, 'o'), bensId);
  await anna.page.evaluate(id => window.person.engine.muteParticipant(id), bensId);
  await expect
    .poll(() => ben.told('conference.screenShareDrawMessageReceived'))
    .toEqual([{ message: 'o' }]);
  await expect
    .poll(() => ben.told('conference.localAudioMutedByRemote'))
    .toEqual([{ initiatorId: annasId }]);

  await anna.page.evaluate(id => window.person.engine.kickParticipant(id), bensId);
  // 'conference.left' is the later of the two events, so waiting for it lets the next check read
  // the order at once: kicked, then left.
  await expect.poll(() => ben.told('conference.left')).toHaveLength(1);
  expect(
    await ben.page.evaluate(() => window.person.told.map(({ event }) => event).slice(-2)),
  ).toEqual(['conference.kicked', 'conference.left']);
  await expect.poll(() => seenBy(anna)).toEqual([]);
  expect(ben.connections()).toEqual([]);
});

test('whoever changes conferences in a hurry is in one at a time, and beside it on the stage', async ({
  open,
}) => {
  const anna = await open('anna');
  const ben = await open('ben');
  await ben.page.evaluate(() => window.person.join('halls-main'));
  await anna.page.evaluate(async () => {
    const { person } = window;
    await person.engine.createLocalTracks({ deviceTypes: ['audio', 'video'] });
    person.engine.connectStage(person.argsFor('halls-stage'));
  });

  const halls = ['halls-north', 'halls-south', 'halls-main'];
  // Ten moves go round the three halls, north, south, main, north and so on, while the delay grows
  // from 0 to 135 ms.
  for (let move = 0; move < 10; move++) {
    const target = halls[move % halls.length]!;
    // Each time the first join is given up a little later.
    const outcome = await anna.page.evaluate(
      async ([conferenceId, delayMs]) => {
        const { person } = window;
        const givenUp = person.join('halls-main');
        await new Promise(resolve => setTimeout(resolve, delayMs));
        // The delays are multiples of 15, so odd and even alternate: 15 ms ends in an abort, 30 ms
        // in leaving. The abort has to come before the next `join`, which puts a new controller in
        // place of the old one.
        if (delayMs % 2) person.abort();
        else void person.engine.leaveConference();
        person.engine.connectStage(person.argsFor('halls-stage'));
        const id = await person.join(conferenceId);
        await givenUp;
        return { id, ...person.openThings() };
      },
      [target, move * 15] as const,
    );
    // An error type such as 'connectionFailed' doesn't match eight hex digits. The two live
    // devices are the microphone and camera from the start: no move may lose them or open more.
    expect(outcome).toMatchObject({ id: expect.stringMatching(/^[0-9a-f]{8}$/), devices: 2 });
    await expect.poll(() => anna.connections().sort()).toEqual([target, 'halls-stage'].sort());
    // Ben stays in halls-main, so he sees Anna on moves 2, 5 and 8 alone. On the others the count
    // of 0 shows that her abandoned join left nobody behind.
    const others = target === 'halls-main' ? 1 : 0;
    await expect
      .poll(() => ben.page.evaluate(() => window.person.engine.getRemoteParticipants().length))
      .toBe(others);
  }

  // Ben's message is over before Anna's is sent, as `say` ends with leaving. The one payload
  // expected has no PIN in it, so his must cause no event.
  await ben.page.evaluate(() =>
    window.person.say('halls-stage', { type: 'pin-code-updated', pinCode: '1' }),
  );
  await anna.page.evaluate(() => window.person.say('halls-stage', { type: 'pin-code-updated' }));
  await expect.poll(() => anna.told('stage.roomPinChanged')).toEqual([{}]);

  await anna.page.evaluate(async () => {
    const { engine } = window.person;
    // The screen's picture comes when everything is over.
    void engine.createLocalTracks({ deviceTypes: ['desktop'] });
    await Promise.all([
      engine.leaveConference(),
      engine.disconnectStage(),
      engine.disposeLocalTracks(),
    ]);
  });
  await expect.poll(() => anna.connections()).toEqual([]);
  await expect
    .poll(() => anna.page.evaluate(() => window.person.openThings()))
    .toEqual({ devices: 0, peerConnections: 0 });
});

test('who needs a PIN is told so, and no log line holds one', async ({
  open,
  control,
  sessionTokens,
}) => {
  const ben = await open('ben');
  const join = (pinCode?: string) =>
    ben.page.evaluate(pin => window.person.join('secured-main', pin), pinCode);
  expect(await join()).toBe('passwordRequired');
  expect(await join('1234')).toMatch(/^[0-9a-f]{8}$/);
  // The refusal lasts a minute, so that the engine can't reconnect and the next `join` still meets
  // it.
  await control('POST', 'drop', { user: 'ben', socket: 'signalling', refuseForMs: 60_000 });
  await expect
    .poll(() => ben.told('conference.failed'))
    .toEqual([{ conferenceId: 'secured-main', error: expect.any(Error) }]);
  expect(await join('1234')).toBe('connectionFailed');

  const log = await ben.page.evaluate(() => window.host.log.join('\n'));
  // A log without this word might be empty, and then the checks below would prove nothing.
  expect(log).toContain('Connected');
  for (const secret of ['pinCode=1234', ...Object.values(sessionTokens)]) {
    expect(log).not.toContain(secret);
  }
});
