import { setAppContextLocalParticipantInfo } from './features/app-context';
import { setLaunchParams } from './features/app-lifecycle';
import type { LaunchParams } from './features/app-lifecycle';
import { initCodePush } from './features/codepush-integration';
import { setRoomLocalParticipantInfo } from './features/room';
import { NetworkManager, WebSocketManager } from './shared/api';
import { PermissionsManager } from './shared/permissions';
import { createAsyncThunk } from './shared/store';

/** Brings up what has to run before the room is joined, in this order. */
export const startApp = createAsyncThunk(
  'startApp',
  async (launchParams: LaunchParams, { dispatch, extra: { getDependency } }) => {
    getDependency(PermissionsManager).start();
    getDependency(NetworkManager).start();
    getDependency(WebSocketManager).connect();
    dispatch(setLaunchParams(launchParams));
    dispatch(setAppContextLocalParticipantInfo(launchParams.userInfo));
    dispatch(setRoomLocalParticipantInfo(launchParams.userInfo));
    dispatch(initCodePush());
  },
);
