/*
 * Turns each socket on the signalling path into a client stream, passes its stanzas to the
 * conferences and drops it there once it closes. The streams, links and refusal times are made
 * once per mount and shared with the control endpoints. A reset ends conferences and streams and
 * also empties links and refusals, while closing the service only ends the former.
 */
import { FOCUS_NICKNAME, SIGNALLING_PATH } from '../../contract/signalling';
import { type Link, goodLink } from '../bridge/MediaPath';
import type { ServiceContext } from '../context';
import { ClientStream } from './ClientStream';
import { Conferences } from './Conferences';
import { mountControls } from './controls';

/** The conference service: signalling, and the conferences that run over it. */
export function mountConference(service: ServiceContext) {
  const links = new Map<string, Link>();
  // The first ask for a name stores its link, so that later asks get the same object.
  const linkOf = (userName = '') => {
    const link = links.get(userName) ?? goodLink();
    links.set(userName, link);
    return link;
  };
  const conferences = new Conferences(service, {
    journal: service.journal,
    linkOf: person => linkOf(person?.name),
  });
  service.occupantsOf = id =>
    [...(conferences.running.get(id)?.room.occupants.values() ?? [])].filter(
      ({ nickname }) => nickname !== FOCUS_NICKNAME,
    );
  const streams = new Set<ClientStream>();
  const refusals = new Map<string, number>();
  mountControls(service, { conferences, streams, linkOf, refusals });

  service.onSocket(SIGNALLING_PATH, (socket, address) => {
    const person = service.personByToken(address.searchParams.get('sessionToken'));
    // The map holds times in milliseconds: an entry of now + 5000 turns the person away for five
    // seconds, and no entry counts as 0.
    if (Date.now() < (refusals.get(person?.name ?? '') ?? 0)) return socket.terminate();
    const client: ClientStream = new ClientStream(socket, address, person, {
      stanza: stanza => conferences.handle(stanza, client),
      closed() {
        streams.delete(client);
        conferences.drop(client);
      },
      findStream: id => [...streams].find(({ resumptionId }) => resumptionId === id),
    });
    streams.add(client);
  });
  const end = () => {
    conferences.clear();
    for (const stream of streams) stream.end('reset');
  };
  service.onReset(() => {
    end();
    links.clear();
    refusals.clear();
  });
  service.onClose(end);
}
