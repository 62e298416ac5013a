/*
 * Checks how the stored identifiers are made, cached and removed, against a Map in place of real
 * storage. startWith() loads a new copy of the settings module each time, so every call acts like
 * a new start of the process with the given entries. The import above the helpers is of types only
 * and loads nothing.
 */
import type * as SettingsModule from './Settings';
import type { KeyValueStorage } from './vantroLocalStorage';

function startWith(stored: Record<string, string>) {
  const entries = new Map(Object.entries(stored));
  const storage: KeyValueStorage = {
    getItem: jest.fn(key => entries.get(key)),
    setItem: (key, value) => entries.set(key, value),
    removeItem: key => entries.delete(key),
  };
  // The ids are remembered for as long as the process lives.
  jest.resetModules();
  // Required after the reset, this copy has empty caches. Without that, ids from an earlier test
  // would be returned and the storage never asked.
  const { Settings } = jest.requireActual<typeof SettingsModule>('./Settings');
  Settings.init(storage);
  return { Settings, entries, storage };
}

// Newly made ids are logged, which would clutter the output.
beforeEach(() => jest.spyOn(console, 'info').mockImplementation());

test('ids are made once and kept', () => {
  const { Settings, entries, storage } = startWith({});
  const { machineId, statsUserName } = Settings;
  // The parts add up to 12 + 1 + 3 + 1 + 15 = 32 hexadecimal digits.
  expect(machineId).toMatch(/^[0-9a-f]{12}4[0-9a-f]{3}[89ab][0-9a-f]{15}$/);
  expect(Object.fromEntries(entries)).toEqual({ vantroMeetId: machineId, statsUserName });
  // Forgets the reads made so far, so that the check below counts only those of the second access.
  jest.mocked(storage.getItem).mockClear();
  expect([Settings.machineId, Settings.statsUserName]).toEqual([machineId, statsUserName]);
  expect(storage.getItem).not.toHaveBeenCalled();
  // A new start with the same entries has to find the name in storage, as its cache is empty.
  expect(startWith(Object.fromEntries(entries)).Settings.statsUserName).toBe(statsUserName);
});

test('an id of an earlier version wins', () => {
  const { Settings, entries } = startWith({ billingId: 'old', vantroMeetId: 'new' });
  expect(Settings.machineId).toBe('old');
  // The older id is also copied over the newer one, not just returned.
  expect(entries.get('vantroMeetId')).toBe('old');
});

test('an empty session id is none', () => {
  const { Settings, entries } = startWith({});
  Settings.sessionId = 'session';
  expect(Settings.sessionId).toBe('session');
  // Setting an empty id removes the entry instead of storing an empty string.
  Settings.sessionId = '';
  expect(Settings.sessionId).toBe('');
  expect(entries.has('sessionId')).toBe(false);
});
