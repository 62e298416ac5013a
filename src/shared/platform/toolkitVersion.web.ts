// The browser's toolkit has no number of its own that would mean anything to a reader.
// @ts-expect-error It comes without types.
import ReactNativeVersion from 'react-native/Libraries/Core/ReactNativeVersion';

export const toolkitVersion: string = ReactNativeVersion.getVersionString();
