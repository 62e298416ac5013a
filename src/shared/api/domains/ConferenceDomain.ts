/*
 * Groups the requests about a room and its conference with the pushes that tell of changes there.
 * Requests go over REST and return the endpoint's answer, while the subscriptions listen on the
 * shared socket. A handler stays registered until the socket manager is disposed, so a caller that
 * subscribes on every visit to a room must allow for its earlier handlers.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { ConferenceStart, RoomEvent } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class ConferenceDomain extends BaseMeldoDomain {
  fetchRoomById(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.conference.fetchRoomById, {
      path: { roomName },
    });
  }

  fetchRoomLimit(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.conference.fetchRoomLimit, {
      path: { roomName },
    });
  }

  fetchClusterRegions() {
    return callEndpoint(this.restApiService, endpoints.conference.fetchClusterRegions, {});
  }

  /**
   * This is a REST request for one room; it has nothing to do with the ping by which the socket
   * manager checks its line.
   */
  sendChatPing(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.conference.sendChatPing, {
      path: { roomName },
    });
  }

  /**
   * Sends the event at once, whatever the start and stop pushes have said: heeding them is up to
   * the caller.
   */
  sendRoomEvent(roomName: string, event: RoomEvent) {
    return callEndpoint(this.restApiService, endpoints.conference.sendRoomEvent, {
      path: { roomName },
      body: event,
    });
  }

  startConference(roomName: string, meeting: ConferenceStart) {
    return callEndpoint(this.restApiService, endpoints.conference.startConference, {
      path: { roomName },
      body: meeting,
    });
  }

  endConference(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.conference.endConference, {
      path: { roomName },
    });
  }

  subscribeToRoomKick(handler: PushHandler<'room_kick'>) {
    this.webSocketManager.addEventListener('room_kick', handler);
  }

  subscribeToRoomPinChange(handler: PushHandler<'room_pin_changed'>) {
    this.webSocketManager.addEventListener('room_pin_changed', handler);
  }

  subscribeToRoomEndConference(handler: PushHandler<'room_conference_ended'>) {
    this.webSocketManager.addEventListener('room_conference_ended', handler);
  }

  subscribeToRoomConferenceEndsSoonNotification(handler: PushHandler<'room_conference_ends_soon'>) {
    this.webSocketManager.addEventListener('room_conference_ends_soon', handler);
  }

  /**
   * Only registers the handler; this class keeps no state of whether events are wanted.
   */
  subscribeToRoomStartSendEvents(handler: PushHandler<'room_events_start'>) {
    this.webSocketManager.addEventListener('room_events_start', handler);
  }

  subscribeToRoomStopSendEvents(handler: PushHandler<'room_events_stop'>) {
    this.webSocketManager.addEventListener('room_events_stop', handler);
  }
}
