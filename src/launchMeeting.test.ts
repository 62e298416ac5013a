/*
 * Checks how a launch ends when the start-up fails or the module goes away. startApp is replaced
 * by a thunk whose work each test decides, while the container and the store are real; the logger
 * and the host's close call are spied on.
 */
import { waitFor } from '@testing-library/react-native';
import { createContainer } from './createContainer';
import { createStore } from './createStore';
import { launchMeeting } from './launchMeeting';
import { hostModules } from './shared/platform';
import { SentryLogger } from './shared/reporting';
import type * as Store from './shared/store';

const mockStart = jest.fn<Promise<void>, []>();
// The thunk is still made by the real factory, so that its abort signal and unwrap work as in the
// app.
jest.mock('./startApp', () => ({
  startApp: jest
    .requireActual<typeof Store>('./shared/store')
    .createAsyncThunk('startApp', () => mockStart()),
}));

const close = jest.spyOn(hostModules.ExternalApiModule, 'sendReadyToClose').mockImplementation();
const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
beforeEach(() => jest.clearAllMocks());

function launch(signal = new AbortController().signal) {
  const container = createContainer();
  const [store, persistor] = createStore(container);
  return launchMeeting({ launchParams: { url: {} }, container, store, persistor }, signal);
}

test('a start-up that fails is reported, and the host told to close the module', async () => {
  const failure = new Error('no media engine');
  mockStart.mockRejectedValue(failure);
  await launch();
  expect(logError.mock.calls).toEqual([[failure]]);
  expect(close.mock.calls).toEqual([[undefined]]);
});

test('a module that goes away while it starts up goes silently', async () => {
  // A promise that never settles: just the abort can end this launch.
  mockStart.mockReturnValue(new Promise(() => undefined));
  const unmounted = new AbortController();
  const launching = launch(unmounted.signal);
  await waitFor(() => expect(mockStart).toHaveBeenCalled());
  unmounted.abort();
  await launching;

  // With the signal aborted beforehand the start-up's work does not even begin, so the count stays
  // at one.
  await launch(unmounted.signal);
  expect(mockStart).toHaveBeenCalledTimes(1);
  expect(logError).not.toHaveBeenCalled();
  expect(close).not.toHaveBeenCalled();
});
