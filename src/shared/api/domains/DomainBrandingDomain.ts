/*
 * Fetches the backgrounds of the domain's branding; the endpoint needs nothing from the caller.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class DomainBrandingDomain extends BaseMeldoDomain {
  fetchBackgrounds() {
    return callEndpoint(this.restApiService, endpoints.domainBranding.fetchBackgrounds, {});
  }
}
