/*
 * Reacts to conference actions with notices, sounds and the lowering of our own hand. The triggers
 * see the state after the reducers have run, so effects that need somebody who has just gone, or
 * an earlier count, read getOriginalState. Joins and leaves flagged as replacements stay silent in
 * both sound and notice. Notices are addressed by key, which lets a later action update or hide an
 * earlier one, and the end of the conference clears them.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { t } from '../../localization';
import { NavigationRef, ParticipantsRoutes } from '../../shared/navigation';
import { NotificationChannel, SnackbarChannel } from '../../shared/notices';
import type { Notice } from '../../shared/notices';
import { SoundPlayer } from '../../shared/sounds';
import type { SoundName } from '../../shared/sounds';
import { createActionListener } from '../../shared/store';
import type { ListenerApi } from '../../shared/store';
import {
  dominantSpeakerChanged,
  localHandLowered,
  participantKicked,
  remoteParticipantJoined,
  remoteParticipantLeft,
  remoteParticipantUpdated,
  setRemoteParticipants,
} from './actions';
import { toggleRaiseHand } from './asyncActions';
import { forwardConferenceEventsListener } from './forwardConferenceEvents';
import { createPeopleNotice } from './peopleNotice';
import {
  localParticipantIdSelector,
  localParticipantRaisedHandSelector,
  raisedHandsCountSelector,
  remoteParticipantByIdSelector,
  remoteParticipantsSelector,
} from './selectors';
import { isConferenceTerminated } from './termination';

/**
 * Hand and people notices speak of a conference that is over by now, so both channels are emptied
 * whichever way it ended.
 */
export const clearNotificationsOnConferenceTerminatedListener = createActionListener({
  trigger: isConferenceTerminated,
  effect: (_action, { getDependency }) => {
    getDependency(NotificationChannel).clear();
    getDependency(SnackbarChannel).clear();
  },
});

export const handleLocalHandLoweredListener = createActionListener({
  // The slice does not handle localHandLowered, so the state still shows the hand as raised here.
  // It goes down there once toggleRaiseHand is fulfilled, and a hand that is already down sends no
  // request.
  trigger: (action, state) =>
    localHandLowered.match(action) && localParticipantRaisedHandSelector(state),
  effect: (_action, { dispatch }) => void dispatch(toggleRaiseHand(false)),
});

/** Whoever speaks has had the turn. */
export const lowerRaisedHandOnDominantListener = createActionListener({
  // When nobody is dominant the id is null, which never equals our own id, a string or undefined.
  trigger: (action, state) =>
    dominantSpeakerChanged.match(action) &&
    action.payload.participantId === localParticipantIdSelector(state) &&
    localParticipantRaisedHandSelector(state),
  effect: (_action, { dispatch }) => void dispatch(toggleRaiseHand(false)),
});

/** People often come and go together: the sound follows the last of them. */
const playOnceQuiet =
  (sound: SoundName) =>
  async (
    _action: unknown,
    { cancelActiveListeners, delay, getDependency }: ListenerApi,
  ): Promise<void> => {
    // Only earlier runs of the same listener are cancelled, so a leave does not silence the sound
    // of a join.
    cancelActiveListeners();
    // Cancelling rejects this wait, so the line after it is not reached. With joins at 0 and 1000
    // ms, the first run is dropped and one sound plays at 2500 ms.
    await delay(1500);
    getDependency(SoundPlayer).play(sound);
  };

export const playParticipantJoinedSoundListener = createActionListener({
  // Entering a conference with people in it sounds like a join too; an empty list makes no sound.
  trigger: (action: UnknownAction) =>
    (remoteParticipantJoined.match(action) && !action.payload.isReplacing) ||
    (setRemoteParticipants.match(action) && action.payload.participants.length > 0),
  effect: playOnceQuiet('participantJoined'),
});

export const playParticipantLeftSoundListener = createActionListener({
  trigger: (action: UnknownAction) =>
    remoteParticipantLeft.match(action) && !action.payload.isReplaced,
  effect: playOnceQuiet('participantLeft'),
});

