import { createContext, useContext } from 'react';

/** Where the module was started from. */
export interface AppLocation {
  serverURL: string | undefined;
}

export const AppLocationContext = createContext<AppLocation>({ serverURL: undefined });

export const useAppLocation = () => useContext(AppLocationContext);
