/*
 * Passes on the device name that the platform gives.
 */
import { deviceInfo } from '../platform';

export const getDeviceName = () => deviceInfo.getDeviceName();