/**
 * Created once for the module, because the notice keeps its running count between calls. Leaves
 * have their own key and count, so two joins and one leave make two notices, not one of three.
 */
const showJoinedNotice = createPeopleNotice(
  'participant-joined',
  'conference_notifications.participant_joined_title',
);

export const showParticipantJoinedNotificationListener = createActionListener({
  trigger: remoteParticipantJoined,
  effect: ({ payload: { participant, isReplacing } }, api) => {
    if (!isReplacing) showJoinedNotice(participant, api);
  },
});

export const showParticipantKickedNotificationListener = createActionListener({
  trigger: participantKicked,
  effect: ({ payload: { kickedId, isReplaced } }, { getOriginalState, getDependency }) => {
    if (isReplaced) return;
    // The kick event carries only an id, so the name comes from the state. If the participant is
    // not known there, the notice appears without a description.
    const participant = remoteParticipantByIdSelector(getOriginalState(), kickedId);
    getDependency(NotificationChannel).show({
      key: 'participant-kicked',
      content: {
        title: t('conference_notifications.participant_kicked_title'),
        description: participant?.displayName || undefined,
      },
      media: { kind: 'icon', icon: 'people/aUser_remove', color: 'error' },
    });
  },
});

const showLeftNotice = createPeopleNotice(
  'participant-left',
  'conference_notifications.participant_left_title',
);

export const showParticipantLeftNotificationListener = createActionListener({
  trigger: remoteParticipantLeft,
  effect: ({ payload: { participantId, isReplaced } }, api) => {
    // The reducer has already deleted this participant, so only the state before the action still
    // has the name and avatar.
    const participant = remoteParticipantByIdSelector(api.getOriginalState(), participantId);
    if (participant && !isReplaced) showLeftNotice(participant, api);
  },
});

const HAND_RAISED = 'hand-raised';

export const showRaisedHandNotificationListener = createActionListener({
  // The count includes our own hand, but raising or lowering it does not fire this, since only
  // remote updates and leaves are matched. Comparing counts filters out updates that change
  // something else, such as a name.
  trigger: (action, state, previousState) =>
    (remoteParticipantUpdated.match(action) || remoteParticipantLeft.match(action)) &&
    raisedHandsCountSelector(state) !== raisedHandsCountSelector(previousState),
  effect: (_action, { getState, getOriginalState, getDependency }) => {
    const state = getState();
    const channel = getDependency(NotificationChannel);
    const count = raisedHandsCountSelector(state);
    if (count === 0) {
      channel.hide(HAND_RAISED);
      return;
    }
    // The first in order of arrival, used only when a single hand is up. If that hand is ours,
    // nobody is found and the description stays empty: two hands, theirs and ours, become one when
    // they lower theirs.
    const first = remoteParticipantsSelector(state).find(({ raisedHand }) => raisedHand);
    const notice: Notice = {
      key: HAND_RAISED,
      kind: 'action',
      content: {
        title: t('legacy.notify.handRaised'),
        description:
          count > 1 ? t('shared.participants', { count }) : first?.displayName || undefined,
      },
      media: { kind: 'icon', icon: 'people/aHand2' },
      action: {
        label: t('legacy.notify.look'),
        // The navigator is looked up at the press, not when the notice is built.
        onPress: () =>
          void getDependency(NavigationRef).navigate(ParticipantsRoutes.ParticipantList),
      },
    };
    // A hand that went down is no news.
    if (count > raisedHandsCountSelector(getOriginalState())) channel.show(notice);
    else channel.update(notice);
  },
});

export const conferenceActionListeners = [
  clearNotificationsOnConferenceTerminatedListener,
  forwardConferenceEventsListener,
  handleLocalHandLoweredListener,
  lowerRaisedHandOnDominantListener,
  playParticipantJoinedSoundListener,
  playParticipantLeftSoundListener,
  showParticipantJoinedNotificationListener,
  showParticipantKickedNotificationListener,
  showParticipantLeftNotificationListener,
  showRaisedHandNotificationListener,
];
