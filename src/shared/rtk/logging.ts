/*
 * Routes the library's log to the host app's. initLogging replaces the console transport with one
 * whose functions turn each argument into text, join the texts with spaces and mask secrets before
 * writing. It takes effect once, and loadLibrary must have finished by then, since getLibrary
 * throws until it has.
 */
import type { LogLevel } from '../platform';
import { hostModules } from '../platform';
import { withoutSecrets } from '../reporting';
import { getLibrary } from './library';

/**
 * The names serve twice: as the transport's methods and as the level handed to the host.
 */
const levels: LogLevel[] = ['trace', 'debug', 'info', 'log', 'warn', 'error'];

/** These tell more than anybody reads. */
const levelByLogger: Record<string, LogLevel> = {
  'modules/RTC/TracedPeerConnection': 'info',
  'modules/jingle/JingleDispatcher': 'info',
  'modules/jingle/JingleMediaSession': 'info',
  'modules/xmpp/ChatRoom': 'warn',
};

/** Each function gets the logger's name first, which the host's log has no use for. */
const hostLog = Object.fromEntries(
  levels.map(level => [
    level,
    (_logger: unknown, ...args: unknown[]) =>
      hostModules.LogBridgeModule?.write(level, withoutSecrets(args.map(describe).join(' '))),
  ]),
);

let isInstalled = false;

/** Sends the library's log to the host app's instead of the console. */
export function initLogging(): void {
  if (isInstalled) return;
  isInstalled = true;
  const library = getLibrary();
  library.setGlobalOptions({ disableCallerInfo: true });
  library.removeGlobalTransport(console);
  library.addGlobalTransport(hostLog);
  library.setLogLevel('trace');
  for (const [id, level] of Object.entries(levelByLogger)) library.setLogLevelById(level, id);
}

/** The library's, so its lines go the same way. */
export const getLogger = (name: string) => getLibrary().getLogger(name);

/**
 * Errors are spelt out because JSON.stringify skips their message and stack, which aren't
 * enumerable.
 */
function describe(value: unknown): string {
  if (value instanceof Error) {
    const { name, message, code } = value as Error & { code?: unknown };
    return `Error(${name})${toJson({ message, code, stack: describeStack(value) })}`;
  }
  return typeof value === 'object' && value !== null ? toJson(value) : String(value);
}

function describeStack(error: Error): string {
  const stacks: string[] = [];
  const seen = new Set<Error>();
  for (let current: unknown = error; current instanceof Error;) {
    stacks.push(current.stack ?? '');
    // The stack is added before this test, so causes that form a ring of A and B give A, B, A and
    // then stop.
    if (seen.has(current)) break;
    seen.add(current);
    const cause: unknown = current.cause;
    // A cause given as a function is called with its error as this.
    current = typeof cause === 'function' ? cause.call(current) : cause;
  }
  return stacks.join('\nCaused by: ');
}

function toJson(value: object): string {
  try {
    // Masked while keys and values are still apart; the joined line goes through withoutSecrets
    // once more.
    return JSON.stringify(withoutSecrets(value));
  } catch {
    return '[object with circular refs?]';
  }
}
