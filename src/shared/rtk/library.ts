import type * as ClientLibrary from '../../../vantro-client';

type Library = typeof ClientLibrary;

let library: Library | undefined;

/** Nothing on the first screen needs it, so it comes with the engine's initialisation. */
export async function loadLibrary(): Promise<Library> {
  return (library ??= await import('../../../vantro-client'));
}

export function getLibrary(): Library {
  if (!library) throw new Error('MeldoRtk: the engine is not initialised');
  return library;
}
