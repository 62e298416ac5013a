import type { ServiceContext } from '../context';
import { Api } from './Api';
import { mountControls } from './controls';
import { mountFiles } from './files';
import { mountLobby } from './lobby';
import { mountMetrics } from './metrics';
import { mountOrganisation } from './organisation';
import { mountRooms } from './rooms';
import { mountTime } from './time';

/** The REST API and the system socket: one file a domain, made from the contract's table. */
export function mountApi(service: ServiceContext) {
  const api = new Api(service);
  for (const mount of [
    mountControls,
    mountOrganisation,
    mountRooms,
    mountLobby,
    mountFiles,
    mountMetrics,
    mountTime,
  ]) {
    mount(api);
  }
}
