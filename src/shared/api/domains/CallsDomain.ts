/*
 * Fetches a user's calls, announces and cancels calls in a room over REST, and hears of rejected
 * ones over the socket.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { Callee } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class CallsDomain extends BaseMeldoDomain {
  fetchCalls(userKey: string) {
    return callEndpoint(this.restApiService, endpoints.calls.fetchCalls, { path: { userKey } });
  }

  /**
   * The room name goes in the path and the rest of the call in the body.
   */
  notifyCall(
    roomName: string,
    call: { callees: Callee[]; roomTitle?: string; callerUserKey?: string; calleeUserKey?: string },
  ) {
    return callEndpoint(this.restApiService, endpoints.calls.notifyCall, {
      path: { roomName },
      body: call,
    });
  }

  cancelCall(roomName: string, call: { callees: Callee[] }) {
    return callEndpoint(this.restApiService, endpoints.calls.cancelCall, {
      path: { roomName },
      body: call,
    });
  }

  /**
   * Returns no way to unsubscribe: the handler stays until the socket manager is disposed.
   */
  subscribeToCallReject(handler: PushHandler<'call_rejected'>) {
    this.webSocketManager.addEventListener('call_rejected', handler);
  }
}
