/** Negative, zero or positive as dotted version `a` is lower than, equal to or higher than `b`. */
export function compareVersion(a: string, b: string): number {
  const aParts = readVersion(a);
  const bParts = readVersion(b);
  for (let index = 0; index < Math.max(aParts.length, bParts.length); index++) {
    const difference = (aParts[index] ?? 0) - (bParts[index] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}

function readVersion(version: string): number[] {
  if (!/^\d+(\.\d+)*$/.test(version)) throw new Error(`Not a dotted version: "${version}"`);
  return version.split('.').map(Number);
}
