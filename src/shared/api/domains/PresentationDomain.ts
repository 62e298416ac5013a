import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class PresentationDomain extends BaseMeldoDomain {
  fetchContext() {
    return callEndpoint(this.restApiService, endpoints.presentation.fetchContext, {});
  }
}
