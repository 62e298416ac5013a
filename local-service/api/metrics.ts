import { endpoints } from '../../contract/endpoints';
import type { Api } from './Api';

/** What the module tells of its use goes into the journal. */
export function mountMetrics(api: Api) {
  for (const [name, endpoint] of Object.entries({
    ...endpoints.metrics,
    ...endpoints.userActivities,
  })) {
    api.on(endpoint, ({ person, body }) => {
      api.service.journal.add('metric', person.name, { name, ...(body as object) });
    });
  }
}
