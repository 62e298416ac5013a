/*
 * Connects a controller to a kiosk for a room, with all three named in the body, and fetches a
 * kiosk's connection info by its id.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class KioskDomain extends BaseMeldoDomain {
  connectToKiosk(connection: { roomName: string; kioskId: string; controllerId: string }) {
    return callEndpoint(this.restApiService, endpoints.kiosk.connectToKiosk, { body: connection });
  }

  fetchConnectInfo(kioskId: string) {
    return callEndpoint(this.restApiService, endpoints.kiosk.fetchConnectInfo, {
      path: { kioskId },
    });
  }
}
