/*
 * Turns the answer to a service query into ICE servers for a peer connection: a STUN or TURN
 * service with a host becomes one URL with its credentials, and other services are passed over.
 */
import { childElements } from './elements';

/** https://xmpp.org/extensions/xep-0215.html: relays, and who tells us our address. */
export const EXTERNAL_SERVICES_NS = 'urn:xmpp:extdisco:2';

export function readIceServers(answer: Element, useTurnUdp: boolean): RTCIceServer[] {
  return childElements(answer, 'services')
    .flatMap(services => childElements(services, 'service'))
    .flatMap(service => {
      const read = (name: string) => service.getAttribute(name) || undefined;
      const type = read('type');
      const host = read('host');
      const transport = read('transport');
      const isTurn = type === 'turn' || type === 'turns';
      if (!host || (!isTurn && type !== 'stun')) return [];
      // A turn service that names no transport counts as UDP here, so it too needs useTurnUdp;
      // turns is not affected.
      if (type === 'turn' && transport !== 'tcp' && !useTurnUdp) return [];
      const port = read('port') ? `:${read('port')}` : '';
      // Only relay URLs take a transport, as in turn:host:443?transport=tcp.
      const query = isTurn && transport ? `?transport=${transport}` : '';
      return {
        urls: `${type}:${host}${port}${query}`,
        username: read('username'),
        credential: read('password'),
      };
    });
}
