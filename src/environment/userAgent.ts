/** Adds to the runtime's own text what the module runs on, each token once. */
export function describeUserAgent(
  userAgent: string | undefined,
  toolkitVersion: string,
  androidApiLevel: number,
): string {
  const toolkit = `ReactNative/${toolkitVersion}`;
  const android = `(android ${androidApiLevel})`;
  const tokens = userAgent ? [userAgent] : [];
  if (!userAgent?.includes(toolkit)) tokens.unshift(toolkit);
  if (!userAgent?.includes(android)) tokens.push(android);
  return tokens.join(' ');
}
