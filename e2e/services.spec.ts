/*
 * Drives the app's services directly on a page, without its screens, and checks them against what
 * the service's journal has recorded. The tests cover request headers, retries and failure
 * reports, lobby tickets, the system socket, downloads and permissions. Faults, dropped sockets
 * and revoked access are ordered through the control. Results that arrive later are gathered in
 * window.kept on the page and read from there by later calls.
 */
import { expect, test as base, type Page } from './harness';
import { playServices } from './services/playServices';

const test = base.extend<{ open(user: string, room?: string): Promise<Page> }>({
  open: async ({ openModule }, provide) => {
    await provide((user, room) => openModule({ user, room, prepare: playServices }));
  },
});

test.use({ ownService: true });

/** Waits until the service knows the person's system socket. */
const connected = (page: Page) =>
  page.waitForFunction(
    async () => (await window.services.socket.sendSync('ping', undefined)).isSuccessful,
  );

test('requests carry the credentials of the run, and no others', async ({ open, journal }) => {
  const page = await open('anna');
  await page.evaluate(async () => {
    // A cookie set by the page must not travel along; the last column of the expected table stays
    // undefined in all three requests.
    document.cookie = 'other=credentials';
    const { rest, api } = window.services;
    await api.time.fetchServerTime();
    rest.setPinCode('1234');
    rest.setTicketId('ticket');
    // The client's own platform header wins over the caller's, so "android" arrives and not "ios",
    // while a header unknown to the client passes through.
    await rest.call('GET', '/time', { headers: { 'X-Platform': 'ios', 'X-Own': 'kept' } });
    // Clears the PIN alone: the third request still carries the ticket.
    rest.setPinCode(undefined);
    await api.time.fetchServerTime();
  });
  const names = ['x-pin-code', 'x-enter-ticket', 'x-platform', 'x-own', 'cookie'];
  const requests = await journal('request');
  expect(requests.map(({ user }) => user)).toEqual(['anna', 'anna', 'anna']);
  expect(
    requests.map(({ headers }) => names.map(name => (headers as Record<string, string>)[name])),
  ).toEqual([
    [undefined, undefined, 'android', undefined, undefined],
    ['1234', 'ticket', 'android', 'kept', undefined],
    [undefined, 'ticket', 'android', undefined, undefined],
  ]);
});

test('a failure gives one report without secrets, after what may pass was tried again', async ({
  open,
  journal,
  control,
  sessionTokens,
}) => {
  const page = await open('ben', 'lobby');
  // Meant to pass after one failure: the journal shows 503 and then 200 for a single call of
  // fetchServerTime.
  await control('POST', 'faults', { path: '/time', status: 503 });
  // The fault would last for five requests, yet the journal shows one, so a 403 is not tried
  // again.
  await control('POST', 'faults', { path: '/rooms/*/pin/verify', status: 403, times: 5 });
  const failures = await page.evaluate(async () => {
    const { api, rest } = window.services;
    rest.setPinCode('480913');
    await api.time.fetchServerTime();
    const { ticketId } = await api.lobbyTicket.createTicket('lobby');
    rest.setTicketId(ticketId);
    // The ticket id is new in each run, so it is replaced before the messages are compared.
    const tell = (error: Error) => error.message.replace(ticketId, 'TICKET');
    return [
      await api.lobbyTicket.acceptTicket(ticketId).catch(tell),
      await api.prejoinSteps
        .verifyPinCode('lobby', { pinCode: '1', roomName: 'lobby' })
        .catch(tell),
      await api.kiosk.fetchConnectInfo('..').catch(tell),
      ticketId,
    ];
  });
  // Takes the id off the end of the list, which leaves just the three messages for the comparison.
  const ticketId = String(failures.pop());
  expect(failures).toEqual([
    'Request failed with status code 403. URL: /roomtickets/TICKET/accept',
    'Request failed with status code 403. URL: /rooms/lobby/pin/verify',
    'Not a path segment: ".."',
  ]);
  const requests = await journal('request');
  // In order: the failed and the repeated time request, the created ticket, the refused accept and
  // the refused PIN. The ".." is turned down before a request is made and leaves no entry.
  expect(requests.map(({ status }) => status)).toEqual([503, 200, 200, 403, 403]);

  const reports = async () => (await journal('report')).filter(({ type }) => type === 'event');
  // Of the three failures one is reported, the refused accept; the wrong PIN and the bad path
  // segment give no report.
  await expect.poll(reports).toHaveLength(1);
  const [report] = await reports();
  const text = JSON.stringify(report);
  // Single quotes keep the placeholder as literal text. The report names the route and not the
  // ticket, so failures with different tickets share one fingerprint.
  const call = '/roomtickets/${ticketId}/accept';
  // Cutting off the outer braces leaves the bare "fingerprint":[…] pair, which can be found inside
  // the larger JSON text.
  expect(text).toContain(JSON.stringify({ fingerprint: ['POST', call, '403'] }).slice(1, -1));
  expect(text).toContain(`403. URL: ${call}`);
  for (const secret of [ticketId, '480913', ...Object.values(sessionTokens)]) {
    expect(text).not.toContain(secret);
  }
});

