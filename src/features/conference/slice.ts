/*
 * Holds the state of the current conference: its phase, the people in it, their tracks and who
 * speaks. A join moves from 'connecting' to 'joined', 'failed' or 'idle', and answers are accepted
 * only for the request that is still pending. Events then keep the id lists, which carry order, in
 * step with the records, which carry data, so both must be changed together. Any end replaces the
 * whole state with the initial one plus the way it ended. Reducers work on Immer drafts, which is
 * why the helpers change arrays and records in place.
 */
import { createSlice } from '@reduxjs/toolkit';
import type {
  ConferenceError,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
} from '../../shared/rtk';
import {
  conferenceFailed,
  conferenceKicked,
  conferenceLeft,
  dominantSpeakerChanged,
  remoteParticipantJoined,
  remoteParticipantLeft,
  remoteParticipantUpdated,
  remoteTrackAdded,
  remoteTrackRemoved,
  remoteTrackUpdated,
  setRemoteParticipants,
  setRemoteTracks,
} from './actions';
import { joinConference, leaveConference, toggleRaiseHand } from './asyncActions';
import type { LocalRaisedHand } from './asyncActions';
import { isAudioTrack, isScreenShareTrack } from './trackKinds';

export type ConferenceState =
  /** Also after a join that was given up. */
  | { type: 'idle' }
  | { type: 'connecting'; state: { conferenceId: string; requestId: string } }
  | { type: 'joined' }
  | { type: 'failed'; state: { conferenceId: string; error: ConferenceError } }
  | { type: 'left' }
  | { type: 'kicked'; state: { conferenceId: string; initiatorId: string; reason?: string } };

type ById<Value> = Record<string, Value>;

/**
 * The optional fields are missing from the initial state, so returning to it also clears them.
 */
interface ConferenceSliceState {
  conferenceState: ConferenceState;
  /** Of the joined conference, as is our own id there. */
  conferenceId?: string;
  localParticipantId?: string;
  localRaisedHand?: LocalRaisedHand;
  /** In the order in which they came. */
  remoteParticipantIds: string[];
  remoteParticipants: ById<MeldoRtkRemoteParticipant>;
  /** By participant, then by track. */
  remoteAudioTracks: ById<ById<MeldoRtkRemoteTrack>>;
  remoteCameraTracks: ById<MeldoRtkRemoteTrack>;
  remoteScreenShareTracks: ById<MeldoRtkRemoteTrack>;
  /** The newest track last. A record can't keep an order: ids that are numbers go first there. */
  remoteCameraParticipantIds: string[];
  remoteScreenShareParticipantIds: string[];
  /** It may be us. */
  dominantSpeakerId: string | null;
  /** Who spoke last, the latest first. */
  remoteRecentParticipants: string[];
}

export const conferenceSliceInitialState: ConferenceSliceState = {
  conferenceState: { type: 'idle' },
  remoteParticipantIds: [],
  remoteParticipants: {},
  remoteAudioTracks: {},
  remoteCameraTracks: {},
  remoteScreenShareTracks: {},
  remoteCameraParticipantIds: [],
  remoteScreenShareParticipantIds: [],
  dominantSpeakerId: null,
  remoteRecentParticipants: [],
};

const MAX_RECENT_PARTICIPANTS = 10;

