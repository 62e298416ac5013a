import type { BackgroundTimers, TimerId } from './types';

/*
 * A browser slows the timers of a hidden page down to one a minute, but not those of a worker.
 * So a worker keeps the time, and the page runs the callbacks.
 */

type Order = { id: TimerId; ms?: number; repeats?: boolean };

// Handed over as text, so it can use nothing from outside.
function keepTime() {
  const timers = new Map<TimerId, { stop(): void }>();
  self.onmessage = ({ data: { id, ms, repeats } }: MessageEvent<Order>) => {
    timers.get(id)?.stop();
    timers.delete(id);
    if (ms === undefined) return;
    const tell = () => {
      if (!repeats) timers.delete(id);
      postMessage(id);
    };
    const timer = repeats ? setInterval(tell, ms) : setTimeout(tell, ms);
    timers.set(id, { stop: () => (repeats ? clearInterval(timer) : clearTimeout(timer)) });
  };
}

const callbacks = new Map<TimerId, { call: () => void; repeats: boolean }>();
let lastId = 0;
let worker: Worker | undefined;

function order(message: Order) {
  worker ??= startWorker();
  worker.postMessage(message);
}

function startWorker() {
  const started = new Worker(URL.createObjectURL(new Blob([`(${keepTime})()`])));
  started.onmessage = ({ data: id }: MessageEvent<TimerId>) => {
    const callback = callbacks.get(id);
    if (!callback?.repeats) callbacks.delete(id);
    callback?.call();
  };
  return started;
}

function start(call: () => void, ms: number, repeats: boolean): TimerId {
  const id = ++lastId;
  callbacks.set(id, { call, repeats });
  order({ id, ms, repeats });
  return id;
}

function stop(id: TimerId | undefined) {
  if (id !== undefined && callbacks.delete(id)) order({ id });
}

export const backgroundTimers: BackgroundTimers = {
  setTimeout: (callback, delayMs = 0) => start(callback, delayMs, false),
  clearTimeout: stop,
  setInterval: (callback, intervalMs = 0) => start(callback, intervalMs, true),
  clearInterval: stop,
};
