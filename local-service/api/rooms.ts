import { endpoints } from '../../contract/endpoints';
import { type Api, Refusal } from './Api';

/** What the module reads of a room, and what its people hear of its changes. */
export function mountRooms(api: Api) {
  const { service, socket } = api;

  api.on(endpoints.conference.fetchRoomById, call => {
    const room = call.room(call.path.roomName);
    api.visit(call.person, room);
    const maySeePin = service.isModerator(call.person, room) || call.knowsPin(room);
    return maySeePin ? room : { ...room, pinCode: '' };
  });

  api.on(endpoints.conference.fetchRoomLimit, call => {
    const { usersOnline, maxMemberSessionsCount } = call.room(call.path.roomName);
    const isFull =
      typeof maxMemberSessionsCount === 'number' && usersOnline >= maxMemberSessionsCount;
    return { reachedTariffLimit: isFull ? 'maxMemberSessionsCount' : 'none' };
  });

  api.on(endpoints.conference.fetchClusterRegions, () => ({ region: 'local' }));

  api.on(endpoints.prejoinSteps.verifyPinCode, call => {
    const { securityType, pinCode } = call.room(call.path.roomName);
    const isRight = securityType !== 'pinCode' || call.body.pinCode === pinCode;
    if (!isRight) throw new Refusal(403, 'Wrong PIN');
  });

  service.onRoomChange(room => {
    for (const person of api.visitorsOf(room)) {
      socket.push(person, 'room_settings_updated', undefined);
    }
  });
}
