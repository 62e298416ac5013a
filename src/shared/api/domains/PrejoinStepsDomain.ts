/*
 * Verifies a room's PIN code; the room is named in the path and again in the body, so both must
 * agree.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class PrejoinStepsDomain extends BaseMeldoDomain {
  verifyPinCode(roomName: string, pin: { pinCode: string; roomName: string }) {
    return callEndpoint(this.restApiService, endpoints.prejoinSteps.verifyPinCode, {
      path: { roomName },
      body: pin,
      // People mistype.
      expectedStatuses: [403],
    });
  }
}
