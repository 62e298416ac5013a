import { createActionListener } from '../../shared/store';
import { closeApp } from '../app-lifecycle';
import { conferenceFailed, conferenceKicked, conferenceLeft, leaveConference } from '../conference';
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

export const plainMeetingActionListeners = [closeMeetingListener];
