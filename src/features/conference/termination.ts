import { isAnyOf } from '@reduxjs/toolkit';
import { isConferenceError } from '../../shared/rtk';
import { isAbortError } from '../../shared/utilities';
import { conferenceFailed, conferenceKicked, conferenceLeft } from './actions';
import { leaveConference } from './asyncActions';

/** What lives for one conference ends with the first of these. */
export const isConferenceTerminated = isAnyOf(
  leaveConference.fulfilled,
  conferenceLeft,
  conferenceFailed,
  conferenceKicked,
);

/** Tells a join that was given up from one that failed. */
export const isConferenceAbortError = (error: unknown): boolean =>
  isAbortError(error) || (isConferenceError(error) && isAbortError(error.cause));
