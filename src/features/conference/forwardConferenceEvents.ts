/*
 * Ties the conference SDK to the store for as long as a conference lasts. A fulfilled join starts
 * the effect, which registers handlers that turn SDK events into actions, sounds or error reports,
 * then copies the people and tracks already present into the state. It then waits until an action
 * satisfies isConferenceTerminated, and removes its handlers on the way out. The slice and the
 * notice and sound listeners work from the actions dispatched here.
 */
import { SentryLogger } from '../../shared/reporting';
import { MeldoRtk, mapToConferenceError } from '../../shared/rtk';
import type { ConferenceErrorType } from '../../shared/rtk';
import { SoundPlayer } from '../../shared/sounds';
import { createActionListener } from '../../shared/store';
import {
  conferenceFailed,
  conferenceKicked,
  conferenceLeft,
  dominantSpeakerChanged,
  localHandLowered,
  participantKicked,
  remoteParticipantJoined,
  remoteParticipantLeft,
  remoteParticipantUpdated,
  remoteTrackAdded,
  remoteTrackRemoved,
  remoteTrackUpdated,
  setRemoteParticipants,
  setRemoteTracks,
} from './actions';
import { joinConference } from './asyncActions';
import { isConferenceTerminated } from './termination';

/** The service means these ends: nothing is broken. */
const orderlyFailures: readonly ConferenceErrorType[] = [
  'destroyed',
  'passwordRequired',
  'authenticationRequired',
  'displayNameRequired',
  'accessDenied',
  'roomFull',
];

/** From a join on, the state follows the conference until it ends. */
export const forwardConferenceEventsListener = createActionListener({
  trigger: joinConference.fulfilled,
  effect: async (_action, { dispatch, getDependency, cancelActiveListeners, take }) => {
    // A run left over from an earlier join is cancelled: its take rejects and its finally block
    // removes its handlers. Otherwise two sets of handlers could dispatch the same event twice.
    cancelActiveListeners();
    const rtk = getDependency(MeldoRtk);
    // These methods are called apart from rtk, so they must work without this.
    const { addConferenceEventListener, addRemoteParticipantEventListener } = rtk;
    const { addRemoteTrackEventListener } = rtk;
    const removers = [
      addRemoteParticipantEventListener('remoteParticipant.joined', event =>
        dispatch(remoteParticipantJoined(event)),
      ),
      addRemoteParticipantEventListener('remoteParticipant.updated', event =>
        dispatch(remoteParticipantUpdated(event)),
      ),
      addRemoteParticipantEventListener('remoteParticipant.left', event =>
        dispatch(remoteParticipantLeft(event)),
      ),
      addRemoteTrackEventListener('remoteTrack.added', event => dispatch(remoteTrackAdded(event))),
      addRemoteTrackEventListener('remoteTrack.updated', event =>
        dispatch(remoteTrackUpdated(event)),
      ),
      addRemoteTrackEventListener('remoteTrack.removed', event =>
        dispatch(remoteTrackRemoved(event)),
      ),
      addConferenceEventListener('conference.dominantSpeakerChanged', event =>
        dispatch(dominantSpeakerChanged(event)),
      ),
      addConferenceEventListener('conference.connectionInterrupted', () =>
        getDependency(SoundPlayer).play('connectionInterrupted'),
      ),
      addConferenceEventListener('conference.left', () => dispatch(conferenceLeft())),
      addConferenceEventListener('conference.failed', ({ conferenceId, error }) => {
        // An orderly end skips only the report and the sound. It still reaches the state as a
        // failure below, so a full room ends as 'failed' with its error.
        if (!orderlyFailures.includes(error.type)) {
          SentryLogger.logError(new Error(`conference.failed: ${error.type}`), error);
          getDependency(SoundPlayer).play('connectionLost');
        }
        // The state gets the mapped error, while the report above gets the raw one.
        dispatch(conferenceFailed({ conferenceId, error: mapToConferenceError(error) }));
      }),
      addConferenceEventListener('conference.error', ({ error }) => SentryLogger.logError(error)),
      addConferenceEventListener('conference.kicked', event => dispatch(conferenceKicked(event))),
      addConferenceEventListener('conference.participantKicked', event =>
        dispatch(participantKicked(event)),
      ),
      addConferenceEventListener('conference.localHandLoweredByRemote', () =>
        dispatch(localHandLowered()),
      ),
    ];
    try {
      // Who came before the join is in no event, and nobody can come between these lines.
      dispatch(setRemoteParticipants({ participants: rtk.getRemoteParticipants() }));
      // Replaces all track records in the slice, so nothing from an earlier conference stays among
      // them.
      dispatch(setRemoteTracks({ tracks: rtk.getRemoteTracks() }));
      // No timeout is given: the effect stays suspended here for the whole conference, and the
      // handlers live exactly as long.
      await take(isConferenceTerminated);
    } finally {
      for (const remove of removers) remove();
    }
  },
});
