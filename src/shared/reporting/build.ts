/** Tells one script bundle from another: eight hexadecimal digits, set where the bundle starts. */
export const BUNDLE_BUILD_ID =
  (globalThis as { BUNDLE_BUILD_ID?: string }).BUNDLE_BUILD_ID || '00000000';
