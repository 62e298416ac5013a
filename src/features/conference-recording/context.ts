/*
 * Creates the context of the recording feature with both flags false, and builds a gate and a hook
 * that take the same two flags.
 */
import {
  createFeatureContext,
  createFlagGate,
  createUseFeatureFlag,
} from '../../shared/feature-contexts';

export const conferenceRecordingContext = createFeatureContext()('conferenceRecording')({
  enabled: false,
  enableCloudRecording: false,
});

export const CloudRecordingEnabledGate = createFlagGate(
  conferenceRecordingContext,
  'enabled',
  'enableCloudRecording',
);

export const useRecordFlags = createUseFeatureFlag(
  conferenceRecordingContext,
  'enabled',
  'enableCloudRecording',
);
