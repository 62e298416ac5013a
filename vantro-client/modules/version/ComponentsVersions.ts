/*
 * Registers a listener for the versions element and files what the focus tells by component name,
 * for `getComponentVersion` to read. Names are not removed again, so the last version told stays.
 */
import { VERSIONS } from '../../../contract/signalling';
import type { VantroConference } from '../../VantroConference';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/version/ComponentsVersions');

/** Which versions of the service's components a conference runs on, as its focus tells. */
export class ComponentsVersions {
  private readonly versions = new Map<string, string>();

  constructor(conference: VantroConference) {
    conference.addCommandListener(VERSIONS, (node, _endpointId, jid) => {
      // Other occupants can send this element too, so the sender's JID decides.
      if (!conference.isFocus(jid)) {
        logger.warn('Received versions not from the focus user: ', node, jid);
        return;
      }
      for (const { attributes, value } of node.children) {
        const { name } = attributes;
        // An element can come again unchanged with a later presence, and is then neither stored
        // nor logged anew.
        if (!name || this.versions.get(name) === value) continue;
        this.versions.set(name, value);
        logger.info(`Got ${name} version: ${value}`);
      }
    });
  }

  getComponentVersion(name: string): string | undefined {
    return this.versions.get(name);
  }
}
