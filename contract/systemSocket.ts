import type {
  Author,
  ChatMessage,
  ConferenceResource,
  LobbyTicket,
  LobbyTicketDecision,
  Poll,
  PollOption,
  SpeakerTimer,
  UserInfo,
} from './records';

/**
 * The system socket, on which the service pushes events. Its messages are JSON texts.
 *
 * A browser can't set headers on a socket, so the client's first message presents the token:
 * `{authorize: sessionToken}`. The service answers `{authorized: true}`, or closes the socket with
 * the code `ACCESS_REVOKED`, which it also does later when the session loses its access.
 */
export const SYSTEM_SOCKET_PATH = '/system/ws/';
export const ACCESS_REVOKED = 4403;

export type FromClient =
  | { authorize: string }
  /** The service answers each event with `{acknowledges: id, isSuccessful}`. */
  | {
      [Name in keyof ClientEvents]: { id: number; event: Name; data: ClientEvents[Name] };
    }[keyof ClientEvents];

export type FromService =
  | { authorized: true }
  | { acknowledges: number; isSuccessful: boolean }
  | {
      [Name in keyof ServiceEvents]: { event: Name; data: ServiceEvents[Name] };
    }[keyof ServiceEvents];

export interface ClientEvents {
  /** Asks for a sign of life: no answer means that the line is dead. */
  ping: undefined;
  /** The subscription belongs to the session; a decided ticket is answered with its decision. */
  lobby_subscribe_ticket: Omit<LobbyTicket, 'status'>;
}

export interface ServiceEvents {
  lobby_push_tickets: LobbyTicket[];
  lobby_ticket_accepted: LobbyTicketDecision;
  lobby_ticket_rejected: LobbyTicketDecision;

  chat_message_created: { roomName: string; message: ChatMessage };
  chat_message_removed: { messageId: string };

  room_kick: undefined;
  room_pin_changed: { pinCode?: string };
  room_settings_updated: undefined;
  room_conference_ended: { roomName: string; reason: string; terminateActionInitiator?: Author };
  room_conference_ends_soon: undefined;
  room_events_start: undefined;
  room_events_stop: undefined;

  resource_opened: ConferenceResource;
  resource_props_changed: ConferenceResource;
  resource_state_changed: ConferenceResource;
  resource_access_changed: ConferenceResource;
  resource_closed: ConferenceResource;
  resource_deleted: ConferenceResource;

  poll_created: { poll: Poll; roomName: string; chatId: string };
  poll_updated: { poll: Poll; roomName: string };
  poll_vote_changed: { pollId: string; options: Pick<PollOption, 'id' | 'votesCount'>[] };
  poll_completed: { pollId: string };
  poll_deleted: { pollId: string };

  speaker_timer_changed: SpeakerTimer;
  speaker_timer_deleted: undefined;

  call_rejected: { user: UserInfo };
}
