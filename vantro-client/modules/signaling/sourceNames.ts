import { MediaType } from '../../mediaTypes';
import { isValidNumber } from '../util/numbers';

/**
 * A source's name says whose it is, what it carries and which of its owner's sources of that kind
 * it is: `1a2b3c4d-v0`.
 */
export function getSourceNameForVantroTrack(endpointId: string, mediaType: string, index: number) {
  return `${endpointId}-${mediaType.charAt(0)}${index}`;
}

export function getMediaTypeFromSourceName(sourceName: string): 'audio' | 'video' {
  const lastHyphen = sourceName.lastIndexOf('-');
  const letter = lastHyphen < 0 ? '' : sourceName.charAt(lastHyphen + 1);
  if (letter === 'v') return MediaType.VIDEO;
  if (letter === 'a') return MediaType.AUDIO;
  throw new Error(`Invalid source name: ${sourceName}`);
}

export function getSourceIndexFromSourceName(sourceName: string): number {
  const index = Number(sourceName.slice(sourceName.lastIndexOf('-') + 2));
  if (!isValidNumber(index)) {
    throw new Error(`Failed to parse track idx for source name: ${sourceName}`);
  }
  return index;
}
