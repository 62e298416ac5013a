import { isAnyOf } from '@reduxjs/toolkit';
import { createActionListener } from '../../shared/store';
import { closeApp } from '../app-lifecycle';
import { conferenceKicked, conferenceLeft, leaveConference } from '../conference';
import { deinitLocalTracks } from '../conference-local-tracks';
import { leaveMeeting } from './actions';

const isOver = isAnyOf(leaveMeeting, conferenceLeft, conferenceKicked);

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