export const conferenceSlice = createSlice({
  name: 'conference',
  initialState: conferenceSliceInitialState,
  reducers: {},
  // The slice defines no actions of its own; it answers those of the feature and its thunks.
  extraReducers: builder =>
    builder
      .addCase(joinConference.pending, (state, { meta: { arg, requestId } }) => {
        const { conferenceId } = arg;
        // A newer join overwrites the requestId. If r2 starts while r1 is pending, a late answer
        // to r1 no longer matches and changes nothing.
        state.conferenceState = { type: 'connecting', state: { conferenceId, requestId } };
      })
      .addCase(joinConference.fulfilled, (state, { payload, meta: { arg, requestId } }) => {
        if (!isConnecting(state, requestId)) return;
        state.conferenceState = { type: 'joined' };
        state.conferenceId = arg.conferenceId;
        // The join thunk resolves to our own participant id.
        state.localParticipantId = payload;
        // A hand that was on its way up when the conference before ended.
        delete state.localRaisedHand;
      })
      .addCase(joinConference.rejected, (state, { error, meta: { aborted, arg, requestId } }) => {
        if (!isConnecting(state, requestId)) return;
        const { conferenceId } = arg;
        // A join given up on purpose is no failure, so it goes back to 'idle' and keeps no error.
        state.conferenceState = aborted
          ? { type: 'idle' }
          : { type: 'failed', state: { conferenceId, error } };
      })
      .addCase(leaveConference.fulfilled, () => end({ type: 'left' }))
      .addCase(conferenceLeft, () => end({ type: 'left' }))
      .addCase(conferenceFailed, (_state, { payload }) => end({ type: 'failed', state: payload }))
      .addCase(conferenceKicked, (_state, { payload }) => end({ type: 'kicked', state: payload }))
      .addCase(toggleRaiseHand.fulfilled, (state, { payload }) => {
        // Our hand changes only with the answer to the request, so until then the selectors show
        // the old position.
        state.localRaisedHand = payload;
      })
      .addCase(setRemoteParticipants, (state, { payload: { participants } }) => {
        // The list replaces whoever was there, and its order becomes the order of arrival.
        state.remoteParticipantIds = participants.map(({ id }) => id);
        state.remoteParticipants = Object.fromEntries(
          participants.map(participant => [participant.id, participant]),
        );
      })
      .addCase(remoteParticipantJoined, (state, { payload: { participant } }) => {
        const { id } = participant;
        // A repeated join of a known id refreshes the record but keeps the person's place, so
        // nobody is listed twice.
        if (!state.remoteParticipantIds.includes(id)) state.remoteParticipantIds.push(id);
        state.remoteParticipants[id] = participant;
      })
      .addCase(remoteParticipantUpdated, (state, { payload: { participant } }) => {
        // The id list is left alone, so an update does not move anybody.
        state.remoteParticipants[participant.id] = participant;
      })
      .addCase(remoteParticipantLeft, (state, { payload: { participantId } }) => {
        // Every record and list that can hold the id is cleaned here, without waiting for track
        // removals. A new field keyed by participant has to be added too.
        delete state.remoteParticipants[participantId];
        delete state.remoteAudioTracks[participantId];
        delete state.remoteCameraTracks[participantId];
        delete state.remoteScreenShareTracks[participantId];
        remove(state.remoteParticipantIds, participantId);
        remove(state.remoteCameraParticipantIds, participantId);
        remove(state.remoteScreenShareParticipantIds, participantId);
        remove(state.remoteRecentParticipants, participantId);
        if (state.dominantSpeakerId === participantId) state.dominantSpeakerId = null;
      })
      .addCase(dominantSpeakerChanged, (state, { payload: { participantId } }) => {
        state.dominantSpeakerId = participantId;
        // Silence and our own voice change the dominant speaker but not the recent list, which
        // holds remote people only.
        if (!participantId || participantId === state.localParticipantId) return;
        // Taken out before being put in front, so an id appears once: with a, b in the list, b
        // speaking gives b, a.
        remove(state.remoteRecentParticipants, participantId);
        state.remoteRecentParticipants.unshift(participantId);
        // Cuts off everything from index 10, so an eleventh speaker pushes out the one who has
        // been quiet longest.
        state.remoteRecentParticipants.splice(MAX_RECENT_PARTICIPANTS);
      })
      .addCase(setRemoteTracks, (state, { payload: { tracks } }) => {
        // Emptied first, because placeTrack only adds to or replaces what is there. The tracks
        // then go in one by one, in the order given.
        state.remoteAudioTracks = {};
        state.remoteCameraTracks = {};
        state.remoteScreenShareTracks = {};
        state.remoteCameraParticipantIds = [];
        state.remoteScreenShareParticipantIds = [];
        for (const track of tracks) placeTrack(state, track);
      })
      .addCase(remoteTrackAdded, (state, { payload: { track } }) => placeTrack(state, track))
      .addCase(remoteTrackUpdated, (state, { payload: { track } }) => placeTrack(state, track))
      .addCase(remoteTrackRemoved, (state, { payload: { track } }) => removeTrack(state, track)),
});

