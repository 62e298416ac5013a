/*
 * Measures round-trip times by exchanging small endpoint messages with the other participants.
 * Once the conference is joined, E2ePing keeps a Pinger for each participant it is to ping and
 * passes incoming responses to the Pinger of their sender. A response then decides what follows:
 * another request, giving up, or publishing the shortest time as E2E_RTT_CHANGED. Requests from
 * others are answered independently of any Pinger.
 */
import type { VantroConference } from '../../VantroConference';
import type { VantroParticipant } from '../../VantroParticipant';
import type { ConferenceConfig } from '../../conference/ConferenceOptions';
import { E2ePingEvents, VantroConferenceEvents } from '../../events';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/e2eping/e2eping');

/**
 * The random factor comes after this limit, so a wait can be as short as about 500 ms.
 */
const MIN_DELAY_MS = 1_000;
const REQUEST = 'e2e-ping-request';
const RESPONSE = 'e2e-ping-response';

interface PingMessage {
  type: typeof REQUEST | typeof RESPONSE;
  /**
   * A response repeats the id of its request. Ids count from 1 within each Pinger, so 0 can stand
   * for none.
   */
  id: number;
}

type SendMessage = (message: PingMessage, to: string) => void;

/** How long a message takes to each of the others and back, over the bridge. */
export class E2ePing {
  readonly numRequests: number;
  readonly maxConferenceSize: number;
  readonly maxMessagesPerSecond: number;
  private readonly pingers = new Map<string, Pinger>();
  private removeListeners: (() => void)[];

  constructor(
    readonly conference: VantroConference,
    { e2eping = {} }: ConferenceConfig,
    readonly sendMessage: SendMessage,
  ) {
    // Only numbers are taken from the configuration; a 0 is kept and doesn't fall back to the
    // usual value.
    const read = (value: unknown, usual: number) => (typeof value === 'number' ? value : usual);
    this.numRequests = read(e2eping.numRequests, 5);
    this.maxConferenceSize = read(e2eping.maxConferenceSize, 200);
    this.maxMessagesPerSecond = read(e2eping.maxMessagesPerSecond, 250);
    logger.info(
      `Initializing e2e ping with numRequests=${this.numRequests}, ` +
        `maxConferenceSize=${this.maxConferenceSize}, ` +
        `maxMessagesPerSecond=${this.maxMessagesPerSecond}`,
    );
    this.removeListeners = [
      conference.on(VantroConferenceEvents.USER_LEFT, (id: string) => this.removePinger(id)),
      conference.on(
        VantroConferenceEvents.ENDPOINT_MESSAGE_RECEIVED,
        (participant: VantroParticipant, message: Partial<PingMessage> | null) =>
          this.receive(participant.getId(), message),
      ),
      conference.on(VantroConferenceEvents.CONFERENCE_JOINED, () => this.start()),
    ];
  }

  stop(): void {
    logger.info('Stopping e2eping');
    for (const removeListener of this.removeListeners) removeListener();
    for (const id of [...this.pingers.keys()]) this.removePinger(id);
  }

  removePinger(id: string): void {
    // The timer has to go along with the entry, or the Pinger would send once more after its
    // removal. An unknown id does no harm.
    this.pingers.get(id)?.cancel();
    this.pingers.delete(id);
  }

  private start(): void {
    const { conference } = this;
    for (const participant of conference.getParticipants()) this.addPinger(participant);
    // Those already present were handled by the loop; from now on newcomers are added one by one.
    this.removeListeners.push(
      conference.on(
        VantroConferenceEvents.USER_JOINED,
        (_id: string, participant: VantroParticipant) => this.addPinger(participant),
      ),
    );
  }

