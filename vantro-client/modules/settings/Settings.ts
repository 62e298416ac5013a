/*
 * Gives out the identifiers kept in storage and makes the lasting ones when they are first asked
 * for. The stats name and the machine id are read once, then served from variables of the module;
 * the session id is read from storage each time. init() changes the storage but leaves those
 * variables alone, so it has to run before the first access if its storage is to supply the ids.
 */
import { getLogger } from '../util/logger';
import { randomElement, randomHexString } from '../util/RandomHelpers';
import type { KeyValueStorage } from './vantroLocalStorage';
import { vantroLocalStorage } from './vantroLocalStorage';

const logger = getLogger('modules/settings/Settings');

const STATS_USER_NAME = 'statsUserName';
const MACHINE_ID = 'vantroMeetId';
const OLD_MACHINE_ID = 'billingId';
const SESSION_ID = 'sessionId';

/**
 * Usable without init(), which only replaces this default.
 */
let storage: KeyValueStorage = vantroLocalStorage;
/**
 * Empty means not read yet. An empty string in storage therefore counts as no id, and a new one is
 * made.
 */
let cachedStatsUserName = '';
let cachedMachineId = '';

/** The identifiers that the library keeps on the device. */
export const Settings = {
  init(externalStorage?: KeyValueStorage): void {
    // Calling init() without a storage goes back to the default one.
    storage = externalStorage ?? vantroLocalStorage;
  },

  /** The same in every conference, until the storage is cleared. */
  get statsUserName(): string {
    // Storage is asked only while the cache is empty.
    cachedStatsUserName ||= storage.getItem(STATS_USER_NAME) ?? '';
    if (!cachedStatsUserName) {
      cachedStatsUserName = generateUsername();
      logger.info('generated stats id', cachedStatsUserName);
      storage.setItem(STATS_USER_NAME, cachedStatsUserName);
    }
    return cachedStatsUserName;
  },

  get machineId(): string {
    if (cachedMachineId) return cachedMachineId;
    const oldId = storage.getItem(OLD_MACHINE_ID);
    // With "old" under the older key and "new" under the current one, "old" wins and is written to
    // the current key below. The older entry is not removed, so it wins again at the next start.
    cachedMachineId = oldId || storage.getItem(MACHINE_ID) || '';
    if (!cachedMachineId) {
      cachedMachineId = generateMachineId();
      logger.info('generated id', cachedMachineId);
      storage.setItem(MACHINE_ID, cachedMachineId);
    } else if (oldId) {
      storage.setItem(MACHINE_ID, oldId);
    }
    return cachedMachineId;
  },

  get sessionId(): string {
    // Not cached, so a change made in storage by others is seen at the next read.
    return storage.getItem(SESSION_ID) || '';
  },

  set sessionId(id: string) {
    if (id) storage.setItem(SESSION_ID, id);
    else storage.removeItem(SESSION_ID);
  },
};

/** A version 4 UUID without its hyphens (RFC 9562, section 5.4). */
function generateMachineId(): string {
  // The 13th digit is the version, 4. The 17th is one of 8, 9, a and b, as its two highest bits
  // are fixed at 10. With 12 + 1 + 3 + 1 + 15 the length is 32.
  return `${randomHexString(12)}4${randomHexString(3)}${randomElement('89ab')}${randomHexString(15)}`;
}

const syllables = ['ba', 'de', 'fi', 'go', 'ka', 'le', 'mi', 'no', 'pu', 'ra', 'se', 'ti', 'vo'];

/** Easier to tell apart by eye than an id: "Tirago-3f91c0". */
function generateUsername(): string {
  // Three draws such as "ti", "ra" and "go" give "tirago", then "Tirago". A syllable may come up
  // twice. The 13 syllables allow only 13 × 13 × 13 = 2197 names, so the hexadecimal end does most
  // to keep them apart.
  const name = Array.from({ length: 3 }, () => randomElement(syllables)).join('');
  return `${name.charAt(0).toUpperCase()}${name.slice(1)}-${randomHexString(6)}`;
}
