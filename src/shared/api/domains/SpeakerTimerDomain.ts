/*
 * Turns calls about a room's speaker timer into requests and lets callers listen for pushed news
 * of it. Each request method picks its endpoint from the contract, puts the room name into the
 * path and returns what callEndpoint gives, so a failure is left to the caller. No timer state is
 * kept here. The two subscriptions go through the webSocketManager instead and don't depend on any
 * request made before.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class SpeakerTimerDomain extends BaseMeldoDomain {
  fetch(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.fetch, { path: { roomName } });
  }

  start(roomName: string, timer: { durationInSeconds: number; muted: boolean }) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.start, {
      path: { roomName },
      body: timer,
    });
  }

  pause(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.pause, { path: { roomName } });
  }

  resume(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.resume, { path: { roomName } });
  }

  reset(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.reset, { path: { roomName } });
  }

  delete(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.delete, { path: { roomName } });
  }

  /**
   * Takes a difference in seconds, whereas start takes the whole duration.
   */
  updateDuration(roomName: string, changeInSeconds: number) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.updateDuration, {
      path: { roomName },
      body: { changeInSeconds },
    });
  }

  updateSoundState(roomName: string, muted: boolean) {
    return callEndpoint(this.restApiService, endpoints.speakerTimer.updateSoundState, {
      path: { roomName },
      body: { muted },
    });
  }

  /**
   * Only registers the handler: it sends no request and returns nothing to the caller.
   */
  subscribeToChange(handler: PushHandler<'speaker_timer_changed'>) {
    this.webSocketManager.addEventListener('speaker_timer_changed', handler);
  }

  subscribeToDelete(handler: PushHandler<'speaker_timer_deleted'>) {
    this.webSocketManager.addEventListener('speaker_timer_deleted', handler);
  }
}
