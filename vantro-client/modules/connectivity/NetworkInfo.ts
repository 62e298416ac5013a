/*
 * Holds the one shared answer to whether the device is online, which counts as true until the app
 * says otherwise.
 */
import { ListenerBase } from '../util/ListenerBase';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/connectivity/NetworkInfo');

export const NETWORK_INFO_EVENT = 'NETWORK_INFO_CHANGED';

export interface NetworkInfoRecord {
  isOnline: boolean;
}

class NetworkInfoHolder extends ListenerBase {
  private current: NetworkInfoRecord = { isOnline: true };

  updateNetworkInfo({ isOnline }: NetworkInfoRecord): void {
    logger.debug('updateNetworkInfo', { isOnline });
    // Anything but true counts as offline. It is stored before the event, so listeners who ask
    // isOnline get the new value.
    this.current = { isOnline: isOnline === true };
    this.eventEmitter.emit(NETWORK_INFO_EVENT, this.current);
  }

  isOnline(): boolean {
    return this.current.isOnline;
  }
}

/** Whether the device is online, as the app tells us. */
export const NetworkInfo = new NetworkInfoHolder();
