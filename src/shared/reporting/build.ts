/** Tells one script bundle from another: eight hexadecimal digits, set when it is built. */
export const BUNDLE_BUILD_ID = process.env.EXPO_PUBLIC_BUNDLE_BUILD_ID ?? '00000000';
