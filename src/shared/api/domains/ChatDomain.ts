/*
 * Reads and changes a room's chat over REST, while new and removed messages are heard over the
 * socket. The handlers stay registered until the socket manager is disposed.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { MeldoChatChannel, OutgoingChatMessage } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class ChatDomain extends BaseMeldoDomain {
  /**
   * The conference id is what fills the room name in the path. Without fromDate the query carries
   * only the page size.
   */
  fetchMessages({
    conferenceID,
    channel,
    fromDate,
    pageSize,
  }: {
    conferenceID: string;
    channel: MeldoChatChannel;
    fromDate?: string;
    pageSize: number;
  }) {
    return callEndpoint(this.restApiService, endpoints.chat.fetchMessages, {
      path: { roomName: conferenceID, channel },
      query: { fromDate, pageSize },
    });
  }

  /**
   * The message's chatId serves as the room name in the path, and the whole message, chatId
   * included, is the body.
   */
  sendMessage(message: OutgoingChatMessage) {
    return callEndpoint(this.restApiService, endpoints.chat.sendMessage, {
      path: { roomName: message.chatId },
      body: message,
    });
  }

  /**
   * Both fields are path values, so the message is passed on as it is and there is no body.
   */
  sendRemoveMessage(message: { roomName: string; messageId: string }) {
    return callEndpoint(this.restApiService, endpoints.chat.sendRemoveMessage, { path: message });
  }

  sendJoin(roomName: string, forced: boolean, pinCode?: string, ticketId?: string) {
    return callEndpoint(this.restApiService, endpoints.chat.sendJoin, {
      path: { roomName },
      body: { forced, pinCode, ticketId },
    });
  }

  sendLeave(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.chat.sendLeave, { path: { roomName } });
  }

  subscribeToNewMessage(handler: PushHandler<'chat_message_created'>) {
    this.webSocketManager.addEventListener('chat_message_created', handler);
  }

  subscribeToRemovedMessage(handler: PushHandler<'chat_message_removed'>) {
    this.webSocketManager.addEventListener('chat_message_removed', handler);
  }
}
