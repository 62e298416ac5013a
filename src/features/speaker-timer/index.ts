export { speakerTimerContext, useSpeakerTimerEnabled } from './context';
