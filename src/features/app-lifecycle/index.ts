export { closeApp } from './asyncActions';
export type { LaunchParams, LaunchUserInfo } from './launchParams';
export {
  appInBackgroundSelector,
  launchExternalFeedbackLinkSelector,
  launchFeedbackLinkSelector,
  launchJoinIntentIsKioskScreenShareSelector,
  launchLanguageSelector,
  launchOutgoingCallsSelector,
  launchRoomNameSelector,
  launchServerUrlSelector,
  launchSessionHallIdSelector,
  launchUserIsAnonymousSelector,
  launchUserIsGuestSelector,
} from './selectors';
export { setAppState, setLaunchParams } from './slice';
