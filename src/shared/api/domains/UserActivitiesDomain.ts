/*
 * Sends one activity record as the request's body, unchanged, and returns callEndpoint's result,
 * so the caller handles a failure.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { UserActivity } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class UserActivitiesDomain extends BaseMeldoDomain {
  postUserActivity(activity: UserActivity) {
    return callEndpoint(this.restApiService, endpoints.userActivities.postUserActivity, {
      body: activity,
    });
  }
}
