import { isPlainObject } from '@reduxjs/toolkit';

/** Shows in a report that there was a value, without telling it. */
export const masked = <T>(value: T) => (value ? '[Filtered]' : value);

const secretFields = new Set([
  'headers',
  'authorization',
  'x-pin-code',
  'x-enter-ticket',
  'token',
  'sessiontoken',
  'pincode',
  'ticketid',
  'streamkey',
]);
export const isSecretField = (name: string) => secretFields.has(name.toLowerCase());

const secretParameter = /([?&](?:sessionToken|pinCode|ticketId)=)[^&#\s"'<>\\]+/gi;
// A moderator's answer to somebody in the lobby names the ticket in its path.
const ticketInPath = /(\/roomtickets\/)(?!room\/|\$\{)[^/?#\s]+(?=\/(?:accept|reject)\b)/g;

/**
 * The same record without what would let its reader into a meeting. Callers report whatever they
 * caught, and the client records addresses by itself, so every report passes here.
 */
export function withoutSecrets<T>(record: T): T {
  return clean(record) as T;
}

function clean(value: unknown): unknown {
  if (typeof value === 'string') {
    return value.replace(secretParameter, '$1[Filtered]').replace(ticketInPath, '$1[Filtered]');
  }
  if (Array.isArray(value)) return value.map(clean);
  // What is no plain record belongs to the client itself and doesn't leave the device.
  if (!isPlainObject(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([field, content]) => [
      field,
      isSecretField(field) ? masked(content) : clean(content),
    ]),
  );
}
