/** Stores of rooms with few and with many people, each with every question about the room asked. */
import { createContainer } from '../../src/createContainer';
import { createStore } from '../../src/createStore';
import * as organisation from '../../src/features/app-context';
import { setAppState, setLaunchParams } from '../../src/features/app-lifecycle';
import * as conference from '../../src/features/conference';
import * as room from '../../src/features/room';
import * as sessionHalls from '../../src/features/session-halls';
import type { MeldoRtkRemoteParticipant } from '../../src/shared/rtk';
import type { RootState } from '../../src/shared/store';

declare global {
  interface Window {
    /** Gives the milliseconds that one action takes. */
    createDispatch(people: number): (actions: number) => number;
  }
}

// Fills one store with the room and a hall that holds the same people, and gives back a function
// that times actions on it. The store lives on between calls, so the rounds of a benchmark don't
// pay for filling it.
window.createDispatch = people => {
  const [store] = createStore(createContainer());
  const persons = Array.from({ length: people }, (_, index) => ({ key: `user-${index}` }));
  const users = persons.map(userInfo => ({ userInfo, isAnonymous: false }));
  // The user is the first person, user-0, but stands last among the moderators and in the hall.
  // With 1000 people there are 100 moderators, from user-990 down to user-0, so a search for him
  // has to go through the whole list.
  const userInfo = { userKey: 'user-0', displayName: 'Anna Berg' };
  store.dispatch(setLaunchParams({ url: { room: 'demo@hall' }, userInfo }));
  store.dispatch(organisation.setAppContextLocalParticipantInfo(userInfo));
  store.dispatch(room.setRoomLocalParticipantInfo(userInfo));
  store.dispatch(
    room.roomReceived({
      roomName: 'demo',
      conferenceId: 'demo-main',
      onlineUsers: users,
      usersOnline: people,
      // Every tenth of them, the user last.
      moderators: persons.filter((_, index) => index % 10 === 0).reverse(),
      enableLobby: true,
      enableSessionHall: true,
      sessionHalls: [{ id: 'hall', conferenceId: 'demo-hall', users: [...users].reverse() }],
    }),
  );
  const join = { conferenceId: 'demo-hall', roomName: 'demo', participant: {} };
  // The two actions are dispatched by hand, so the store counts as joined without the thunk
  // running or anything being connected.
  store.dispatch(conference.joinConference.pending('join', join));
  store.dispatch(conference.joinConference.fulfilled('user-0', 'join', join));
  store.dispatch(conference.setRemoteParticipants({ participants: persons.map(takePart) }));

  // Goes by the exported names: a new selector that ends in Selector is measured without a change
  // here. Each gets the conference id too, and those that need only the state ignore it.
  const selectors = Object.entries({ ...organisation, ...room, ...conference, ...sessionHalls })
    .filter(([name]) => name.endsWith('Selector'))
    .map(([, selector]) => selector as (state: RootState, conferenceId: string) => unknown);
  const answers = selectors.map(selector => selector(store.getState(), 'demo-hall'));
  // Subscribed only now, so filling the store doesn't run it. From here on each action asks all
  // the questions again, and that is part of the time measured. Answers are compared by identity:
  // a selector that builds an equal but new array each time throws here.
  store.subscribe(() => {
    const state = store.getState();
    selectors.forEach((selector, index) => {
      if (selector(state, 'demo-hall') === answers[index]) return;
      throw new Error('An action that does not concern the room changed an answer about it');
    });
  });

  return actions => {
    const start = performance.now();
    // Neither is the foreground: its coming and going switches the camera.
    for (let index = 0; index < actions; index++) {
      // The two values take turns, so that each action brings a different one from the last. An
      // even number of actions ends with inactive, and the next call begins with background.
      store.dispatch(setAppState(index % 2 ? 'inactive' : 'background'));
    }
    return (performance.now() - start) / actions;
  };
};

const takePart = ({ key }: { key: string }, index: number): MeldoRtkRemoteParticipant => ({
  id: key,
  userKey: key,
  displayName: key,
  raisedHand: index % 10 === 0,
  isLocalRecorder: false,
  connectionStatus: 'active',
  screenShareDrawAccess: 'off',
});
