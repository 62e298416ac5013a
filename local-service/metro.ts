import { request as send, type IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { FastifyInstance } from 'fastify';

/*
 * Fast refresh: Metro's server stands behind this one, so that page, bundle, assets and sockets
 * share one https origin.
 */

/** The page that names the scripts of the module. */
export async function metroPage(port: number): Promise<string> {
  const page = await fetch(`http://127.0.0.1:${port}/`);
  return page.text();
}

/** Whatever the service doesn't know itself. */
export function forwardToMetro(http: FastifyInstance, port: number) {
  http.addHook('onRequest', async (request, reply) => {
    if (!request.is404) return;
    reply.hijack();
    const { raw } = request;
    const asked = toMetro(raw, port);
    asked.on('response', answer => {
      reply.raw.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.pipe(reply.raw);
    });
    asked.on('error', () => reply.raw.writeHead(502).end());
    raw.pipe(asked);
  });
}

export function forwardSocketToMetro(raw: IncomingMessage, browser: Duplex, port: number) {
  const asked = toMetro(raw, port);
  asked.on('upgrade', (answer, metro) => {
    const headers = Object.entries(answer.headers).map(([name, value]) => `${name}: ${value}\r\n`);
    browser.write(`HTTP/1.1 101 Switching Protocols\r\n${headers.join('')}\r\n`);
    browser.pipe(metro).pipe(browser);
    metro.on('error', () => browser.destroy());
    browser.on('error', () => metro.destroy());
  });
  asked.on('response', () => browser.destroy());
  asked.on('error', () => browser.destroy());
  asked.end();
}

const toMetro = ({ method, url, headers }: IncomingMessage, port: number) =>
  send({ host: '127.0.0.1', port, method, path: url, headers });
