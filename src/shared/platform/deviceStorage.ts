import AsyncStorage from '@react-native-async-storage/async-storage';

/** What the device keeps between meetings. */
export interface DeviceStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
  getAllKeys(): Promise<readonly string[]>;
  multiGet(keys: readonly string[]): Promise<readonly [key: string, value: string | null][]>;
}

export const deviceStorage: DeviceStorage = AsyncStorage;
