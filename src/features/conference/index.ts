export { buildRoomWithSessionHallKey } from './buildRoomWithSessionHallKey';
export { conferenceContext, useMultiScreenSharingEnabled } from './context';
