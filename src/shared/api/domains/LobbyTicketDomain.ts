/*
 * Covers a lobby ticket from both sides: asking for one and waiting for the decision, and deciding
 * on the tickets of others. Tickets are created and decided over REST, but the decision reaches
 * the waiting side as a socket push. That push is asked for by an acknowledged socket event, which
 * is repeated after each reconnect while somebody waits.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { LobbyTicket, LobbyTicketDecision } from '../../../../contract/records';
import { Deferred, raceWithAbort } from '../../utilities';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

interface Decision {
  status: 'accepted' | 'rejected';
  answer: LobbyTicketDecision;
}

export class LobbyTicketDomain extends BaseMeldoDomain {
  createTicket(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.lobbyTicket.createTicket, {
      path: { roomName },
    });
  }

  /**
   * The status is taken out so that only the rest of the ticket is sent. The promise stays open
   * while the line is down, and an unsuccessful acknowledgement becomes an error.
   */
  async subscribeToTicket({ status: _status, ...ticket }: LobbyTicket) {
    const { isSuccessful } = await this.webSocketManager.sendSync('lobby_subscribe_ticket', ticket);
    if (!isSuccessful) throw new Error('Cannot send lobby_subscribe_ticket');
  }

  /** Waits as long as it takes: for a moderator, or until the signal aborts. */
  async waitForTicketDecision(ticketId: string, signal?: AbortSignal): Promise<Decision> {
    const decision = new Deferred<Decision>();
    // The caller should have subscribed to the ticket already: on a socket that is already
    // connected, waiting alone sends nothing.
    const follow = (status: Decision['status']) =>
      this.webSocketManager.addEventListener(`lobby_ticket_${status}`, answer => {
        // Decisions on other tickets come by the same push and are passed over.
        if (answer.ticketId === ticketId) decision.resolve({ status, answer });
      });
    const listeners = [
      follow('accepted'),
      follow('rejected'),
      // What was decided while the line was cut is told to whoever subscribes again.
      this.webSocketManager.addConnectionListener(() => {
        // A failed repeat ends the wait with its error, as the decision might then not be heard.
        this.subscribeToTicket({ ticketId }).catch(decision.reject);
      }),
    ];
    try {
      return await (signal ? raceWithAbort(decision.unwrap(), signal) : decision.unwrap());
    } finally {
      // Runs after a decision, an error or an abort alike, so that no listener outlives the wait.
      listeners.forEach(listener => listener.remove());
    }
  }

  /** There is one handler a run; a second one is dropped. */
  subscribeToLobbyTickets(handler: PushHandler<'lobby_push_tickets'>) {
    if (this.webSocketManager.hasEventListener('lobby_push_tickets')) return;
    this.webSocketManager.addEventListener('lobby_push_tickets', handler);
  }

  acceptTicket(ticketId: string) {
    return callEndpoint(this.restApiService, endpoints.lobbyTicket.acceptTicket, {
      path: { ticketId },
    });
  }

  rejectTicket(ticketId: string) {
    return callEndpoint(this.restApiService, endpoints.lobbyTicket.rejectTicket, {
      path: { ticketId },
    });
  }

  acceptAllTicketsForRoom(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.lobbyTicket.acceptAllTicketsForRoom, {
      path: { roomName },
    });
  }
}
