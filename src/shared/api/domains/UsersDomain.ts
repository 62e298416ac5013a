/*
 * Searches users by a text through one endpoint of the contract.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class UsersDomain extends BaseMeldoDomain {
  /**
   * Defaults are filled in here, so { query: 'an', top: 5 } goes out with fillInMeetingStatus
   * false and includeDeletedBySelf true.
   */
  fetchUsers(
    {
      query,
      top,
      fillInMeetingStatus = false,
      includeDeletedBySelf = true,
    }: {
      query: string;
      top: number;
      fillInMeetingStatus?: boolean;
      includeDeletedBySelf?: boolean;
    },
    signal?: AbortSignal,
  ) {
    return callEndpoint(this.restApiService, endpoints.users.fetchUsers, {
      query: { query, top, fillInMeetingStatus, includeDeletedBySelf },
      signal,
    });
  }
}
