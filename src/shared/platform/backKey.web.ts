/*
 * Offers Escape to the handlers from the newest to the oldest until one returns true, and listens
 * to the keyboard only while there are handlers.
 */
import type { BackKey } from './types';

const handlers: { handler: () => boolean }[] = [];

/** Escape is a browser's back key. */
function pressBackKey(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented) return;
  if ([...handlers].reverse().some(({ handler }) => handler())) event.preventDefault();
}

export const backKey: BackKey = {
  addHandler(handler) {
    // A new object for each call, so a handler added twice has two entries and each remover takes
    // out its own.
    const entry = { handler };
    if (handlers.push(entry) === 1) window.addEventListener('keydown', pressBackKey);
    return () => {
      const index = handlers.indexOf(entry);
      if (index === -1) return;
      handlers.splice(index, 1);
      if (handlers.length === 0) window.removeEventListener('keydown', pressBackKey);
    };
  },
};
