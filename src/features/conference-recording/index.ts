export { CloudRecordingEnabledGate, conferenceRecordingContext, useRecordFlags } from './context';