/** Nothing is left of the conference but how it ended. */
const end = (conferenceState: ConferenceState): ConferenceSliceState => ({
  ...conferenceSliceInitialState,
  conferenceState,
});

/** The answer to a join that was given up comes late, maybe into a new join of the same conference. */
const isConnecting = ({ conferenceState }: ConferenceSliceState, requestId: string) =>
  conferenceState.type === 'connecting' && conferenceState.state.requestId === requestId;

/**
 * Pairs each record with its list of owners, so that one piece of code serves both kinds and keeps
 * the two in step.
 */
const camera = { tracks: 'remoteCameraTracks', owners: 'remoteCameraParticipantIds' } as const;
const screenShare = {
  tracks: 'remoteScreenShareTracks',
  owners: 'remoteScreenShareParticipantIds',
} as const;

/** Each participant has one camera and one shared screen; a track can turn from one into the other. */
function placeTrack(state: ConferenceSliceState, track: MeldoRtkRemoteTrack) {
  const { participantId, trackId } = track;
  if (isAudioTrack(track)) {
    // A participant may have several audio tracks, so they are kept by trackId and a new one does
    // not push out another.
    (state.remoteAudioTracks[participantId] ??= {})[trackId] = track;
    return;
  }
  const [slot, otherSlot] = isScreenShareTrack(track)
    ? [screenShare, camera]
    : [camera, screenShare];
  // If this very track was in the other slot, it moves. With camera c1 held, c1 coming back as a
  // screen share empties the camera slot, while a new s1 leaves c1 in place.
  emptySlot(state, otherSlot, track);
  state[slot.tracks][participantId] = track;
  const owners = state[slot.owners];
  if (owners.at(-1) !== participantId) {
    remove(owners, participantId);
    owners.push(participantId);
  }
}

function removeTrack(state: ConferenceSliceState, track: MeldoRtkRemoteTrack) {
  if (isAudioTrack(track)) {
    const tracks = state.remoteAudioTracks[track.participantId];
    // Removing a track that is not there, or one of an unknown participant, does nothing.
    delete tracks?.[track.trackId];
    // An empty record is dropped, so the keys name only participants who have an audio track.
    if (tracks && isEmpty(tracks)) delete state.remoteAudioTracks[track.participantId];
    return;
  }
  // Both slots are tried, since the trackId decides which one is emptied; the other stays as it
  // is.
  emptySlot(state, camera, track);
  emptySlot(state, screenShare, track);
}

/** Unless it holds another track meanwhile. */
function emptySlot(
  state: ConferenceSliceState,
  { tracks, owners }: typeof camera | typeof screenShare,
  { participantId, trackId }: MeldoRtkRemoteTrack,
) {
  // If t2 has taken the place of t1, a late removal of t1 finds t2 here and leaves both the track
  // and its owner alone.
  if (state[tracks][participantId]?.trackId !== trackId) return;
  delete state[tracks][participantId];
  remove(state[owners], participantId);
}

const isEmpty = (record: object) => Object.keys(record).length === 0;

function remove(ids: string[], id: string) {
  const index = ids.indexOf(id);
  // Without this check an absent id would give index -1, and splice would take the last entry
  // instead.
  if (index >= 0) ids.splice(index, 1);
}

/**
 * Copies the state with the participant and track records cut down to their ids, so names, avatars
 * and track objects are left out. The other fields pass through unchanged, and a new record
 * holding such data needs its own line here.
 */
export const maskConference = (state: ConferenceSliceState) => ({
  ...state,
  remoteParticipants: Object.keys(state.remoteParticipants),
  remoteAudioTracks: Object.keys(state.remoteAudioTracks),
  remoteCameraTracks: Object.keys(state.remoteCameraTracks),
  remoteScreenShareTracks: Object.keys(state.remoteScreenShareTracks),
});
