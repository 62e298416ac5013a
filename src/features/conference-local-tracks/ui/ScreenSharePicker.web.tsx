/** A browser asks by itself what to share. */
export const ScreenSharePicker = () => null;
