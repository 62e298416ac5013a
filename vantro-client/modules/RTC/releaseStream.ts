/** The phone's engine keeps a stream until it is told. The tracks in it go on. */
export function releaseStream(
  stream: MediaStream & { release?(releaseTracks: boolean): void },
): void {
  stream.release?.(false);
}
