import type { RootState } from './types';

/** Lets services outside the screens ask the current state. */
export class StoreService {
  constructor(private readonly getStore: () => { getState: () => RootState }) {}

  getState<T>(selector: (state: RootState) => T): T {
    return selector(this.getStore().getState());
  }
}
