import type { BackgroundTimers } from './types';

// React Native's own timers go on in the background as long as a headless task runs, and the
// host's call service runs one. Taken here once, so that these may replace the global ones.
const { setTimeout, clearTimeout, setInterval, clearInterval } = globalThis;

export const backgroundTimers: BackgroundTimers = {
  setTimeout: (callback, delayMs = 0) => Number(setTimeout(callback, delayMs)),
  clearTimeout,
  setInterval: (callback, intervalMs = 0) => Number(setInterval(callback, intervalMs)),
  clearInterval,
};
