import { createSlice, original } from '@reduxjs/toolkit';
import type { PayloadAction } from '@reduxjs/toolkit';
import type { ApplicationContext } from '../../shared/api';
import { masked } from '../../shared/reporting';
import { reuseEqualParts } from '../../shared/utilities';
import { fetchApplicationContext } from './asyncActions';
import type { LocalParticipantInfo } from './localParticipantInfo';

interface AppContextState {
  /** What the service says about the user and the organisation. */
  appContext?: ApplicationContext;
  /** What the host says about the local participant. */
  localParticipantInfo?: LocalParticipantInfo;
}

const initialState: AppContextState = {};

export const appContextSlice = createSlice({
  name: 'app-context',
  initialState,
  reducers: {
    setAppContextLocalParticipantInfo(
      state,
      { payload }: PayloadAction<LocalParticipantInfo | undefined>,
    ) {
      state.localParticipantInfo = payload;
    },
  },
  extraReducers: builder =>
    builder.addCase(fetchApplicationContext.fulfilled, (state, { payload }) => {
      state.appContext = reuseEqualParts(original(state)?.appContext, payload);
    }),
});

export const { setAppContextLocalParticipantInfo } = appContextSlice.actions;

export const maskAppContext = ({ appContext, localParticipantInfo }: AppContextState) => {
  const { user: _user, ...organisation } = appContext ?? {};
  return {
    appContext: appContext && organisation,
    localParticipantInfo: masked(localParticipantInfo),
  };
};
