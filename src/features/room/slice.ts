/*
 * Keeps the room, its limit, the cluster's region and the local participant in the store. A whole
 * room arrives by a push, a fetch or a moderator's assignment, and all three go through
 * receiveRoom; a settings update is merged into the room already held. maskRoom turns this state
 * into what a report may carry.
 */
import { createSlice, original } from '@reduxjs/toolkit';
import type { PayloadAction } from '@reduxjs/toolkit';
import type { Room, RoomLimit } from '../../shared/api';
import { masked } from '../../shared/reporting';
import { reuseEqualParts } from '../../shared/utilities';
import type { LocalParticipantInfo } from '../app-context';
import { assignModerator, fetchClusterRegion, fetchRoom, fetchRoomLimit } from './asyncActions';

interface RoomState {
  /** With every field that the service sent: settings are saved by sending it all back. */
  room?: Room;
  roomLimit?: RoomLimit;
  /** Of the service's cluster. */
  region?: string;
  localParticipant?: LocalParticipantInfo;
}

const initialState: RoomState = {};

// The room is read again after every push and reconnection, and mostly little has changed.
const receiveRoom = (state: RoomState, { payload }: PayloadAction<Room>) => {
  // Compares with the plain object behind the draft and keeps the parts that are equal, so an
  // unchanged room stays the same reference and memoised selectors need not run again.
  state.room = reuseEqualParts(original(state)?.room, payload);
};

export const roomSlice = createSlice({
  name: 'room',
  initialState,
  reducers: {
    roomReceived: receiveRoom,
    // Ignored until a room is there. The merge is shallow: a payload of { moderators: [] } empties
    // that list and leaves the other fields alone.
    roomSettingsUpdateReceived({ room }, { payload }: PayloadAction<Partial<Room>>) {
      if (room) Object.assign(room, payload);
    },
    setRoomLocalParticipantInfo(
      state,
      { payload }: PayloadAction<LocalParticipantInfo | undefined>,
    ) {
      state.localParticipant = payload;
    },
  },
  extraReducers: builder =>
    builder
      .addCase(fetchRoom.fulfilled, receiveRoom)
      .addCase(assignModerator.fulfilled, receiveRoom)
      .addCase(fetchRoomLimit.fulfilled, (state, { payload }) => {
        state.roomLimit = payload;
      })
      .addCase(fetchClusterRegion.fulfilled, (state, { payload }) => {
        state.region = payload?.region;
      }),
});

export const { roomReceived, roomSettingsUpdateReceived, setRoomLocalParticipantInfo } =
  roomSlice.actions;

/**
 * Lists of people shrink to their lengths, and halls keep their ids but not their users. Whatever
 * is not named here goes out as it is, so a new field with personal data or a secret has to be
 * added.
 */
export const maskRoom = ({ room, localParticipant, ...state }: RoomState) => ({
  ...state,
  localParticipant: masked(localParticipant),
  room: room && {
    ...room,
    pinCode: masked(room.pinCode),
    sipSettings: masked(room.sipSettings),
    roomStream: masked(room.roomStream),
    moderators: room.moderators?.length,
    anonymousModerators: room.anonymousModerators?.length,
    onlineUsers: room.onlineUsers?.length,
    sessionHalls: room.sessionHalls?.map(hall => ({ ...hall, users: hall.users?.length })),
  },
});
