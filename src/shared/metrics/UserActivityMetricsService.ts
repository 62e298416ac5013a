import type { MeldoApi, UserActivity } from '../api';
import { ignoreUnhandledRejection } from '../utilities';

export type ToggleActivityType = Exclude<UserActivity['$type'], 'GotoRoom'>;

interface ToggleActivity {
  type: ToggleActivityType;
  value: boolean;
  roomName: string;
}

/** Tells the service who enters a room and switches what. Nobody sees it fail. */
export class UserActivityMetricsService {
  private readonly lastSentToggleValues = new Map<string, boolean>();

  constructor(private readonly meldoApi: MeldoApi) {}

  /** From now on each switch is told anew, whatever was last told of it. */
  catchGoToRoomActivity({
    roomName,
    cameraEnabled,
    micEnabled,
  }: {
    roomName: string;
    cameraEnabled: boolean;
    micEnabled: boolean;
  }) {
    this.lastSentToggleValues.clear();
    const timestamp = new Date().toISOString();
    this.send({ $type: 'GotoRoom', timestamp, roomName, cameraEnabled, micEnabled });
  }

  catchToggleActivity({ type, value, roomName }: ToggleActivity) {
    if (this.lastSentToggleValues.get(type) === value) return;
    const event = mapUserActivityToActivityEvent(type, value, roomName);
    if (!event) return;
    this.lastSentToggleValues.set(type, value);
    this.send(event);
  }

  send(event: UserActivity) {
    ignoreUnhandledRejection(this.meldoApi.userActivities.postUserActivity(event));
  }
}

/** Nothing for what is no switch. */
export function mapUserActivityToActivityEvent(
  type: string,
  value: boolean,
  roomName: string,
): UserActivity | undefined {
  const timestamp = new Date().toISOString();
  switch (type) {
    case 'HandStateChanged':
      return { $type: type, timestamp, roomName, raised: value };
    case 'MicStateChanged':
    case 'CameraStateChanged':
    case 'ScreenShareStateChanged':
      return { $type: type, timestamp, roomName, enabled: value };
  }
}