test('a moderator lets somebody in, who hears of it even when the line was cut', async ({
  open,
  control,
}) => {
  const anna = await open('anna', 'lobby');
  await anna.evaluate(async () => {
    const { api } = window.services;
    // Each new list is pushed, so the last entry is the current state of the lobby.
    api.lobbyTicket.subscribeToLobbyTickets(tickets => window.kept.push(tickets));
    await api.conference.fetchRoomById('lobby');
  });
  const waiting = () =>
    anna.evaluate(() =>
      (window.kept.at(-1) as { anonymousName?: string }[]).map(ticket => ticket.anonymousName),
    );

  const guest = await open('guest', 'lobby');
  await guest.evaluate(async () => {
    const { lobbyTicket } = window.services.api;
    const ticket = await lobbyTicket.createTicket('lobby');
    await lobbyTicket.subscribeToTicket(ticket);
    // The promise is kept inside an array because evaluate would wait for a returned one, and the
    // decision comes only after Anna has acted.
    window.kept = [lobbyTicket.waitForTicketDecision(ticket.ticketId)];
  });
  await expect.poll(waiting).toEqual(['Gina Guest']);

  // The guest's socket is cut and kept out for half a second, and the ticket is accepted right
  // after, so the decision can fall into the gap.
  await control('POST', 'drop', { user: 'guest', socket: 'system', refuseForMs: 500 });
  await anna.evaluate(async () => {
    const [ticket] = window.kept.at(-1) as { ticketId: string }[];
    await window.services.api.lobbyTicket.acceptTicket(ticket!.ticketId);
  });
  await expect.poll(waiting).toEqual([]);
  // Returning the kept promise makes evaluate wait until the decision has arrived.
  expect(await guest.evaluate(() => window.kept[0])).toMatchObject({ status: 'accepted' });
});

test('the system socket comes back by itself, until the access is revoked', async ({
  open,
  control,
  journal,
}) => {
  const page = await open('anna');
  // The listeners below must come after the first connection, or it could be recorded as well and
  // look like a return.
  await connected(page);
  await page.evaluate(() => {
    window.services.socket.addConnectionListener(() => window.kept.push('connected'));
    window.services.socket.addAccessRevokedListener(() => window.kept.push('revoked'));
  });
  const kept = () => page.evaluate(() => window.kept);

  // Three seconds of refusal are long enough for at least one attempt to fail, which the count of
  // authorize events confirms afterwards.
  await control('POST', 'drop', { user: 'anna', socket: 'system', refuseForMs: 3000 });
  await expect.poll(kept).toEqual(['connected']);
  const tries = (await journal('event')).filter(({ name }) => name === 'authorize');
  expect(tries.length, 'the first, a refused one and the last').toBeGreaterThan(2);

  await control('POST', 'revoke', { user: 'anna' });
  // The list still has a single "connected": no return was recorded between the cut and the
  // revocation.
  await expect.poll(kept).toEqual(['connected', 'revoked']);
});

