/*
 * Fetches the application context from an endpoint that needs no path values, query or body.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class AppContextDomain extends BaseMeldoDomain {
  fetchApplicationContext() {
    return callEndpoint(this.restApiService, endpoints.appContext.fetchApplicationContext, {});
  }
}
