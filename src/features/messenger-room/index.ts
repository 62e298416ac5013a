export { messengerRoomContext, useMessengerRoomFlags } from './context';
