/*
 * Links the store with the engine and the system around it. Engine events come in as actions once
 * a first creation of tracks is fulfilled, and a screen share that is stopped or muted outside the
 * app leads to stopScreenSharing, which also tries to bring the camera back. In the other
 * direction, deinitLocalTracks makes the engine dispose of its tracks. Two more listeners watch
 * the store and send metrics.
 */
import { platformIsIOS } from '../../shared/device';
import { MetricsAction, MetricsService } from '../../shared/metrics';
import { hostModules } from '../../shared/platform';
import { MeldoRtk } from '../../shared/rtk';
import { createActionListener } from '../../shared/store';
import {
  deinitLocalTracks,
  localTrackMuteChanged,
  localTrackNoDataFromSource,
  localTrackVideoTypeChanged,
} from './actions';
import {
  createLocalTracks,
  startScreenSharing,
  stopScreenSharing,
  switchCamera,
} from './asyncActions';
import { hasScreenShareTrackSelector, screenShareTrackSelector } from './selectors';

export const disposeLocalTracksOnDeinitListener = createActionListener({
  trigger: deinitLocalTracks,
  effect: async (_action, { getDependency }) => getDependency(MeldoRtk).disposeLocalTracks(),
});

// The engine lives for the whole run, and so do these subscriptions to it.
export const forwardLocalTrackEventsListener = createActionListener({
  trigger: createLocalTracks.fulfilled,
  effect: (_action, { dispatch, getDependency, unsubscribe }) => {
    // Later creations fulfil the same trigger. Without this each would add another set of
    // subscriptions, and after two creations one mute would be dispatched twice.
    unsubscribe();
    const rtk = getDependency(MeldoRtk);
    rtk.addLocalTrackEventListener('localTrack.muteChanged', change =>
      dispatch(localTrackMuteChanged(change)),
    );
    rtk.addLocalTrackEventListener('localTrack.videoTypeChanged', change =>
      dispatch(localTrackVideoTypeChanged(change)),
    );
    rtk.addLocalTrackEventListener('localTrack.noDataFromSource', track =>
      dispatch(localTrackNoDataFromSource(track)),
    );
  },
});

export const forwardScreenSharingExternalStopListener = createActionListener({
  trigger: createLocalTracks.fulfilled,
  effect: (_action, { dispatch, getState, getDependency, unsubscribe }) => {
    unsubscribe();
    getDependency(MeldoRtk).addLocalTrackEventListener('localTrack.stopped', ({ trackId }) => {
      // The event isn't limited to the shared screen, so the ids are compared. With no shared
      // screen in the state the left side is undefined, and nothing is dispatched.
      if (screenShareTrackSelector(getState())?.trackId === trackId) dispatch(stopScreenSharing());
    });
  },
});

const tracksCreatedOnIOS = (action: unknown) =>
  platformIsIOS() && createLocalTracks.fulfilled.match(action);

/** There the system's own control starts and ends a screen share. */
export const handleNativeScreenShareToggleListener = createActionListener({
  trigger: tracksCreatedOnIOS,
  effect: async (_action, { dispatch, take, cancelActiveListeners }) => {
    // A later creation, such as the camera after a screen share, runs this effect again.
    // Cancelling the earlier run makes its take reject, so its finally block removes the old
    // subscription and one toggle isn't handled twice.
    cancelActiveListeners();
    const removeListener = hostModules.ExternalApiModule.addListener(
      'TOGGLE_SCREEN_SHARE',
      ({ enabled }) => dispatch(enabled ? startScreenSharing() : stopScreenSharing()),
    );
    try {
      await take(deinitLocalTracks.match);
    } finally {
      removeListener();
    }
  },
});

export const sendCameraSwitchMetricListener = createActionListener({
  trigger: switchCamera.fulfilled,
  effect: ({ payload }, { getDependency }) => {
    // The payload is null when there was no camera to switch.
    if (payload) getDependency(MetricsService).send(MetricsAction.Switch);
  },
});

export const sendScreenSharingStateMetricListener = createActionListener({
  // Fires on the change itself, whichever action caused it, so a second start while a screen is
  // shared isn't counted.
  trigger: (_action, state, previousState) =>
    hasScreenShareTrackSelector(state) !== hasScreenShareTrackSelector(previousState),
  effect: (_action, { getState, getDependency }) => {
    const metrics = getDependency(MetricsService);
    if (hasScreenShareTrackSelector(getState())) {
      metrics.send(MetricsAction.StartScreenSharing, { kiosk: 'false', source: 'screen' });
    } else {
      metrics.send(MetricsAction.StopScreenSharing);
    }
  },
});

export const stopScreenSharingOnExternalMuteListener = createActionListener({
  trigger: localTrackMuteChanged,
  effect: ({ payload: { trackId, muted } }, { dispatch, getState }) => {
    if (muted && screenShareTrackSelector(getState())?.trackId === trackId) {
      dispatch(stopScreenSharing());
    }
  },
});

export const conferenceLocalTracksActionListeners = [
  disposeLocalTracksOnDeinitListener,
  forwardLocalTrackEventsListener,
  forwardScreenSharingExternalStopListener,
  handleNativeScreenShareToggleListener,
  sendCameraSwitchMetricListener,
  sendScreenSharingStateMetricListener,
  stopScreenSharingOnExternalMuteListener,
];
