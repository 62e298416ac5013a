/*
 * Asks the service for its time through the contract's endpoint and passes the result on
 * untouched.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class TimeDomain extends BaseMeldoDomain {
  fetchServerTime() {
    return callEndpoint(this.restApiService, endpoints.time.fetchServerTime, {});
  }
}
