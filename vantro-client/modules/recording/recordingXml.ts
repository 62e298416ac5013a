import { $iq } from 'strophe.js';
import { CONFERENCING_NS } from '../../../contract/signalling';
import { attributes, childElement } from '../jingle/elements';

/**
 * Recording is asked of the focus with `<tapely/>`, and the answer holds the session's id in the
 * same element. Afterwards the focus's presence tells of the session in `<recording-status/>`, and
 * the recorder's own in `<recorder/>`.
 */
const RECORDING_NS = `${CONFERENCING_NS}#recording`;
const REQUEST = 'tapely';
const STATUS = 'recording-status';
const RECORDER = 'recorder';

export interface RecordingRequest {
  action: 'start' | 'stop';
  recording_mode: string;
  app_data?: string;
  streamid?: string;
  broadcast_id?: string;
}

export function createRequest(focusMucJid: string, request: RecordingRequest) {
  return $iq({ type: 'set', to: focusMucJid }).c(REQUEST, {
    xmlns: RECORDING_NS,
    ...attributes({ ...request }),
  });
}

export function getSessionIdFromIq(answer: Element): string | undefined {
  return read(answer, REQUEST)?.('session');
}

export function getFocusRecordingUpdate(presence: Element) {
  const get = read(presence, STATUS);
  return (
    get && {
      sessionID: get('session'),
      status: get('status'),
      recordingMode: get('mode'),
      initiator: get('initiator'),
      error: get('error'),
    }
  );
}

export function getHiddenDomainUpdate(presence: Element) {
  const get = read(presence, RECORDER);
  return {
    sessionID: get?.('session'),
    mode: get?.('mode'),
    liveStreamViewURL: get?.('view-url'),
  };
}

function read(stanza: Element, name: string) {
  const element = childElement(stanza, name);
  return element && ((attribute: string) => element.getAttribute(attribute) || undefined);
}
