const levelNames = ['trace', 'debug', 'info', 'log', 'warn', 'error'] as const;

export type LogLevel = (typeof levelNames)[number];
type LogFunction = (...args: unknown[]) => void;

/** Where log lines go. Each function gets the logger's prefix first, then what was logged. */
export type LogTransport = Partial<Record<LogLevel, LogFunction>>;
export type Logger = Record<LogLevel, LogFunction>;

export const levels = {
  TRACE: 'trace',
  DEBUG: 'debug',
  INFO: 'info',
  LOG: 'log',
  WARN: 'warn',
  ERROR: 'error',
} as const satisfies Record<string, LogLevel>;

const transports = new Set<LogTransport>([console]);
const levelById = new Map<string, LogLevel>();
let globalLevel: LogLevel = levels.INFO;

function write(id: string, level: LogLevel, args: unknown[]): void {
  const threshold = levelById.get(id) ?? globalLevel;
  if (levelNames.indexOf(level) < levelNames.indexOf(threshold)) return;
  for (const transport of transports) transport[level]?.(`[${id}]`, ...args);
}

/** Loggers with the same id, usually the module's path, share their level. */
export function getLogger(id: string): Logger {
  return Object.fromEntries(
    levelNames.map(level => [level, (...args: unknown[]) => write(id, level, args)]),
  ) as Logger;
}

export function setLogLevel(level: LogLevel): void {
  globalLevel = level;
}

/** Holds over the global level, also for a logger that is made later. */
export function setLogLevelById(level: LogLevel, id: string): void {
  levelById.set(id, level);
}

/** The console is the one there is at first. */
export function addGlobalTransport(transport: LogTransport): void {
  transports.add(transport);
}

export function removeGlobalTransport(transport: LogTransport): void {
  transports.delete(transport);
}

export interface LogOptions {
  disableCallerInfo?: boolean;
}

/**
 * The one option there is asks us not to look for the function that logged a line. We never do:
 * it takes a stack trace a line.
 */
export function setGlobalOptions(_options: LogOptions): void {}
