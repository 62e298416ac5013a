import { readFile } from 'node:fs/promises';
import path from 'node:path';
import fastifyStatic from '@fastify/static';
import type { ServiceContext, ServiceOptions } from './context';
import { forwardToMetro, metroPage } from './metro';

const HASHED_NAME = /[.-][0-9a-f]{32}\./;

/**
 * The host page at `/`, the module's browser build beside it, and the list of its scripts, which
 * the host page loads itself. With fast refresh the module comes from Metro instead.
 */
export async function mountPages({ http }: ServiceContext, { dist, metroPort }: ServiceOptions) {
  const module = path.join(dist, 'web');

  // Files with a route of their own go before those that only a wildcard finds.
  await http.register(fastifyStatic, {
    ...files,
    root: path.join(dist, 'host-page'),
    wildcard: false,
  });
  await http.register(fastifyStatic, {
    ...files,
    root: path.join(dist, 'gallery'),
    prefix: '/gallery/',
    decorateReply: false,
  });
  if (metroPort) forwardToMetro(http, metroPort);
  else await http.register(fastifyStatic, { ...files, root: module, decorateReply: false });

  http.get('/module-scripts', async () => {
    const page = metroPort
      ? await metroPage(metroPort)
      : await readFile(path.join(module, 'index.html'), 'utf8');
    return [...page.matchAll(/<script\b[^>]*\bsrc="([^"]+)"/g)].map(([, address = '']) =>
      address.replaceAll('&amp;', '&'),
    );
  });
}

const files = {
  // The build leaves a compressed copy beside each file that gains by it.
  preCompressed: true,
  cacheControl: false,
  setHeaders(response: { setHeader(name: string, value: string): void }, file: string) {
    const forever = HASHED_NAME.test(path.basename(file));
    response.setHeader(
      'cache-control',
      forever ? 'public, max-age=31536000, immutable' : 'no-cache',
    );
  },
};
