import type { RootState } from '../../shared/store';
import { parseRoom } from './launchParams';

const launchParamsSelector = (state: RootState) => state.appLifecycle.launchParams;

export const launchServerUrlSelector = (state: RootState) =>
  launchParamsSelector(state)?.url.serverURL;

export const launchRoomNameSelector = (state: RootState) => parseLaunchRoom(state)?.[0];

export const launchSessionHallIdSelector = (state: RootState) => parseLaunchRoom(state)?.[1];

function parseLaunchRoom(state: RootState) {
  const room = launchParamsSelector(state)?.url.room;
  return room ? parseRoom(room) : undefined;
}

export const launchUserIsAnonymousSelector = (state: RootState) => {
  const userInfo = launchParamsSelector(state)?.userInfo;
  return userInfo !== undefined && !userInfo.userKey;
};

export const launchUserIsGuestSelector = (state: RootState) =>
  launchParamsSelector(state)?.userInfo?.isGuest === true;

export const launchOutgoingCallsSelector = (state: RootState) =>
  launchParamsSelector(state)?.outgoingCalls;

export const launchLanguageSelector = (state: RootState) => launchParamsSelector(state)?.language;

export const launchJoinIntentIsKioskScreenShareSelector = (state: RootState) =>
  launchParamsSelector(state)?.joinIntent === 'kioskScreenShare';

export const launchFeedbackLinkSelector = (state: RootState) =>
  launchParamsSelector(state)?.feedbackLink;

export const launchExternalFeedbackLinkSelector = (state: RootState) =>
  launchParamsSelector(state)?.externalFeedbackLink;

export const appInBackgroundSelector = (state: RootState) =>
  state.appLifecycle.appState !== 'active';
