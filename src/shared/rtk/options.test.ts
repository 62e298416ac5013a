/*
 * Checks the signalling address and the statistics id that are built from a server URL.
 */
import { buildConferenceOptions, buildConnectionOptions } from './options';

// The port stays and the path goes. Empty credentials add no parameter, and the plus must become
// %2B, since a bare one in a query may be read as a space.
test.each([
  ['https://meldo.test:8443/app', {}, 'wss://meldo.test:8443'],
  ['http://meldo.test', { pinCode: '', ticketId: '' }, 'ws://meldo.test'],
  [
    'https://meldo.test',
    { pinCode: '1 2', ticketId: 'a+b' },
    'wss://meldo.test',
    '&pinCode=1%202&ticketId=a%2Bb',
  ],
])('%s with %j is reached at %s', (serverURL, credentials, server, query = '') => {
  const options = buildConnectionOptions(serverURL, 'to~ken', {
    conferenceId: 'a@b',
    ...credentials,
  });
  expect(options.serviceUrl).toBe(
    `${server}/media/xmpp-websocket?room=a@b&sessionToken=to~ken${query}`,
  );
});

// An encoded and a plain space must give the same id; '100%' can't be decoded and is taken as it
// stands.
test.each([
  ['Team Room', '/team%20room'],
  ['Team%20Room/Süd', '/team%20room/s%c3%bcd'],
  ['100%', '/100%25'],
  ['ＴＥＡＭ', '/team'],
])('the room "%s" has the statistics id %s', (roomName, path) => {
  const { confID } = buildConferenceOptions('https://meldo.test:8443', roomName);
  expect(confID).toBe(`meldo.test:8443${path}`);
});
