/*
 * Gives callers one object for logging in, listening to events and opening conferences, and leaves
 * the work to the XmppConnection that it makes in its constructor. Listeners are added to that
 * object directly, so its events reach callers without a step in between. connect() doesn't wait
 * for the login, whose outcome comes as an event. A conference gets this connection itself and so
 * shares its login with others made here. Failures, and ends that carry a message, are also passed
 * to Statistics.
 */
import { VantroConference } from './VantroConference';
import type { ConferenceConfig } from './conference/ConferenceOptions';
import type { BridgeChannelOptions } from './conference/bridgeChannel';
import { VantroConnectionEvents } from './events';
import { RTCStats } from './modules/RTCStats/RTCStats';
import {
  CONNECTION_DISCONNECTED,
  createConnectionFailedEvent,
} from './modules/statistics/AnalyticsEvents';
import { Statistics } from './modules/statistics/Statistics';
import { FeatureFlags } from './modules/util/FeatureFlags';
import { getLogger } from './modules/util/logger';
import { XmppConnection } from './modules/xmpp/XmppConnection';
import type { XmppConnectionOptions } from './modules/xmpp/XmppConnection';

const logger = getLogger('VantroConnection');

export interface ConnectionOptions extends XmppConnectionOptions {
  flags?: { runInLiteMode?: boolean; ssrcRewritingEnabled?: boolean; [flag: string]: unknown };
  /** Log in without asking the focus first, also where it can be asked. */
  disableFocus?: boolean;
  bridgeChannel?: BridgeChannelOptions;
  [option: string]: unknown;
}

type Listener = Parameters<XmppConnection['addListener']>[1];

/** A connection to the conference service, and the conferences over it. */
export class VantroConnection {
  readonly xmpp: XmppConnection;

  constructor(
    readonly appID: string | undefined,
    public token: string | null | undefined,
    readonly options: ConnectionOptions,
  ) {
    // The flags are set before XmppConnection is made, so that code run by its constructor finds
    // them already in place.
    FeatureFlags.init(options.flags ?? {});
    this.xmpp = new XmppConnection(options, token);
    // The credentials, third among the details, are named to get at the fourth and are not passed
    // on to the analytics.
    this.addEventListener(
      VantroConnectionEvents.CONNECTION_FAILED,
      (code: string, message: string, _credentials, details: Record<string, unknown>) =>
        Statistics.sendAnalyticsAndLog(createConnectionFailedEvent(code, message, details)),
    );
    this.addEventListener(VantroConnectionEvents.CONNECTION_DISCONNECTED, (message?: string) => {
      if (message) Statistics.sendAnalytics(CONNECTION_DISCONNECTED, { message });
    });
  }

  /** Without an id the login is anonymous. With a room's name the focus can prepare it already. */
  connect({ id, password, name }: { id?: string; password?: string; name?: string } = {}): void {
    RTCStats.startWithConnection(this);
    const { moderator } = this.xmpp;
    // The focus is asked when three things hold: the moderator has a target, disableFocus is off
    // and a room is named. A bare connect() has no name and so logs in directly.
    if (!moderator.targetUrl || this.options.disableFocus || !name) {
      this.xmpp.connect(id, password);
      return;
    }
    // The login waits until this request has been fulfilled, so the room is asked for before the
    // session exists.
    moderator.sendConferenceRequest(this.xmpp.getRoomJid(name)).then(
      () => this.xmpp.connect(id, password),
      error => logger.trace('sendConferenceRequest rejected', error),
    );
  }

  attach(options: Parameters<XmppConnection['attach']>[0]): void {
    this.xmpp.attach(options);
  }

  disconnect(): Promise<void> {
    return this.xmpp.disconnect();
  }

  getJid(): string {
    return this.xmpp.getJid();
  }

  /** For the next connection; this one keeps the token that it was made with. */
  setToken(token: string | null | undefined): void {
    this.token = token;
  }

  initVantroConference(name: string, config: ConferenceConfig): VantroConference {
    return new VantroConference({ name, config, connection: this });
  }

  addEventListener(event: string, listener: Listener): void {
    this.xmpp.addListener(event, listener);
  }

  removeEventListener(event: string, listener: Listener): void {
    this.xmpp.removeListener(event, listener);
  }

  getConnectionTimes(): Record<string, number> {
    return this.xmpp.connectionTimes;
  }

  addFeature(feature: string, submit = false): void {
    this.xmpp.caps.addFeature(feature, submit, true);
  }

  removeFeature(feature: string, submit = false): void {
    this.xmpp.caps.removeFeature(feature, submit, true);
  }

  getLogs() {
    const log = this.xmpp.getJingleLog();
    const xmpp = this.xmpp.getXmppLog();
    // The metadata is put on the object from getJingleLog() itself. Its url ends before the first
    // ? or #, so 'room?pin=1#a' is logged as 'room', and it is empty where there is no location.
    log.metadata = {
      time: new Date(),
      // The query may hold what opens the room.
      url: globalThis.location?.href.split(/[?#]/)[0] ?? '',
      ua: globalThis.navigator?.userAgent,
      ...(xmpp && { xmpp }),
    };
    return log;
  }
}