test('a download tells how far it is, can be cancelled, and saves no error page', async ({
  open,
}) => {
  const page = await open('anna');
  const fileId = await page.evaluate(async () => {
    const uri = URL.createObjectURL(new Blob([new Uint8Array(1_000_000)]));
    const file = { uri, name: 'plan.pdf', type: 'application/pdf' };
    const { api } = window.services;
    return (await api.files.uploadRoomFile({ file, roomName: 'demo' })).files[0]!.id;
  });
  const network = await page.context().newCDPSession(page);
  // Throughput counts in bytes per second, so the file of 1,000,000 bytes takes about a second.
  // That leaves time for several progress reports and for a cancel midway. Set after the upload,
  // with -1 for no limit on sending.
  await network.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 0,
    uploadThroughput: -1,
    downloadThroughput: 1_000_000,
  });

  const result = await page.evaluate(async id => {
    const { blobs, getFilePath } = window.services;
    const progress: number[] = [];
    const path = await blobs.downloadFileToPath(getFilePath(id), '/cache/plan.pdf', {
      onProgress: report => progress.push(report.progress),
    });
    const cancel = new AbortController();
    const cancelled = await blobs
      .downloadFileToPath(getFilePath(id), '/cache/cancelled.pdf', {
        // Cancels at the first progress report, when the transfer is surely under way.
        onProgress: () => cancel.abort(),
        signal: cancel.signal,
      })
      .catch(error => error.name);
    const missing = await blobs
      .downloadFileToPath(getFilePath('none'), '/cache/missing.pdf')
      .catch(error => error.message);
    // Only the finished file may be listed; the cancelled download and the 404 leave nothing
    // behind.
    const files = [...window.host.files].map(([name, { size }]) => [name, size]);
    return { path, progress, cancelled, missing, files };
  }, fileId);
  expect(result).toMatchObject({
    path: '/cache/plan.pdf',
    cancelled: 'AbortError',
    missing: 'The download failed with status 404',
    files: [['/cache/plan.pdf', 1_000_000]],
  });
  expect(result.progress.length).toBeGreaterThan(3);
  // Equal to its sorted copy means that progress never falls. The comparator is needed, since the
  // default order compares as text and puts 100 before 20.
  expect(result.progress).toEqual([...result.progress].sort((a, b) => a - b));
  expect(result.progress.at(-1)).toBe(100);

  // The wait starts before the call, as the event could otherwise be over before anyone listens.
  const download = page.waitForEvent('download');
  await page.evaluate(
    id => window.services.api.files.downloadFile({ fileId: id, fileName: '../plan.pdf' }),
    fileId,
  );
  // The path part of the name does not survive: "../plan.pdf" is offered as "_plan.pdf".
  expect((await download).suggestedFilename()).toBe('_plan.pdf');
});

test('a refused permission is explained, and followed once it is given in the settings', async ({
  open,
}) => {
  const page = await open('anna');
  const status = () => page.evaluate(() => window.services.permissions.getStatus('microphone'));
  const request = () =>
    page.evaluate(() => {
      // Kept in an array so that evaluate returns at once; the dialog has to be answered before
      // the promise settles.
      window.kept = [window.services.permissions.request('microphone')];
    });
  await page.evaluate(() => window.host.change({ microphonePermission: 'ask' }));
  await expect.poll(status).toBe('denied');

  await request();
  await page.getByRole('button', { name: 'Don’t allow' }).click();
  expect(await page.evaluate(() => window.kept[0])).toBe('denied');
  await page.evaluate(() => window.host.change({ microphonePermission: 'blocked' }));
  await request();
  // Nobody presses a button this time: a blocked permission is answered without a dialog.
  expect(await page.evaluate(() => window.kept[0])).toBe('blocked');
  // Turns both outcomes into text, so the same call can show the refusal now and the sound later.
  const capture = () =>
    page.evaluate(() =>
      navigator.mediaDevices.getUserMedia({ audio: true }).then(
        () => 'sound',
        error => error.name,
      ),
    );
  expect(await capture()).toBe('NotAllowedError');

  await page.evaluate(() => window.services.showPermissionAlert('microphone'));
  await expect(page.getByRole('dialog')).toContainText('Access to the microphone is unavailable');
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByLabel('Microphone').selectOption('Allowed');
  await page.getByRole('button', { name: 'Back to the app' }).click();
  // No new request is made after the settings; the status is followed once the app is back in
  // front.
  await expect.poll(status).toBe('granted');
  expect(await capture()).toBe('sound');
});
