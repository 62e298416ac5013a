import { hostModules } from '../../shared/platform';
import { createActionListener } from '../../shared/store';
import { closeApp } from '../app-lifecycle';
import {
  conferenceFailed,
  conferenceKicked,
  conferenceLeft,
  joinConference,
  leaveConference,
} from '../conference';
import { deinitLocalTracks } from '../conference-local-tracks';
import { leaveMeeting } from './actions';

/** After any other failure the user may join again. */
const isOver = (action: unknown) =>
  leaveMeeting.match(action) ||
  conferenceLeft.match(action) ||
  conferenceKicked.match(action) ||
  (conferenceFailed.match(action) && action.payload.error.type === 'destroyed');

/** Nobody waits until the service has heard of it: on a bad line that takes its time. */
export const closeMeetingListener = createActionListener({
  trigger: isOver,
  effect: (_action, { dispatch, unsubscribe }) => {
    // There is one end, however many reasons come together.
    unsubscribe();
    dispatch(leaveConference());
    dispatch(deinitLocalTracks());
    dispatch(closeApp());
  },
});

/** The host has a button of its own, as in the phone's notice of a running call. */
export const hangUpFromHostListener = createActionListener({
  trigger: joinConference.fulfilled,
  effect: async (_action, { dispatch, take, cancelActiveListeners }) => {
    cancelActiveListeners();
    const removeListener = hostModules.ExternalApiModule.addListener('HANG_UP', () =>
      dispatch(leaveMeeting()),
    );
    try {
      await take(isOver);
    } finally {
      removeListener();
    }
  },
});

export const plainMeetingActionListeners = [closeMeetingListener, hangUpFromHostListener];
