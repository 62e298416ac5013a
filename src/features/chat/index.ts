export { chatContext, ChatEnabledGate, useChatAllowAttachments } from './context';
