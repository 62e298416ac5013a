/*
 * Keeps the room up to date and tells the user about moderator rights. The first successful
 * fetchRoom sets up refetching on settings updates and on connection events, and each later one
 * passes the room name on to the metrics. Notices come from state changes or from a rejected
 * assignModerator.
 */
import { t } from '../../localization';
import { MeldoApi, WebSocketManager } from '../../shared/api';
import { MetricsService } from '../../shared/metrics';
import { NotificationChannel, SnackbarChannel } from '../../shared/notices';
import { createActionListener } from '../../shared/store';
import { assignModerator, fetchRoom, fetchRoomLimit } from './asyncActions';
import { userIsListedAsModeratorSelector } from './selectors';

/**
 * A payload without a roomName leaves this listener waiting for the next fetch. The refetch ends
 * in fetchRoom.fulfilled again, so staying subscribed would add one more subscription each time.
 */
export const refreshRoomOnSettingsUpdateListener = createActionListener({
  trigger: fetchRoom.fulfilled,
  effect: ({ payload: { roomName } }, { dispatch, getDependency, unsubscribe }) => {
    if (!roomName) return;
    // The room stays the same for the whole run, and the subscription with it.
    unsubscribe();
    getDependency(MeldoApi).roomSettings.subscribeToRoomSettingsUpdate(() => {
      dispatch(fetchRoom(roomName));
    });
  },
});

export const showModeratorGrantedNotificationListener = createActionListener({
  // The cheap comparison of the room slice comes first, as this runs for other actions too. A
  // previous room is required, so somebody who is a moderator from the first load gets no notice;
  // only the step from unlisted to listed counts.
  trigger: (_action, state, previousState) =>
    state.room !== previousState.room &&
    previousState.room.room !== undefined &&
    !userIsListedAsModeratorSelector(previousState) &&
    userIsListedAsModeratorSelector(state),
  effect: (_action, { getDependency }) => {
    getDependency(NotificationChannel).show({
      key: 'moderator-granted',
      priority: 'critical',
      content: { title: t('legacy.notify.moderator') },
      media: { kind: 'icon', icon: 'drawing/aCrown' },
    });
  },
});

export const showNotificationOnAssignModeratorErrorListener = createActionListener({
  trigger: assignModerator.rejected,
  effect: (_action, { getDependency }) => {
    const title = t('conference_leave.assign_moderator_error');
    getDependency(SnackbarChannel).showError({ title });
  },
});

/**
 * Stays subscribed, unlike the two that set up refetching. When the payload has no roomName, the
 * name the fetch was asked for is used.
 */
export const syncRoomNameWithMetricsListener = createActionListener({
  trigger: fetchRoom.fulfilled,
  effect: ({ payload, meta }, { getDependency }) => {
    getDependency(MetricsService).setRoomName(payload.roomName ?? meta.arg);
  },
});

export const syncRoomSettingsAfterReconnectionListener = createActionListener({
  trigger: fetchRoom.fulfilled,
  effect: ({ payload: { roomName } }, { dispatch, getDependency, unsubscribe }) => {
    if (!roomName) return;
    // Comes before the connection listener is added, since the fetchRoom dispatched there would
    // trigger this effect again and add another.
    unsubscribe();
    getDependency(WebSocketManager).addConnectionListener(() => {
      dispatch(fetchRoom(roomName));
      dispatch(fetchRoomLimit(roomName));
    });
  },
});

export const roomActionListeners = [
  refreshRoomOnSettingsUpdateListener,
  showModeratorGrantedNotificationListener,
  showNotificationOnAssignModeratorErrorListener,
  syncRoomNameWithMetricsListener,
  syncRoomSettingsAfterReconnectionListener,
];
