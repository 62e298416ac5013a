/*
 * Wraps the room requests of MeldoApi in thunks, so that their outcome reaches the store and the
 * listeners as actions. The API comes from extra.getDependency at call time. The fetches take what
 * they need as an argument, while assignModerator reads the room name from the state.
 */
import { MeldoApi } from '../../shared/api';
import { createAsyncThunk } from '../../shared/store';
import { roomNameSelector } from './selectors';

export const fetchRoom = createAsyncThunk('room/fetchRoom', (roomName: string, { extra }) =>
  extra.getDependency(MeldoApi).conference.fetchRoomById(roomName),
);

export const fetchRoomLimit = createAsyncThunk(
  'room/fetchRoomLimit',
  (roomName: string, { extra }) =>
    extra.getDependency(MeldoApi).conference.fetchRoomLimit(roomName),
);

export const fetchClusterRegion = createAsyncThunk(
  'room/fetchClusterRegion',
  (_arg: void, { extra }) => extra.getDependency(MeldoApi).conference.fetchClusterRegions(),
);

export const assignModerator = createAsyncThunk(
  'room/assignModerator',
  async (
    { userKey, anonymousId }: { userKey?: string; anonymousId?: string },
    { getState, extra },
  ) => {
    const roomName = roomNameSelector(getState());
    // userKey wins when both are given; with neither, the thunk is rejected before a request is
    // made.
    const participantId = userKey ?? anonymousId;
    if (!roomName || !participantId) {
      throw new Error('assignModerator: roomName or participant id is missing');
    }
    return extra.getDependency(MeldoApi).roomSettings.addModerator(participantId, roomName);
  },
);
