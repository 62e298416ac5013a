import { waitFor } from '@testing-library/react-native';
import { fetchApplicationContext } from '../../features/app-context';
import { fetchRoom } from '../../features/room';
import { startRun } from '../../testing/startRun';
import { deviceInfo } from '../platform';
import { mapToAggregatedStats, MetricsAction, MetricsService, StatsBuffer } from '.';
import { UserActivityMetricsService } from '.';

const phone = {
  getAppId: 'com.meldo.meeting',
  getAppVersion: '2.5.0',
  getSystemName: 'Android',
  getSystemVersion: '14',
  getBrand: 'Nokia',
  getModel: 'X30',
} as const;

beforeEach(() => {
  for (const [name, value] of Object.entries(phone)) {
    jest.spyOn(deviceInfo, name as keyof typeof phone).mockReturnValue(value);
  }
});

async function start(userName: string) {
  const run = await startRun(userName);
  const told = async () =>
    (await run.journal('metric')).map(({ n: _n, at: _at, kind: _kind, ...metric }) => metric);
  return { ...run, told, metrics: run.getDependency(MetricsService) };
}

test('an event says who did what where, and on which phone', async () => {
  const { dispatch, metrics, told } = await start('guest');
  const device = {
    appVersion: '2.5.0',
    platform: 'android',
    userAgent: 'com.meldo.meeting/2.5.0 (Android 14; Nokia X30)',
  };
  metrics.send(MetricsAction.AddTime, undefined, { seconds: 60 });
  await dispatch(fetchApplicationContext()).unwrap();
  await dispatch(fetchRoom('demo')).unwrap();
  metrics.send(MetricsAction.CreateMeetingChatInConference, { domainName: 'eu-1' });
  await waitFor(async () =>
    expect(await told()).toEqual([
      {
        user: 'guest',
        name: 'postMetrics',
        action: 'addTime',
        metricPrefix: 'speakerTimer',
        stringVariables: { isAuthenticated: 'false', ...device },
        integerVariables: { seconds: 60 },
      },
      {
        user: 'guest',
        name: 'postMetrics',
        action: 'createInConference',
        metricPrefix: 'meetingChat',
        stringVariables: {
          isAuthenticated: 'false',
          anonymousId: 'anonymous-guest',
          roomName: 'demo',
          domainName: 'eu-1',
          ...device,
        },
      },
    ]),
  );
});

test('switches are told when they change, and anew after each entry into a room', async () => {
  const { getDependency, told } = await start('ben');
  const activities = getDependency(UserActivityMetricsService);
  const roomName = 'demo';
  const enter = () =>
    activities.catchGoToRoomActivity({ roomName, cameraEnabled: true, micEnabled: false });
  const raiseHand = () =>
    activities.catchToggleActivity({ type: 'HandStateChanged', value: true, roomName });
  const mute = () =>
    activities.catchToggleActivity({ type: 'MicStateChanged', value: false, roomName });
  [enter, mute, mute, raiseHand, enter, mute].forEach(act => act());

  const common = {
    user: 'ben',
    name: 'postUserActivity',
    roomName,
    timestamp: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/),
  };
  const entered = { ...common, $type: 'GotoRoom', cameraEnabled: true, micEnabled: false };
  const muted = { ...common, $type: 'MicStateChanged', enabled: false };
  const raised = { ...common, $type: 'HandStateChanged', raised: true };
  await waitFor(async () => expect(await told()).toEqual([entered, muted, raised, entered, muted]));
});

test('nobody notices when the service refuses them', async () => {
  const { control, getDependency, journal, metrics } = await start('ben');
  const unnoticed = jest.fn();
  process.on('unhandledRejection', unnoticed);
  await control('POST', 'faults', { path: '/*', status: 400, times: 3 });
  metrics.send(MetricsAction.HandRaise);
  metrics.sendLocalConnectionStats({ rtt: 80 });
  getDependency(UserActivityMetricsService).send({
    $type: 'HandStateChanged',
    timestamp: '',
    roomName: 'demo',
    raised: true,
  });
  await waitFor(async () => expect(await journal('request')).toHaveLength(3));
  expect(unnoticed).not.toHaveBeenCalled();
  process.off('unhandledRejection', unnoticed);
});

test.each([
  ['nothing', [], { last: undefined, avg: 0, min: 0, max: 0 }],
  ['the latest six of eight', [1, 2, 3, 4, 5, 6, 7, 8], { last: 8, avg: 6, min: 3, max: 8 }],
  ['halves upwards', [-2.5, 10.6], { last: 11, avg: 5, min: -2, max: 11 }],
])('statistics of %s', (_name, samples, stats) => {
  const buffer = new StatsBuffer(6);
  samples.forEach(sample => buffer.add(sample));
  expect(mapToAggregatedStats(buffer)).toEqual(stats);
  buffer.clear();
  buffer.add(4);
  expect(mapToAggregatedStats(buffer)).toEqual({ last: 4, avg: 4, min: 4, max: 4 });
});
