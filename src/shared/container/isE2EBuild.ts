/** A build for automated runs, which a test driver can steer. Fixed when the bundle is built. */
export function isE2EBuild(): boolean {
  return process.env.EXPO_PUBLIC_E2E_BUILD === 'true';
}
