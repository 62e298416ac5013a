import type { VantroConference, VantroRemoteTrack } from '../../../vantro-client';
import { TypedEventEmitter, ignoreUnhandledRejection } from '../utilities';
import { ConferenceSession } from './ConferenceSession';
import type { ServiceAccess } from './ConferenceSession';
import { isPinCodeUpdatedMessage, isVideoMuteMessage } from './endpointMessages';
import type { StageEvents } from './events';
import { mayGiveOrders, readPin } from './followConferenceEvents';
import type { Sender } from './followConferenceEvents';
import { getLibrary } from './library';
import { MeldoRtkParticipantProperty, buildParticipantProperty } from './participantProperties';
import type { MeldoRtkJoinArgs } from './records';

/**
 * A second connection, to the stage conference of a room with session halls: what is ordered there
 * concerns everybody in the room. Nobody here sees or hears the stage.
 */
export class MeldoRtkStage {
  private readonly emitter = new TypedEventEmitter<StageEvents>();
  private session: ConferenceSession | undefined;
  private conferenceId: string | undefined;
  private conference: VantroConference | undefined;
  /** In the conference that we are in, by which orders name us. */
  private localParticipantId: string | undefined;

  readonly addEventListener = this.emitter.addEventListener.bind(this.emitter);

  constructor(private readonly access: ServiceAccess) {}

  setLocalParticipantId(participantId: string | undefined): void {
    this.localParticipantId = participantId;
    if (this.conference) this.announceId(this.conference);
  }

  /** Called again and again for the same conference, which changes nothing while it stands. */
  connect(args: MeldoRtkJoinArgs): void {
    if (this.session?.hasEnded === false && this.conferenceId === args.conferenceId) return;
    this.conferenceId = args.conferenceId;
    this.session = new ConferenceSession({
      ...this.access,
      args,
      previousEnd: this.session?.end(),
      conferenceOptions: { channelLastN: 0 },
      prepare: conference => this.announceId(conference),
      onJoined: conference => this.follow(conference),
    });
    ignoreUnhandledRejection(this.session.join());
  }

  async disconnect(): Promise<void> {
    await this.session?.end();
  }

  dispose(): void {
    void this.disconnect();
    this.emitter.clear();
  }

  private follow(conference: VantroConference): () => void {
    const { ENDPOINT_MESSAGE_RECEIVED, TRACK_ADDED } = getLibrary().VantroConferenceEvents;
    this.conference = conference;
    // We may have moved since the join began.
    this.announceId(conference);
    const listeners = [
      conference.on(ENDPOINT_MESSAGE_RECEIVED, (sender: Sender, message: unknown) => {
        if (!mayGiveOrders(sender)) return;
        if (isPinCodeUpdatedMessage(message)) {
          this.emitter.emit('stage.roomPinChanged', readPin(message));
        } else if (isVideoMuteMessage(message) && message.participant === this.localParticipantId) {
          this.emitter.emit('stage.localVideoMutedByRemote', { initiatorId: sender.getId() });
        }
      }),
      // The phone's engine would play it.
      conference.on(TRACK_ADDED, (track: VantroRemoteTrack) => {
        track.getTrack().enabled = false;
      }),
    ];
    return () => {
      this.conference = undefined;
      for (const remove of listeners) remove();
    };
  }

  private announceId(conference: VantroConference): void {
    const info = { participantId: this.localParticipantId };
    const { name, value } = buildParticipantProperty(MeldoRtkParticipantProperty.StageInfo, info);
    conference.setLocalParticipantProperty(name, value);
  }
}
