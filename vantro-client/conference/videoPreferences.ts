/*
 * Checks two wishes about video and hands them on, one for how many videos to receive and one for
 * the frame rate of a shared desktop. A bad lastN throws; a bad frame rate is logged and answered
 * with false.
 */
import type { VantroConference } from '../VantroConference';
import { getLogger } from '../modules/util/logger';
import { isValidNumber } from '../modules/util/numbers';
import { adjustPeerVideo } from './peerToPeer';

const logger = getLogger('VantroConference');

/** How many of the others' videos at most; -1 for all. */
export function setLastN(conference: VantroConference, value: unknown): void {
  const lastN = parseInt(String(value), 10);
  // The text '5' becomes 5, while 'abc' becomes NaN and is refused.
  if (!Number.isInteger(value) && !lastN) throw new Error(`Invalid value for lastN: ${value}`);
  if (lastN < -1) throw new RangeError('lastN cannot be smaller than -1');
  conference.qualityController.receiveVideoController.setLastN(lastN);
  adjustPeerVideo(conference);
}

export function setDesktopSharingFrameRate(conference: VantroConference, value: unknown): boolean {
  if (!isValidNumber(value)) {
    logger.error(`Invalid value ${value} specified for desktop capture frame rate`);
    return false;
  }
  const framesPerSecond = Number(value);
  // Kept on the conference as well, since there may be no bridge session to tell.
  conference._desktopSharingFrameRate = framesPerSecond;
  conference.vorlixJingleSession?.peerconnection.setDesktopSharingFrameRate(framesPerSecond);
  conference.rtc.setDesktopSharingFrameRate(framesPerSecond);
  return true;
}
