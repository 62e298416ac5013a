import { $iq } from 'strophe.js';
import { CONFERENCE_REQUEST, CONFERENCING_NS } from '../../../contract/signalling';
import { VantroConnectionErrors } from '../../errors';
import { VantroConnectionEvents } from '../../events';
import type { XmppConnection } from './XmppConnection';
import type { XmppError } from './XmppError';

/** Talks to the conference focus, which keeps the conferences and their media sessions. */
export class FocusClient {
  /** A request went out ahead of the login, so the next room needn't wait for another. */
  conferenceRequestSent = false;

  constructor(
    private readonly xmpp: XmppConnection,
    readonly targetUrl?: string,
  ) {}

  /** Asks the focus to have the conference ready. */
  async sendConferenceRequest(roomJid: string): Promise<void> {
    if (this.targetUrl) await this.requestOverHttp(this.targetUrl, roomJid);
    else await this.requestOverXmpp(roomJid);
    this.conferenceRequestSent = true;
  }

  /** The focus knows the login of the connection that asks, and gives the person his role. */
  async authenticate(roomJid: string): Promise<void> {
    try {
      await this.sendConferenceRequest(roomJid);
    } catch (error) {
      const { condition, text, message } = error as XmppError;

      throw { error: condition ?? 'error', message: text ?? message };
    }
  }

  /** This service calls phones itself. */
  isSipGatewayEnabled(): boolean {
    return false;
  }

  private async requestOverXmpp(room: string): Promise<void> {
    const to = `focus.${this.xmpp.options.hosts.domain}`;
    await this.xmpp.sendIq(
      $iq({ type: 'set', to }).c(CONFERENCE_REQUEST, { xmlns: CONFERENCING_NS, room }),
    );
  }

  /** Nobody is logged in yet, so whoever waits for the connection has to hear of a failure. */
  private async requestOverHttp(url: string, room: string): Promise<void> {
    try {
      const response = await fetch(url, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ room }),
      });
      if (!response.ok) throw new Error(`The focus answered with status ${response.status}`);
    } catch (error) {
      this.xmpp.eventEmitter.emit(
        VantroConnectionEvents.CONNECTION_FAILED,
        VantroConnectionErrors.CONFERENCE_REQUEST_FAILED,
        (error as Error).message,
        {},
        {},
      );
      throw error;
    }
  }
}
