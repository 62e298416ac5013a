/*
 * Replaces the data channels with bare event targets and counts how many are created as they are
 * lost one after another.
 */
import { createConference } from '../../testing/conference';
import type { TracedPeerConnection } from './TracedPeerConnection';

test('a bridge channel that is lost is opened again, until the session ends', () => {
  jest.useFakeTimers();
  const channels: EventTarget[] = [];
  let state = 'connected';
  const peerconnection = {
    getConnectionState: () => state,
    peerconnection: {
      createDataChannel: () => {
        channels.push(Object.assign(new EventTarget(), { close: () => {} }));
        return channels.at(-1);
      },
    },
  } as unknown as TracedPeerConnection;
  const { rtc } = createConference();
  const loseChannel = () => {
    // A replacement is opened from a timer, so the pending ones are run at once.
    channels.at(-1)!.dispatchEvent(new Event('close'));
    jest.runOnlyPendingTimers();
  };

  rtc.initializeBridgeChannel(peerconnection, null);
  loseChannel();
  expect(channels).toHaveLength(2);
  rtc.closeBridgeChannel();
  // After closeBridgeChannel the close event no longer leads to a new channel.
  loseChannel();
  expect(channels).toHaveLength(2);

  rtc.initializeBridgeChannel(peerconnection, null);
  // A closed peer connection ends the reopening too: the third channel is the last.
  state = 'closed';
  loseChannel();
  expect(channels).toHaveLength(3);
  jest.useRealTimers();
});
