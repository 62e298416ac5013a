// A browser runs another toolkit, but the module is to see a phone.
// @ts-expect-error It comes without types.
import ReactNativeVersion from 'react-native/Libraries/Core/ReactNativeVersion';

export const toolkitVersion: string = ReactNativeVersion.getVersionString();
