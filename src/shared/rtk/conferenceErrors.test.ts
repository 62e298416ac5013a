/*
 * Runs known codes, an unknown code and a foreign error through mapToConferenceError and checks
 * the plain objects that come out.
 */
import { VantroConferenceErrors, VantroConnectionErrors } from '../../../vantro-client/errors';
import { createAbortError } from '../utilities';
import {
  MeldoRtkConferenceError,
  isConferenceError,
  mapToConferenceError,
} from './conferenceErrors';

const abortError = createAbortError();

test.each([
  [
    new MeldoRtkConferenceError(VantroConferenceErrors.CONFERENCE_MAX_USERS, ['full']),
    { type: 'roomFull', reason: 'full' },
  ],
  [
    new MeldoRtkConferenceError(VantroConnectionErrors.PASSWORD_REQUIRED, [5]),
    { type: 'passwordRequired' },
  ],
  [new MeldoRtkConferenceError('conference.new'), { type: 'unknown', cause: 'conference.new' }],
  [abortError, { type: 'unknown', cause: abortError }],
])('%s in the state', (error, expected) => {
  const mapped = mapToConferenceError(error);
  expect({ ...mapped }).toMatchObject(expected);
  // toMatchObject lets extra keys pass, so the key lists are compared too: a reason made of the 5,
  // or a cause beside a known type, would fail here.
  expect(Object.keys(mapped)).toEqual(Object.keys(expected));
  // The row's literal looks the same but lacks the symbol, so the guard refuses it.
  expect([isConferenceError(mapped), isConferenceError(expected)]).toEqual([true, false]);
});
