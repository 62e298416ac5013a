import {
  createFeatureContext,
  createFlagGate,
  createUseFeatureFlag,
} from '../../shared/feature-contexts';

export const chatContext = createFeatureContext()('chat')({
  enabled: false,
  allowAttachments: false,
});

export const ChatEnabledGate = createFlagGate(chatContext, 'enabled');

export const useChatAllowAttachments = createUseFeatureFlag(chatContext, 'allowAttachments');
