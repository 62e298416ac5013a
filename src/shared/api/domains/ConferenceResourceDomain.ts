/*
 * Fetches a room's opened resources over REST and passes on the pushes about their later changes.
 * The two are not joined here: a caller merges the pushes into the fetched list itself.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class ConferenceResourceDomain extends BaseMeldoDomain {
  /**
   * The meetId is optional and goes in the query, while the room is always named in the path.
   */
  fetchOpenedResources(roomName: string, meetId?: string) {
    return callEndpoint(this.restApiService, endpoints.conferenceResource.fetchOpenedResources, {
      path: { roomName },
      query: { meetId },
    });
  }

  /**
   * Pushes may be missed while the socket is down, and nothing here fetches the list again after a
   * reconnect.
   */
  subscribeToResourceOpen(handler: PushHandler<'resource_opened'>) {
    this.webSocketManager.addEventListener('resource_opened', handler);
  }

  subscribeToResourcePropsChange(handler: PushHandler<'resource_props_changed'>) {
    this.webSocketManager.addEventListener('resource_props_changed', handler);
  }

  subscribeToResourceStateChange(handler: PushHandler<'resource_state_changed'>) {
    this.webSocketManager.addEventListener('resource_state_changed', handler);
  }

  subscribeToResourceAccessChanged(handler: PushHandler<'resource_access_changed'>) {
    this.webSocketManager.addEventListener('resource_access_changed', handler);
  }

  subscribeToResourceClose(handler: PushHandler<'resource_closed'>) {
    this.webSocketManager.addEventListener('resource_closed', handler);
  }

  subscribeToResourceDelete(handler: PushHandler<'resource_deleted'>) {
    this.webSocketManager.addEventListener('resource_deleted', handler);
  }
}
