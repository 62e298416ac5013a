import { $iq } from 'strophe.js';
import { CONFERENCE_REQUEST, CONFERENCING_NS } from '../../../contract/signalling';
import type { XmppConnection } from './XmppConnection';
import { XmppError } from './XmppError';

/** Talks to the conference focus, which keeps the conferences and their media sessions. */
export class FocusClient {
  /** A request went out ahead of the login, so the next room needn't wait for another. */
  conferenceRequestSent = false;

  constructor(
    private readonly xmpp: XmppConnection,
    /** Where the focus can be asked over HTTP, before the login. */
    readonly targetUrl?: string,
  ) {}

  /** Asks the focus to have the conference ready. */
  async sendConferenceRequest(roomJid: string): Promise<void> {
    if (this.targetUrl) {
      const response = await fetch(this.targetUrl, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ room: roomJid }),
      });
      if (!response.ok) throw new XmppError('item-not-found', `HTTP status ${response.status}`);
    } else {
      await this.xmpp.sendIq(
        $iq({ type: 'set', to: `focus.${this.xmpp.options.hosts.domain}` }).c(CONFERENCE_REQUEST, {
          xmlns: CONFERENCING_NS,
          room: roomJid,
        }),
      );
    }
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
}
