/*
 * Builds the people and rooms the service begins with and lists them for the host page.
 * `firstPeople` and `firstRooms` make new objects on every call, so a second call returns records
 * untouched by earlier changes. The route doesn't use them: it reads the maps of the service
 * context at each request, and so shows the rooms as they stand then.
 */
import { randomBytes } from 'node:crypto';
import type { SessionHall, UserInfo } from '../contract/records';
import type { Person, Room, ServiceContext } from './context';

/** `GET /control/directory`: whom the host page can start the module for, and where. */
export function mountDirectory({ http, people, rooms }: ServiceContext) {
  http.get('/control/directory', () => ({
    people: [...people.values()].map(({ name, displayName, sessionToken, userInfo }) => ({
      name,
      displayName,
      sessionToken,
      userInfo,
    })),
    rooms: [...rooms.values()].map(({ roomName, title }) => ({ roomName, title })),
  }));
}

export function firstPeople(): Person[] {
  return [
    user('anna', 'Anna Berg'),
    user('ben', 'Ben Okafor'),
    user('clara', 'Clara Ruiz'),
    user('david', 'David Chen'),
    anonymous('guest', 'Gina Guest'),
    anonymous('visitor', 'Victor Visitor'),
    { ...user('kiosk', 'Meeting room 1'), kind: 'kiosk' },
  ];
}

/** Anna moderates every room. */
export function firstRooms(): Room[] {
  return [
    room('demo', 'Demo'),
    { ...room('secured', 'With a PIN'), securityType: 'pinCode', pinCode: '1234' },
    { ...room('lobby', 'With a lobby'), enableLobby: true },
    {
      ...room('halls', 'With session halls'),
      enableSessionHall: true,
      sessionHalls: [hall('halls', 'north', 'North'), hall('halls', 'south', 'South')],
    },
  ];
}

function user(name: string, displayName: string): Person {
  const email = `${name}@example.com`;
  return {
    name,
    displayName,
    kind: 'user',
    sessionToken: newToken(),
    userInfo: { userKey: `user-${name}`, displayName, isGuest: false, email },
  };
}

function anonymous(name: string, displayName: string): Person {
  return {
    name,
    displayName,
    kind: 'anonymous',
    sessionToken: newToken(),
    userInfo: { anonymousId: `anonymous-${name}`, displayName, isGuest: true },
  };
}

const newToken = () => randomBytes(24).toString('base64url');

/**
 * The key must equal the `userKey` that `user('anna', …)` builds, since `isModerator` compares the
 * two.
 */
const anna: UserInfo = { key: 'user-anna', firstname: 'Anna', surname: 'Berg' };

/**
 * Begins with every option off; `firstRooms` spreads its differences over the result. Each room
 * gets its own copy of the moderator, so that a change in place stays within that room.
 */
function room(roomName: string, title: string): Room {
  return {
    roomName,
    title,
    description: '',
    conferenceId: `${roomName}-main`,
    stageConferenceId: `${roomName}-stage`,
    audioPolicy: 'none',
    videoPolicy: 'none',
    screenSharePolicy: 'none',
    securityType: 'none',
    pinCode: '',
    sipSettings: { sipNumber: '', phoneNumbers: [] },
    moderators: [{ ...anna }],
    anonymousModerators: [],
    enableLobby: false,
    enableSessionHall: false,
    disableHallsMoves: false,
    sessionHalls: [],
    disableVirtualBackgrounds: false,
  };
}

/**
 * `hall('halls', 'north', 'North')` gets the conference `halls-north` and the chat room
 * `halls@north`. An id of `main` or `stage` would clash with the room's own conferences, which
 * `roomByConference` looks at first.
 */
function hall(roomName: string, id: string, title: string): SessionHall {
  return {
    id,
    conferenceId: `${roomName}-${id}`,
    title,
    chatRoom: `${roomName}@${id}`,
    users: [],
  };
}
