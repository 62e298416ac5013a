// What Android's and common desktop file systems refuse in a name, path separators among it.
const refused = /[\p{Cc}"*/:<>?\\|]/gu;
const maxBytes = 255;

/** Makes one usable file name of a name that came from somebody else; it can't lead out of its directory. */
export function sanitizeFileName(name: string): string {
  // Of a very long name only both ends can stay, and reading the rest could take minutes.
  const ends = name.length > 2 * maxBytes ? name.slice(0, maxBytes) + name.slice(-maxBytes) : name;
  const safe = ends.replace(refused, '_').replace(/^[\s.]+|[\s.]+$/g, '');
  if (!safe) return 'file';
  const extension = /\.[^.\s]{1,15}$/.exec(safe)?.[0] ?? '';
  const stem = [...safe.slice(0, safe.length - extension.length)];
  while (byteLength(stem.join('') + extension) > maxBytes) stem.pop();
  return stem.join('') + extension;
}

function byteLength(text: string): number {
  return new TextEncoder().encode(text).length;
}
