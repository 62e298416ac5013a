/*
 * Carries two sources of settings into the feature flags: the application context once it is
 * fetched, and the launch parameters whenever they are set. Both listeners react to a store
 * action, turn its payload into a partial state and hand that to the same manager. They write
 * different features, so neither overwrites what the other has set, whichever comes first.
 */
import { featureContexts } from './createFeatureContextManager';
import { fetchApplicationContext } from './features/app-context';
import { setLaunchParams } from './features/app-lifecycle';
import { FeatureContextManager } from './shared/feature-contexts';
import { deviceInfo } from './shared/platform';
import { createActionListener } from './shared/store';
import { compareVersion } from './shared/utilities';

/**
 * The key under which the container finds the manager of all feature contexts; both listeners have
 * to use this one to reach the same state.
 */
const AllFeatures = FeatureContextManager.withContext(...featureContexts);

/** The organisation says which features its meetings have. */
export const syncFeatureContextStateListener = createActionListener({
  trigger: fetchApplicationContext.fulfilled,
  effect: ({ payload }, { getDependency }) => {
    const features = payload.domain?.features;
    // Without a list of features nothing is updated, and the flags stay as they were.
    if (!features) return;
    const { chat, conferencing, kiosk, recording, sip, whiteboard } = features;
    // A group that the answer lacks gives undefined here, not false, so "not said" stays distinct
    // from "switched off".
    getDependency(AllFeatures).updateState({
      calendars: { enabled: features.calendars?.enabled },
      call: {
        enabled: conferencing?.enableCalls,
        sipEnabled: sip?.enabled,
        sipConfigured: sip?.configured,
        enableIncomingCall: sip?.enableIncomingCall,
        disableFrontNormalization: sip?.disableFrontNormalization,
        corpTelephonyEnabled: features.corpTelephony?.enabled,
      },
      chat: { enabled: chat?.enabled, allowAttachments: chat?.allowAttachments },
      conference: {
        enabled: conferencing?.enabled,
        enableMultiScreenSharing: conferencing?.enableMultiScreenSharing,
        maxAllConferencesUsersCount: conferencing?.maxAllConferencesUsersCount,
        maxConferencesCount: conferencing?.maxConferencesCount,
        maxConferenceUsersCount: conferencing?.maxConferenceUsersCount,
      },
      conferenceFeedback: { enabled: conferencing?.feedbackWhenLeaving },
      conferencePresentation: { enabled: features.presentations?.enabled },
      conferenceRecording: {
        enabled: recording?.enabled,
        enableCloudRecording: recording?.enableCloudRecording,
      },
      conferenceWhiteboard: { enabled: whiteboard?.enabled },
      kiosk: {
        enabled: kiosk?.enabled,
        kioskCodeInConferenceAvailable: kiosk?.kioskCodeInConferenceAvailable,
      },
      messengerRoom: {
        enabled: features.messenger?.enabled,
        integrationEnabled: chat?.messengerIntegrationEnabled,
      },
      polls: { enabled: conferencing?.enablePolls },
      noiseSuppression: { enabled: features.nativeMobileConferencing?.noiseSuppressionEnabled },
      roomAccessReminder: { enabled: conferencing?.enableAnonymousRoomAccessExpiresReminder },
      roomSettings: { canDisableAnonymousAccess: conferencing?.enableAnonymousDisabling },
      speakerTimer: { enabled: features.timer?.enabled },
      whiteboardList: { enabled: whiteboard?.enabled },
    });
  },
});

/** The host says from which app version on the module reports how the device fares. */
export const syncRemoteConfigContextListener = createActionListener({
  trigger: setLaunchParams,
  // Both flags are written at each launch, also when the host names no version: that gives false
  // and takes back what an earlier launch switched on.
  effect: ({ payload }, { getDependency }) => {
    getDependency(AllFeatures).updateState({
      conferenceStatistics: {
        enableDeviceInfoLogging: isEnabledFromVersion(payload.enableDeviceInfoLoggingFromVersion),
      },
      powerConsumption: {
        enableSending: isEnabledFromVersion(payload.enablePowerConsumptionReportFromVersion),
      },
    });
  },
});

/**
 * The named version counts as included: for app 2.5.0, "2.4.9" and "2.5.0" give true and "2.5.1"
 * gives false.
 */
function isEnabledFromVersion(version: string | undefined): boolean {
  const firstVersion = version?.trim();
  // Missing, empty and blank text all mean that the host doesn't ask for the reports.
  if (!firstVersion) return false;
  try {
    return compareVersion(deviceInfo.getAppVersion(), firstVersion) >= 0;
  } catch {
    // Text that can't be compared counts as off. If the error got out, the effect would end before
    // `updateState` and both flags would keep their former values.
    return false;
  }
}
