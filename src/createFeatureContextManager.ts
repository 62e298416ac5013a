/*
 * Gathers the context that each feature declares for itself into one list and builds the manager
 * of feature switches from it. The container calls the factory at the bottom when a run first asks
 * for the manager, and App then hands that manager to the screens through a provider. A feature's
 * context has to be in the list for the manager to be given it; importing it alone is not enough.
 */
import { calendarContext } from './features/calendar/context';
import { callContext } from './features/call/context';
import { chatContext } from './features/chat/context';
import { conferenceContext } from './features/conference/context';
import { conferenceFeedbackContext } from './features/conference-feedback/context';
import { conferencePresentationContext } from './features/conference-presentation/context';
import { conferenceRecordingContext } from './features/conference-recording/context';
import { conferenceStatisticsContext } from './features/conference-statistics/context';
import { conferenceWhiteboardContext } from './features/conference-whiteboard/context';
import { kioskContext } from './features/kiosk-connect/context';
import { messengerRoomContext } from './features/messenger-room/context';
import { noiseSuppressionContext } from './features/noise-suppression/context';
import { pollsContext } from './features/polls/context';
import { powerConsumptionContext } from './features/power-consumption/context';
import { roomAccessReminderContext } from './features/room-access-reminder/context';
import { roomSettingsContext } from './features/room-settings/context';
import { speakerTimerContext } from './features/speaker-timer/context';
import { whiteboardListContext } from './features/whiteboard-list/context';
import { FeatureContextManager } from './shared/feature-contexts';

/** The switches of every feature; each reads its own with `FeatureContextManager.withContext`. */
export const featureContexts = [
  calendarContext,
  callContext,
  chatContext,
  conferenceContext,
  conferenceFeedbackContext,
  conferencePresentationContext,
  conferenceRecordingContext,
  conferenceStatisticsContext,
  conferenceWhiteboardContext,
  kioskContext,
  messengerRoomContext,
  noiseSuppressionContext,
  pollsContext,
  powerConsumptionContext,
  roomAccessReminderContext,
  roomSettingsContext,
  speakerTimerContext,
  whiteboardListContext,
];

/**
 * Each call makes a new manager, so runs don't share one, though all are given the same array.
 * createContainer binds this function directly, and the get that factories receive is ignored.
 */
export const createFeatureContextManager = () => new FeatureContextManager(featureContexts);
