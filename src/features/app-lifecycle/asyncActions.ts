import { hostModules } from '../../shared/platform';
import { createAsyncThunk } from '../../shared/store';

/** Tells the host that the module is done, with an address for the host to open if there is one. */
export const closeApp = createAsyncThunk('app-lifecycle/closeApp', (url: string | undefined) => {
  hostModules.ExternalApiModule.sendReadyToClose(url);
});
