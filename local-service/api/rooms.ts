/*
 * Answers questions about a room and pushes word of its changes. Reading combines the stored room
 * with those who are in it at that moment, halls included. Changes come in through the service's
 * room hook, which tells visitors to read again and, if the PIN in force is another one, sends it
 * to the people inside. For that comparison the last known PIN of each room is kept here.
 */
import { endpoints } from '../../contract/endpoints';
import type { Room } from '../context';
import { type Api, Refusal } from './Api';
import { authorOf, userRecordOf } from './people';

/** What the module reads of a room, and what its people hear of its changes. */
export function mountRooms(api: Api) {
  const { service, socket } = api;
  const { rooms } = service;

  /** In the main conference and in the halls; whoever is in a hall follows the stage as well. */
  const peopleIn = ({ conferenceId, sessionHalls }: Room) =>
    [conferenceId, ...sessionHalls.map(hall => hall.conferenceId)].flatMap(id =>
      service.occupantsOf(id),
    );

  // The list and the number come from one reading, so they agree. People in halls count for the
  // whole room and once more in their hall's own count.
  const readRoom = (room: Room) => {
    const people = peopleIn(room);
    return {
      ...room,
      onlineUsers: people.map(({ person }) => authorOf(person)),
      usersOnline: people.length,
      sessionHalls: room.sessionHalls.map(hall => ({
        ...hall,
        onlineUsersCount: service.occupantsOf(hall.conferenceId).length,
      })),
    };
  };

  api.on(endpoints.conference.fetchRoomById, call => {
    const room = call.room(call.path.roomName);
    api.visit(call.person, room);
    const maySeePin = service.isModerator(call.person, room) || call.knowsPin(room);
    // The field is there for everybody, but empty for those who neither moderate nor know the PIN.
    return { ...readRoom(room), pinCode: maySeePin ? room.pinCode : '' };
  });

  api.on(endpoints.roomSettings.addModerator, call => {
    const room = call.moderatedRoom(call.path.roomName);
    const { moderatorId } = call.path;
    // Somebody with an account is found by the user key alone; the anonymous id counts only where
    // there is no key.
    const person = [...service.people.values()].find(
      ({ userInfo }) => (userInfo.userKey ?? userInfo.anonymousId) === moderatorId,
    );
    if (!person) throw new Refusal(404, 'No such person');
    // Naming a moderator twice adds no second entry and announces no change, but gets the same
    // answer.
    if (!service.isModerator(person, room)) {
      const user = userRecordOf(person);
      const anonymous = { anonymousId: moderatorId, anonymousName: person.displayName };
      if (user) room.moderators.push(user);
      else room.anonymousModerators.push(anonymous);
      service.roomChanged(room);
    }
    return readRoom(room);
  });

  api.on(endpoints.conference.fetchRoomLimit, call => {
    const room = call.room(call.path.roomName);
    // With a limit of 10, nine people give 'none' and ten give the limit's name. A room without a
    // limit is never full.
    const isFull = peopleIn(room).length >= Number(room.maxMemberSessionsCount ?? Infinity);
    return { reachedTariffLimit: isFull ? 'maxMemberSessionsCount' : 'none' };
  });

  api.on(endpoints.conference.fetchClusterRegions, () => ({ region: 'local' }));

  api.on(endpoints.prejoinSteps.verifyPinCode, call => {
    const pinCode = pinInForce(call.room(call.path.roomName));
    if (pinCode && call.body.pinCode !== pinCode) throw new Refusal(403, 'Wrong PIN');
  });

  // The hook gets a room that has already changed, so the earlier PIN has to be remembered here.
  const readPins = () => new Map([...rooms.values()].map(room => [room, pinInForce(room)]));
  let pins = readPins();
  service.onReset(() => {
    pins = readPins();
  });

  service.onRoomChange(room => {
    for (const visitor of api.visitorsOf(room)) {
      socket.push(visitor, 'room_settings_updated', undefined);
    }
    const pinCode = pinInForce(room);
    // Other changes end here. Going over to a different security type does count: the PIN in force
    // becomes undefined, and that is pushed.
    if (pinCode === pins.get(room)) return;
    pins.set(room, pinCode);
    // Whoever is only at the door has to know it.
    for (const { person } of peopleIn(room)) {
      if (person) socket.push(person, 'room_pin_changed', { pinCode });
    }
  });
}

/**
 * A room may still hold a PIN that its security type does not use; then none is in force.
 */
const pinInForce = ({ securityType, pinCode }: Room) =>
  securityType === 'pinCode' ? pinCode : undefined;
