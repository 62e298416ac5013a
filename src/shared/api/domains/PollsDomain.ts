/*
 * Reads polls, votes on them, completes and deletes them over REST, and saves a poll's report to
 * the downloads. Changes to polls are heard over the shared socket. Polls are listed by room, but
 * everything done to a single poll needs only its id.
 */
import { buildPath } from '../../../../contract/endpoint';
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import type { PushHandler } from '../WebSocketManager';
import { callEndpoint } from '../callEndpoint';

export class PollsDomain extends BaseMeldoDomain {
  fetchPolls(roomName: string) {
    return callEndpoint(this.restApiService, endpoints.polls.fetchPolls, { path: { roomName } });
  }

  fetchPoll(pollId: string) {
    return callEndpoint(this.restApiService, endpoints.polls.fetchPoll, { path: { pollId } });
  }

  /**
   * The chosen options are sent as one list, so several can be voted for in a single request.
   */
  sendVote(pollId: string, options: { optionIds: string[] }) {
    return callEndpoint(this.restApiService, endpoints.polls.sendVote, {
      path: { pollId },
      body: options,
    });
  }

  cancelVote(pollId: string) {
    return callEndpoint(this.restApiService, endpoints.polls.cancelVote, { path: { pollId } });
  }

  completePoll(pollId: string) {
    return callEndpoint(this.restApiService, endpoints.polls.completePoll, { path: { pollId } });
  }

  deletePoll(pollId: string) {
    return callEndpoint(this.restApiService, endpoints.polls.deletePoll, { path: { pollId } });
  }

  /**
   * The report bypasses callEndpoint, as the blob service saves it as a file. Slicing drops the
   * first character of the path: '/a/7' would be handed over as 'a/7'.
   */
  async downloadPoll(pollId: string, fileName: string) {
    await this.blobService.saveFileToDownloads(
      buildPath(endpoints.polls.report.path, { pollId }).slice(1),
      fileName,
      'polls',
    );
  }

  /**
   * As with the other subscriptions here, the handler is not tied to a room and stays until the
   * socket manager is disposed.
   */
  subscribePollCreated(handler: PushHandler<'poll_created'>) {
    this.webSocketManager.addEventListener('poll_created', handler);
  }

  subscribePollUpdated(handler: PushHandler<'poll_updated'>) {
    this.webSocketManager.addEventListener('poll_updated', handler);
  }

  subscribeVoteChanged(handler: PushHandler<'poll_vote_changed'>) {
    this.webSocketManager.addEventListener('poll_vote_changed', handler);
  }

  subscribePollCompleted(handler: PushHandler<'poll_completed'>) {
    this.webSocketManager.addEventListener('poll_completed', handler);
  }

  subscribePollDelete(handler: PushHandler<'poll_deleted'>) {
    this.webSocketManager.addEventListener('poll_deleted', handler);
  }
}
