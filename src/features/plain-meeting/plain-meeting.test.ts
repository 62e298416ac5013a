/*
 * Runs a whole meeting without a screen, from the launch params through the join to the host's
 * hang-up. The store and container are real, while the conference call and the host module's
 * methods are replaced by spies.
 */
import { createContainer } from '../../createContainer';
import { createStore } from '../../createStore';
import { hostModules } from '../../shared/platform';
import { MeldoRtk } from '../../shared/rtk';
import { delay } from '../../shared/utilities';
import { setLaunchParams } from '../app-lifecycle';
import { roomReceived } from '../room';
import { joinMeeting } from './asyncActions';

test('whoever is invited to a hall joins there, and the host can hang up', async () => {
  const host = hostModules.ExternalApiModule;
  const close = jest.spyOn(host, 'sendReadyToClose').mockImplementation();
  const stopHearing = jest.fn();
  const hear = jest.spyOn(host, 'addListener').mockReturnValue(stopHearing);
  const container = createContainer();
  const joinConference = jest
    .spyOn(container.get(MeldoRtk), 'joinConference')
    .mockResolvedValue('us');
  const [{ dispatch }] = createStore(container);
  // The part after the @ picks the hall: the join has to go to demo-north and not to the room's
  // own demo-main.
  dispatch(setLaunchParams({ url: { room: 'demo@north' } }));
  const north = { id: 'north', conferenceId: 'demo-north' };
  dispatch(
    roomReceived({
      roomName: 'demo',
      conferenceId: 'demo-main',
      enableSessionHall: true,
      sessionHalls: [north],
    }),
  );

  await dispatch(joinMeeting());
  expect(joinConference.mock.lastCall?.[0]).toMatchObject({ conferenceId: 'demo-north' });
  // The test takes the callback last registered with the host and calls it as the host would.
  const [event, hangUp] = hear.mock.lastCall!;
  expect(event).toBe('HANG_UP');
  hangUp(undefined as never);
  // Gives work that was put off a turn to finish before the calls are counted.
  await delay(0);
  expect(close).toHaveBeenCalledTimes(1);
  expect(stopHearing).toHaveBeenCalledTimes(1);
});
