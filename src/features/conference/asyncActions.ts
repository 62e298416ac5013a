/*
 * Wraps the engine's conference calls in thunks, so that their progress and results reach the
 * store as actions. The engine and the service come from `extra.getDependency`, where a test can
 * replace them. Raising a hand is the one operation with several steps: it asks for the time,
 * counts an order number, tells the engine and returns what it sent.
 */
import { MeldoApi } from '../../shared/api';
import { MeldoRtk, mapToConferenceError } from '../../shared/rtk';
import type { ConferenceError, MeldoRtkJoinArgs } from '../../shared/rtk';
import { createAsyncThunk } from '../../shared/store';
import { promiseWithTimeout } from '../../shared/utilities';
import { conferenceEstablished, conferenceJoinInProgress } from './actions';
import { nextRaisedHandOrderSelector } from './selectors';

/** Gives our id in the conference. */
export const joinConference = createAsyncThunk.withTypes<{
  /**
   * Goes with `serializeError` below: a rejected join carries a `ConferenceError`, not the
   * toolkit's general error.
   */
  serializedErrorType: ConferenceError;
}>()(
  'conference/joinConference',
  (args: MeldoRtkJoinArgs, { dispatch, signal, extra }): Promise<string> => {
    const { conferenceId } = args;
    const callbacks = {
      onConnectionEstablished: () => dispatch(conferenceEstablished({ conferenceId })),
      onJoinInProgress: () => dispatch(conferenceJoinInProgress({ conferenceId })),
    };
    // The signal lets an `abort()` of the thunk reach the engine.
    return extra.getDependency(MeldoRtk).joinConference(args, callbacks, signal);
  },
  { serializeError: mapToConferenceError },
);

export const leaveConference = createAsyncThunk(
  'conference/leaveConference',
  (_arg: void, { extra }) => extra.getDependency(MeldoRtk).leaveConference(),
);

export interface LocalRaisedHand {
  handRaised: boolean;
  /**
   * Set only when the hand goes up.
   */
  handRaiseOrder?: number;
  /** The service's time, in milliseconds since the epoch. */
  serverTimestamp?: number;
}

/** A request that went out over a lost network can take half a minute to fail. */
const SERVER_TIME_TIMEOUT_MS = 5_000;

export const toggleRaiseHand = createAsyncThunk(
  'conference/toggleRaiseHand',
  async (handRaised: boolean, { getState, extra }): Promise<LocalRaisedHand> => {
    const { getDependency } = extra;
    const hand: LocalRaisedHand = { handRaised };
    if (handRaised) {
      // Without the service's time the order number alone gives the hand its place.
      const { time } = getDependency(MeldoApi);
      // A failure and a timeout both end as undefined, so the hand goes up after five seconds at
      // the latest.
      const answer = await promiseWithTimeout(time.fetchServerTime(), SERVER_TIME_TIMEOUT_MS).catch(
        () => undefined,
      );
      hand.serverTimestamp = answer?.serverTimestamp;
      // Read after the wait, so that hands raised in the meantime count. With 7 and 9 already up,
      // ours gets 10.
      hand.handRaiseOrder = nextRaisedHandOrderSelector(getState());
    }
    // Lowering a hand skips the steps above and sends false with two undefined values.
    getDependency(MeldoRtk).setRaisedHand(handRaised, hand.handRaiseOrder, hand.serverTimestamp);
    return hand;
  },
);

/** For moderators. */
export const muteParticipant = createAsyncThunk(
  'conference/muteParticipant',
  (participantId: string, { extra }) =>
    extra.getDependency(MeldoRtk).muteParticipant(participantId),
);

/** For moderators. */
export const kickParticipant = createAsyncThunk(
  'conference/kickParticipant',
  (participantId: string, { extra }) =>
    extra.getDependency(MeldoRtk).kickParticipant(participantId),
);
