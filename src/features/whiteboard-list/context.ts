/*
 * Holds the whiteboard list's feature flag, off by default, and the gate using it.
 */
import { createFeatureContext, createFlagGate } from '../../shared/feature-contexts';

export const whiteboardListContext = createFeatureContext()('whiteboardList')({
  enabled: false,
});

export const WhiteboardEnabledGate = createFlagGate(whiteboardListContext, 'enabled');
