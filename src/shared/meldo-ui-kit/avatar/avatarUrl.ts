/*
 * Makes the address of an avatar picture in a wanted size. The hook takes the server's address
 * from the app location, resolves the path against it, drops the old query and sets the size.
 */
import { useMemo } from 'react';
import { useAppLocation } from '../../device';
import { parseUrl } from '../../text';

export enum Size {
  Large = 'l',
  Medium = 'm',
  Small = 's',
}

export function addSizeToURL(address: string, size: Size): string {
  const url = parseUrl(address);
  if (!url) return address;
  url.searchParams.set('size', size);
  return url.href;
}

/** The address of a person's picture, from the path that the server gives. */
export function getAvatarUrl(path: string, serverURL: string, size: Size): string {
  // The URL constructor throws on input that it can't resolve; the path is then returned
  // unchanged.
  try {
    const url = new URL(path, serverURL);
    url.search = '';
    return addSizeToURL(url.href, size);
  } catch {
    return path;
  }
}

export function useAvatarUrl(path: string | undefined, size: Size): string | undefined {
  const { serverURL } = useAppLocation();
  // Gives undefined while either the path or the server is unknown, which lets the avatar fall
  // back to initials or icon.
  return useMemo(
    () => (path && serverURL ? getAvatarUrl(path, serverURL, size) : undefined),
    [path, serverURL, size],
  );
}
