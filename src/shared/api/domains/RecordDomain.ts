/*
 * Starts and stops a recording and fetches the recording limits. The room, with an optional
 * session hall, is named in the body and not in the path.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class RecordDomain extends BaseMeldoDomain {
  startRecord(record: {
    roomName: string;
    sessionHall?: string;
    title: string;
    invitedParticipantKeys?: string[];
  }) {
    return callEndpoint(this.restApiService, endpoints.record.startRecord, { body: record });
  }

  stopRecord(record: { roomName: string; sessionHall?: string }) {
    return callEndpoint(this.restApiService, endpoints.record.stopRecord, { body: record });
  }

  fetchRecordingLimits() {
    return callEndpoint(this.restApiService, endpoints.record.fetchRecordingLimits, {});
  }
}
