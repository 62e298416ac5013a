/*
 * Changes a room's settings, its SIP access, PIN and moderators over REST, and hears of updated
 * settings over the socket. The requests about settings, SIP and PIN take an optional abort
 * signal, which callEndpoint passes on with the request's options.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { Room } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class RoomSettingsDomain extends BaseMeldoDomain {
  updateSettings(roomName: string, settings: Room, signal?: AbortSignal) {
    return callEndpoint(this.restApiService, endpoints.roomSettings.updateSettings, {
      path: { roomName },
      body: settings,
      signal,
    });
  }

  enableSip(roomName: string, signal?: AbortSignal) {
    return callEndpoint(this.restApiService, endpoints.roomSettings.enableSip, {
      path: { roomName },
      signal,
    });
  }

  disableSip(roomName: string, signal?: AbortSignal) {
    return callEndpoint(this.restApiService, endpoints.roomSettings.disableSip, {
      path: { roomName },
      signal,
    });
  }

  /**
   * Uses the same endpoint and the same shape of body as disablePin, so the pinCode that the
   * caller passes is all that can tell the two requests apart.
   */
  enablePin(roomName: string, pinCode: string, signal?: AbortSignal) {
    return callEndpoint(this.restApiService, endpoints.roomSettings.setPin, {
      path: { roomName },
      body: { pinCode },
      signal,
    });
  }

  disablePin(roomName: string, pinCode: string, signal?: AbortSignal) {
    return callEndpoint(this.restApiService, endpoints.roomSettings.setPin, {
      path: { roomName },
      body: { pinCode },
      signal,
    });
  }

  /** A moderator is named by the user key or the anonymous id. */
  addModerator(moderatorId: string, roomName: string) {
    // Here the moderator comes first and the room second, unlike the other methods. Both are
    // strings, so the compiler won't notice if they are swapped.
    return callEndpoint(this.restApiService, endpoints.roomSettings.addModerator, {
      path: { roomName, moderatorId },
    });
  }

  deleteModerator(moderatorId: string, roomName: string) {
    return callEndpoint(this.restApiService, endpoints.roomSettings.deleteModerator, {
      path: { roomName, moderatorId },
    });
  }

  /**
   * The handler hears updates for whatever room the service pushes, and it stays until the socket
   * manager is disposed.
   */
  subscribeToRoomSettingsUpdate(handler: PushHandler<'room_settings_updated'>) {
    this.webSocketManager.addEventListener('room_settings_updated', handler);
  }
}
