import { SIGNALLING_PATH } from '../../contract/signalling';
import { type Link, goodLink } from '../bridge/MediaPath';
import type { ServiceContext } from '../context';
import { ClientStream } from './ClientStream';
import { Conferences } from './Conferences';

/** The conference service: signalling and the conferences that run over it. */
export function mountConference(service: ServiceContext) {
  const links = new Map<string, Link>();
  const linkOf = (userName = '') => {
    const link = links.get(userName) ?? goodLink();
    links.set(userName, link);
    return link;
  };
  const conferences = new Conferences(service, linkOf);

  service.onSocket(SIGNALLING_PATH, (socket, address) => {
    const client: ClientStream = new ClientStream(socket, address, {
      logIn: () => service.personByToken(address.searchParams.get('sessionToken')),
      stanza: stanza => conferences.handle(stanza, client),
      closed: () => conferences.drop(client),
    });
  });
  service.onReset(() => conferences.clear());
}
