/*
 * Fetches feedback parameters by a key in the path and posts filled-in feedback as a request body.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { Feedback } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class FeedbackDomain extends BaseMeldoDomain {
  fetchParams(key: string) {
    return callEndpoint(this.restApiService, endpoints.feedback.fetchParams, { path: { key } });
  }

  postFeedback(feedback: Feedback) {
    return callEndpoint(this.restApiService, endpoints.feedback.postFeedback, { body: feedback });
  }
}
