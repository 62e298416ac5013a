/*
 * Tests the conference library between people who each have a browser context of their own. The
 * `join` fixture loads the participant script into a page, enters the conference with that
 * person's token and returns a `Person`, whose `receives` asks the page anew on each call. Media
 * and states arrive with a delay, so the checks poll until they fit; the last test polls
 * connection scores instead of sources. People stay connected until the fixture closes the
 * contexts, unless they leave.
 */
import path from 'node:path';
import { enter, openLibrary } from './conferenceLibrary/openLibrary';
import type { Received } from './conferenceLibrary/participant';
import { expect, test as base, type Page } from './harness';

interface Person {
  id: string;
  page: Page;
  /** What arrives of one source of somebody else's; nothing while it isn't there. */
  receives(owner: Person, kind: string): Promise<Received | undefined>;
}

/**
 * Its statistics come every second, not every 20, so that a changed score shows while the test
 * polls.
 */
const measuredParticipant = path.join(__dirname, 'conferenceLibrary/measuredParticipant.ts');

const test = base.extend<{ join(name: string, script?: string): Promise<Person> }>({
  join: async ({ browser, contextOptions, serviceUrl, sessionTokens }, provide) => {
    await provide(async (name, script) => {
      const context = await browser.newContext(contextOptions);
      const page = await context.newPage();
      await openLibrary(page, serviceUrl, script);
      const id = await enter(page, sessionTokens[name]!);
      return {
        id,
        page,
        receives: async (owner, kind) => {
          const all = await page.evaluate(() => window.participant.receives());
          return all.find(source => source.owner === owner.id && source.kind === kind);
        },
      };
    });
    await Promise.all(browser.contexts().map(context => context.close()));
  },
});

test.use({ ownService: true });

async function expectSeenAndHeard(viewers: Person[], owner: Person) {
  for (const viewer of viewers) {
    // Frames are a running count, so only growth shows a picture that moves now: from 40 it has to
    // reach 46. A source that isn't there yet counts as 0.
    const before = (await viewer.receives(owner, 'camera'))?.framesDecoded ?? 0;
    await expect
      .poll(async () => (await viewer.receives(owner, 'camera'))?.framesDecoded)
      .toBeGreaterThan(before + 5);
    await expect
      .poll(async () => (await viewer.receives(owner, 'audio'))?.audioEnergy)
      .toBeGreaterThan(0);
  }
}

test('three people see and hear each other, whatever one of them does', async ({ join }) => {
  const anna = await join('anna');
  const ben = await join('ben');
  const clara = await join('clara');
  const everybody = [anna, ben, clara];
  for (const person of everybody) {
    await expectSeenAndHeard(
      everybody.filter(other => other !== person),
      person,
    );
  }
  const others = [ben, clara];
  const expectOfAnna = async (kind: string, expected: Partial<Received> | undefined) => {
    for (const other of others) {
      const seen = expect.poll(() => other.receives(anna, kind));
      // Without an expectation the source has to be gone, which `receives` shows as undefined.
      await (expected ? seen.toMatchObject(expected) : seen.toBeUndefined());
    }
  };
  const clarasPictures = (await ben.receives(clara, 'camera'))!.framesDecoded;

  for (const device of ['audio', 'video'] as const) {
    const kind = device === 'audio' ? 'audio' : 'camera';
    await anna.page.evaluate(name => window.participant.mute(name), device);
    // The mute has to be seen before unmuting, or the check for `false` could pass on the state
    // from before.
    await expectOfAnna(kind, { muted: true });
    await anna.page.evaluate(name => window.participant.unmute(name), device);
    await expectOfAnna(kind, { muted: false });
  }
  await expectSeenAndHeard(others, anna);

  await anna.page.evaluate(() => window.participant.share());
  await expectOfAnna('desktop', { muted: false });
  await expect
    .poll(async () => (await ben.receives(anna, 'desktop'))?.framesDecoded)
    .toBeGreaterThan(0);
  await expectSeenAndHeard(others, anna);
  await anna.page.evaluate(() => window.participant.stopSharing());
  await expectOfAnna('desktop', undefined);

  await anna.page.evaluate(() => window.participant.leave());
  await expectOfAnna('camera', undefined);
  // A picture that began anew would count from zero.
  expect((await ben.receives(clara, 'camera'))!.framesDecoded).toBeGreaterThan(clarasPictures);

  // Sources are found by endpoint id, so the checks need the `Person` of this second visit.
  const annaAgain = await join('anna');
  await expectSeenAndHeard(others, annaAgain);
  await expectSeenAndHeard([annaAgain], ben);
});

test('offers from anybody but the focus are refused', async ({ join, control, journal }) => {
  const anna = await join('anna');
  const ben = await join('ben');
  await expectSeenAndHeard([anna], ben);
  for (const [from, reason] of [
    ['stranger', 'security-error'],
    ['peer', 'decline'],
  ]) {
    await control('POST', 'offer', { user: 'anna', from });
    await expect.poll(() => journal('session')).toContainEqual(expect.objectContaining({ reason }));
  }
  // Pictures that go on and an empty list of failures show that the refused offers didn't disturb
  // the running session.
  await expectSeenAndHeard([anna], ben);
  expect(await anna.page.evaluate(() => window.participant.failures)).toEqual([]);
});

test('everybody sees a connection get worse and recover', async ({ join, control }) => {
  const anna = await join('anna', measuredParticipant);
  const ben = await join('ben', measuredParticipant);
  // Anna's own page fills this score from local statistics, Ben's from remote ones, so both ways
  // are checked.
  const expectScore = (viewer: Person) =>
    expect.poll(() => viewer.page.evaluate(id => window.participant.scores[id], anna.id));
  const everybody = [anna, ben];

  for (const viewer of everybody) await expectScore(viewer).toBeGreaterThan(80);
  await control('POST', 'link', { user: 'anna', loss: 0.3 });
  for (const viewer of everybody) await expectScore(viewer).toBeLessThanOrEqual(30);
  await control('POST', 'link', { user: 'anna' });
  // The bound lies above the 30 from before, so a score that stayed bad can't pass.
  for (const viewer of everybody) await expectScore(viewer).toBeGreaterThan(35);

  // A browser takes six seconds to notice.
  await control('POST', 'drop', { user: 'anna', socket: 'media', refuseForMs: 12_000 });
  // The low score has to be seen first, since the old one would already satisfy the second line.
  // Twelve seconds of refusal outlast the six that the browser needs.
  await expectScore(anna).toBeLessThan(5);
  await expectScore(anna).toBeGreaterThan(5);
});
