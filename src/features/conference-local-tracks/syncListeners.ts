/*
 * Turns changes of mode, app state and room policy into operations on the user's own tracks.
 * Audio-only, background and on-the-go each switch the camera off and on again under their own
 * source, which keeps them apart from the user's choice. The policy listeners only mute or stop,
 * and they act on the state as it is after the change.
 */
import { MeldoInputPolicyEnum } from '../../shared/api';
import { createActionListener } from '../../shared/store';
import type { AppDispatch, RootState } from '../../shared/store';
import { appInBackgroundSelector } from '../app-lifecycle';
import { setAudioOnly } from '../audio-only';
import { setOnTheGo } from '../on-the-go';
import {
  roomAudioPolicySelector,
  roomScreenSharePolicySelector,
  roomVideoPolicySelector,
  screenShareIsForbiddenByPolicySelector,
  userIsModeratorSelector,
} from '../room';
import { muteLocalTrack, stopScreenSharing, unmuteLocalTrack } from './asyncActions';
import type { MediaMuteSource, MutableMediaType } from './mediaState';
import { hasScreenShareTrackSelector } from './selectors';

/**
 * Makes a trigger that compares by identity. The selector must give the same value for an
 * unchanged state; one that builds a new object each time would fire on every action.
 */
const changes =
  (selector: (state: RootState) => unknown) =>
  (_action: unknown, state: RootState, previousState: RootState) =>
    selector(state) !== selector(previousState);

/** For a mode in which the camera is off. */
function forceVideoMute(isOn: boolean, source: MediaMuteSource, dispatch: AppDispatch) {
  const wish = { mediaType: 'video', source } as const;
  if (isOn) dispatch(muteLocalTrack(wish));
  else dispatch(unmuteLocalTrack(wish));
}

export const syncAudioOnlyForcedVideoMuteListener = createActionListener({
  trigger: setAudioOnly,
  effect: ({ payload }, { dispatch }) => forceVideoMute(payload, 'audioOnly', dispatch),
});

export const syncBackgroundForcedVideoMuteListener = createActionListener({
  trigger: changes(appInBackgroundSelector),
  // Whatever action made the difference, its payload is of no use here, so the mode is read from
  // the state.
  effect: (_action, { dispatch, getState }) =>
    forceVideoMute(appInBackgroundSelector(getState()), 'appState', dispatch),
});

export const syncOnTheGoForcedVideoMuteListener = createActionListener({
  trigger: setOnTheGo,
  effect: ({ payload }, { dispatch }) => forceVideoMute(payload, 'onTheGo', dispatch),
});

/** A policy binds everybody but moderators. Lifting it turns nothing on: that is for the person. */
const syncPolicyMute = (
  mediaType: MutableMediaType,
  policySelector: (state: RootState) => string | undefined,
) =>
  createActionListener({
    trigger: changes(policySelector),
    effect: (_action, { dispatch, getState }) => {
      const state = getState();
      const isDisabled = policySelector(state) === MeldoInputPolicyEnum.Disabled;
      // The trigger also fires when a policy is lifted, and then this returns.
      if (!isDisabled || userIsModeratorSelector(state)) return;
      // With the source 'user' the slice records the mute as the person's own choice, so the wish
      // stays 'muted' after the policy is lifted.
      dispatch(muteLocalTrack({ mediaType, source: 'user' }));
    },
  });

export const syncAudioPolicyMuteListener = syncPolicyMute('audio', roomAudioPolicySelector);

export const syncScreenSharePolicyStopListener = createActionListener({
  trigger: changes(roomScreenSharePolicySelector),
  effect: (_action, { dispatch, getState }) => {
    const state = getState();
    // The trigger watches the policy, but another selector decides whether it forbids sharing.
    // Without a shared screen there is nothing to stop.
    if (screenShareIsForbiddenByPolicySelector(state) && hasScreenShareTrackSelector(state)) {
      dispatch(stopScreenSharing());
    }
  },
});

export const syncVideoPolicyMuteListener = syncPolicyMute('video', roomVideoPolicySelector);

export const conferenceLocalTracksSyncActionListeners = [
  syncAudioOnlyForcedVideoMuteListener,
  syncBackgroundForcedVideoMuteListener,
  syncOnTheGoForcedVideoMuteListener,
  syncAudioPolicyMuteListener,
  syncScreenSharePolicyStopListener,
  syncVideoPolicyMuteListener,
];
