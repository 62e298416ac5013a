/*
 * Joins the conference meant for this user: the target id, the room name and the user's own
 * participant info are read from the store and handed to joinConference.
 */
import { createAsyncThunk } from '../../shared/store';
import { meldoRtkLocalParticipantInfoSelector } from '../app-context';
import { joinConference } from '../conference';
import { roomNameSelector } from '../room';
import { targetConferenceIdSelector } from '../session-halls';

export const joinMeeting = createAsyncThunk(
  'plain-meeting/joinMeeting',
  async (_arg: void, { dispatch, getState }) => {
    const state = getState();
    const conferenceId = targetConferenceIdSelector(state);
    const roomName = roomNameSelector(state);
    // Thrown inside the thunk, this ends it as rejected before joinConference is dispatched.
    if (!conferenceId || !roomName) throw new Error('joinMeeting: the room is missing');
    const participant = meldoRtkLocalParticipantInfoSelector(state) ?? {};
    await dispatch(joinConference({ conferenceId, roomName, participant }));
  },
);
