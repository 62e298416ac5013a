/*
 * Runs the waiting list in front of a room. A request makes a ticket, a moderator's call decides
 * it, and the decision is pushed to the waiting person once they have subscribed to it. The
 * tickets share one map and stay there after the decision until the service is reset, so a late
 * subscriber still gets an answer. After a new ticket or a moderator's call, the room's moderators
 * are sent the list of those still waiting.
 */
import { randomUUID } from 'node:crypto';
import { endpoints } from '../../contract/endpoints';
import type { LobbyTicket } from '../../contract/records';
import type { Person, Room } from '../context';
import { type Api, Refusal } from './Api';
import { userRecordOf } from './people';

interface Ticket {
  person: Person;
  room: Room;
  record: LobbyTicket;
  decision?: 'accepted' | 'rejected';
  /** The person's session asked to be told; it may lose its socket in between. */
  isAwaited: boolean;
}

/** People wait for a moderator's word. */
export function mountLobby(api: Api) {
  const { service, socket } = api;
  const tickets = new Map<string, Ticket>();
  service.onReset(() => tickets.clear());

  const waitingIn = (room: Room) =>
    [...tickets.values()].filter(ticket => ticket.room === room && !ticket.decision);

  function tellModerator(person: Person, room: Room) {
    if (!service.isModerator(person, room)) return;
    const records = waitingIn(room).map(({ record }) => record);
    socket.push(person, 'lobby_push_tickets', records);
  }

  function tellModerators(room: Room) {
    for (const person of api.visitorsOf(room)) tellModerator(person, room);
  }

  function tellDecision({ person, record: { ticketId }, decision, isAwaited }: Ticket) {
    // Called from both sides, on the decision and on the subscription; whichever comes second gets
    // past this check.
    if (!isAwaited || !decision) return;
    const rejectReason = decision === 'rejected' ? { rejectReason: 'moderator' } : {};
    socket.push(person, `lobby_ticket_${decision}`, { ticketId, ...rejectReason });
  }

  function decide(ticket: Ticket, decision: NonNullable<Ticket['decision']>) {
    // The first decision stands: accepting a ticket that was already rejected changes nothing and
    // raises no error.
    if (ticket.decision) return;
    ticket.decision = decision;
    const { room, record } = ticket;
    // Entered before the person hears of it, so that the ticket is on record when they act on the
    // news.
    if (decision === 'accepted') service.acceptedTickets.set(record.ticketId, room.roomName);
    tellDecision(ticket);
  }

  api.on(endpoints.lobbyTicket.createTicket, call => {
    const { person } = call;
    const room = call.room(call.path.roomName);
    if (!call.knowsPin(room)) throw new Refusal(403, 'Wrong PIN');
    // Whoever asks twice, because the answer was lost, still waits once.
    const waiting = waitingIn(room).find(ticket => ticket.person === person);
    if (waiting) return waiting.record;
    const user = userRecordOf(person);
    // Nothing here changes the status later: the decision is kept beside the record, in the
    // ticket.
    const record: LobbyTicket = {
      ticketId: randomUUID(),
      status: 'waiting',
      ...(user ? { user: { ...user, login: person.name } } : { anonymousName: person.displayName }),
    };
    tickets.set(record.ticketId, { person, room, record, isAwaited: false });
    tellModerators(room);
    return record;
  });

  for (const [endpoint, decision] of [
    [endpoints.lobbyTicket.acceptTicket, 'accepted'],
    [endpoints.lobbyTicket.rejectTicket, 'rejected'],
  ] as const) {
    api.on(endpoint, call => {
      const ticket = tickets.get(call.path.ticketId);
      if (!ticket) throw new Refusal(404, 'No such ticket');
      // The room to be moderated is the ticket's own, whatever else the path may name.
      const room = call.moderatedRoom(ticket.room.roomName);
      decide(ticket, decision);
      tellModerators(room);
    });
  }

  api.on(endpoints.lobbyTicket.acceptAllTicketsForRoom, call => {
    const room = call.moderatedRoom(call.path.roomName);
    // The list is an array of its own, so tickets that stop waiting during the loop make it skip
    // nobody.
    for (const ticket of waitingIn(room)) decide(ticket, 'accepted');
    tellModerators(room);
  });

  socket.on('lobby_subscribe_ticket', (person, { ticketId }) => {
    const ticket = tickets.get(ticketId);
    // An unknown ticket ends here as well, since undefined is not the asker.
    if (ticket?.person !== person) return false;
    ticket.isAwaited = true;
    // After the acknowledgement, when the asker listens.
    setImmediate(() => tellDecision(ticket));
    return true;
  });

  api.onVisit((person, room) => {
    // After the room's record, which says that the reader is a moderator.
    if (room.enableLobby) setImmediate(tellModerator, person, room);
  });
}
