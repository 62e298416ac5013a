import { setAppContextLocalParticipantInfo } from './features/app-context';
import { setLaunchParams } from './features/app-lifecycle';
import type { LaunchParams } from './features/app-lifecycle';
import { initCodePush } from './features/codepush-integration';
import { setRoomLocalParticipantInfo } from './features/room';
import { NetworkManager, WebSocketManager } from './shared/api';
import { PermissionsManager } from './shared/permissions';
import { MeldoRtk } from './shared/rtk';
import { SoundPlayer } from './shared/sounds';
import { createAsyncThunk } from './shared/store';
import { createAbortError } from './shared/utilities';

/** Brings up what has to run before the room is joined, in this order. */
export const startApp = createAsyncThunk(
  'startApp',
  async (launchParams: LaunchParams, { dispatch, signal, extra: { getDependency } }) => {
    getDependency(PermissionsManager).start();
    getDependency(NetworkManager).start();
    getDependency(WebSocketManager).connect();
    await getDependency(MeldoRtk).init();
    // What follows would start features of a run that has ended meanwhile.
    if (signal.aborted) throw createAbortError();
    getDependency(SoundPlayer).preload();
    dispatch(setLaunchParams(launchParams));
    dispatch(setAppContextLocalParticipantInfo(launchParams.userInfo));
    dispatch(setRoomLocalParticipantInfo(launchParams.userInfo));
    dispatch(initCodePush());
  },
);