  /** One side of each pair is enough. */
  private addPinger(participant: VantroParticipant): void {
    const { conference } = this;
    const id = participant.getId();
    if (this.pingers.has(id)) {
      logger.info(`Participant wrapper already exists for ${id}. Clearing.`);
      this.removePinger(id);
    }
    // The size is checked only when somebody is added, so Pingers that already run carry on when
    // the conference grows beyond it.
    if (conference.getParticipants().length > this.maxConferenceSize) return;
    // Ids are compared as strings: "cccccccc" pings "bbbbbbbb", which in turn only answers.
    if (conference.myUserId()! <= id) return;
    logger.info(`Starting e2eping for participant ${id}`);
    this.pingers.set(id, new Pinger(this, participant));
  }

  private receive(from: string, message: Partial<PingMessage> | null): void {
    if (message?.type === RESPONSE) {
      // Responses that arrive after the measurement has ended find no Pinger and are dropped.
      this.pingers.get(from)?.receive(message.id);
    } else if (message?.type === REQUEST) {
      if (message.id) this.sendMessage({ type: RESPONSE, id: message.id }, from);
      else logger.info(`Received an invalid e2e ping request from ${from}.`);
    }
  }
}

/** Sends one request after the other until enough are answered. */
class Pinger {
  /**
   * Entries are never deleted, so the size is the number of requests sent and also yields the next
   * id.
   */
  private readonly requests = new Map<number, { sentAt: number; rtt?: number }>();
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly e2eping: E2ePing,
    private readonly participant: VantroParticipant,
  ) {
    this.scheduleNext();
  }

  cancel(): void {
    clearTimeout(this.timer);
  }

  receive(id: number | undefined): void {
    // A missing id becomes 0, which matches no request. The evaluation below still runs, so such a
    // response moves the Pinger on as well.
    const request = this.requests.get(id ?? 0);
    if (request) request.rtt = performance.now() - request.sentAt;
    this.evaluate();
  }

  private evaluate(): void {
    const { e2eping, participant, requests } = this;
    const id = participant.getId();
    // A request without a time contributes an empty array, which flatMap dissolves, so only
    // answered ones are counted.
    const times = [...requests.values()].flatMap(({ rtt }) => rtt || []);
    if (times.length >= e2eping.numRequests) {
      // Delays on the way can only lengthen a round trip, so the shortest one comes closest to the
      // distance.
      const rtt = Math.min(...times);
      const region = participant.getProperty('region');
      logger.info(`Measured RTT=${rtt} ms to ${id} (in ${region})`);
      // The Pinger is gone before listeners hear of the result, so nothing more is sent whatever
      // they do.
      e2eping.removePinger(id);
      e2eping.conference.eventEmitter.emit(E2ePingEvents.E2E_RTT_CHANGED, participant, rtt);
    } else if (requests.size > 2 * e2eping.numRequests) {
      // With the usual 5 this is reached once 11 requests are out.
      logger.info(
        `Stopping e2eping for ${id} because we sent ${requests.size} with only ` +
          `${times.length} responses.`,
      );
      e2eping.removePinger(id);
    } else {
      this.scheduleNext();
    }
  }

  /** Many people ping more slowly, and never all at once. */
  private scheduleNext(): void {
    const { conference, maxMessagesPerSecond } = this.e2eping;
    const count = conference.getParticipants().length;
    const pairs = (count * (count - 1)) / 2;
    // For 50 participants there are 1225 pairs, and at 250 messages per second that makes 4900 ms.
    // Up to 22 participants (231 pairs, 924 ms) the minimum applies.
    const delay = Math.max(MIN_DELAY_MS, (1000 * pairs) / maxMessagesPerSecond);
    // Several responses may come in before the timer fires; only one request may be pending.
    this.cancel();
    // The factor lies between 0.5 and 1.5 and averages 1, which spreads the requests without
    // changing their overall rate.
    this.timer = setTimeout(() => this.sendRequest(), delay * (1.5 - Math.random()));
  }

  private sendRequest(): void {
    const id = this.requests.size + 1;
    this.e2eping.sendMessage({ type: REQUEST, id }, this.participant.getId());
    this.requests.set(id, { sentAt: performance.now() });
  }
}
