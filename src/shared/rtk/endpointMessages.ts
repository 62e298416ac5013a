// What participants and the service send each other in a conference, as all clients know it.

interface ScreenShareDrawMessage {
  type: 'screen-share-draw';
  /** Belongs to the drawing feature. */
  value: string;
}

interface PinCodeUpdatedMessage {
  type: 'pin-code-updated';
  /** Absent when the room has none any more. */
  pinCode?: string;
}

interface VideoMuteMessage {
  type: 'video-mute';
  /** Whose video is to be turned off. */
  participant: string;
}

export const buildScreenShareDrawMessage = (value: string): ScreenShareDrawMessage => ({
  type: 'screen-share-draw',
  value,
});

export function isScreenShareDrawMessage(message: unknown): message is ScreenShareDrawMessage {
  return hasType(message, 'screen-share-draw') && typeof message.value === 'string';
}

export function isHandRaiseUpdatedMessage(
  message: unknown,
): message is { type: 'hand-raise-updated' } {
  return hasType(message, 'hand-raise-updated');
}

export function isPinCodeUpdatedMessage(message: unknown): message is PinCodeUpdatedMessage {
  return (
    hasType(message, 'pin-code-updated') &&
    (message.pinCode === undefined || typeof message.pinCode === 'string')
  );
}

export function isVideoMuteMessage(message: unknown): message is VideoMuteMessage {
  return hasType(message, 'video-mute') && typeof message.participant === 'string';
}

function hasType(message: unknown, type: string): message is Record<string, unknown> {
  return (
    typeof message === 'object' && message !== null && 'type' in message && message.type === type
  );
}
