/*
 * Creates a meeting room: its name goes in the path, and its title, users and privacy in the body.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class MessengerDomain extends BaseMeldoDomain {
  createMeetingRoom(
    roomName: string,
    room: { title: string; userKeys: string[]; privacy: 'public' | 'private' },
  ) {
    return callEndpoint(this.restApiService, endpoints.messenger.createMeetingRoom, {
      path: { roomName },
      body: room,
    });
  }
}
