/*
 * Maps whiteboard actions to the contract's endpoints and returns each result as callEndpoint
 * gives it. A whiteboard is addressed by its key in the path; opening and closing add the room's
 * name, since they concern one whiteboard in one room. Nothing is cached or checked here, so
 * callers fetch again when they need the state after a change.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { WhiteboardAccess, WhiteboardPage } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class WhiteboardDomain extends BaseMeldoDomain {
  fetchContext() {
    return callEndpoint(this.restApiService, endpoints.whiteboard.fetchContext, {});
  }

  fetchWhiteboard(key: string) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.fetchWhiteboard, {
      path: { key },
    });
  }

  /**
   * The page record becomes the query as it is, so its fields must carry the names that the
   * endpoint expects.
   */
  fetchWhiteboards(page: WhiteboardPage) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.fetchWhiteboards, {
      query: page,
    });
  }

  fetchRecentWhiteboards(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.fetchRecentWhiteboards, {
      path: { roomName },
    });
  }

  fetchAccess(key: string) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.fetchAccess, { path: { key } });
  }

  /**
   * Sends the whole access record that it is given; nothing is merged with what fetchAccess
   * returned earlier.
   */
  updateAccess(key: string, access: WhiteboardAccess) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.updateAccess, {
      path: { key },
      body: access,
    });
  }

  createWhiteboard(whiteboard: { title: string }) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.createWhiteboard, {
      body: whiteboard,
    });
  }

  /**
   * The key and the room both go into the path, while the choice about permanent access travels in
   * the body.
   */
  openWhiteboard(key: string, roomName: string, options: { sharePermanentAccess: boolean }) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.openWhiteboard, {
      path: { key, roomName },
      body: options,
    });
  }

  closeWhiteboard(key: string, roomName: string) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.closeWhiteboard, {
      path: { key, roomName },
    });
  }

  cloneWhiteboard(key: string, copy: { title: string; copyPermissions: boolean }) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.cloneWhiteboard, {
      path: { key },
      body: copy,
    });
  }

  renameWhiteboard(key: string, whiteboard: { title: string }) {
    return callEndpoint(this.restApiService, endpoints.whiteboard.renameWhiteboard, {
      path: { key },
      body: whiteboard,
    });
  }
}
