/*
 * Keeps plain records of the others in one conference and emits an event when a record has really
 * changed. The constructor takes in those who are there without any event, and from then on the
 * library's events lead to update() or remove(). A participant with the recorder property is held
 * outside the map, and update() moves them across when that property comes or goes.
 */
import type { VantroConference, VantroParticipant } from '../../../vantro-client';
import type { TypedEventEmitter } from '../utilities';
import { reuseEqualParts } from '../utilities';
import type { RemoteParticipantEvents } from './events';
import { getLibrary } from './library';
import { mapToCloudRecorder, mapToMeldoRtkRemoteParticipant } from './mapParticipants';
import { MeldoRtkParticipantProperty } from './participantProperties';
import type { CloudRecorder, MeldoRtkRemoteParticipant } from './records';
import { forgetVideoTypes, rememberVideoTypes } from './sourceStatistics';

/** Who else is in a conference. The cloud recorder stands apart: it is no person. */
export class RemoteParticipants {
  /**
   * By participant id. Setting a known key again keeps its place in a Map, so an update doesn't
   * change anybody's position in getAll().
   */
  private readonly records = new Map<string, MeldoRtkRemoteParticipant>();
  private recorder: CloudRecorder | undefined;
  private readonly listeners: (() => void)[];

  constructor(
    conference: VantroConference,
    private readonly emitter: TypedEventEmitter<RemoteParticipantEvents>,
  ) {
    for (const participant of conference.getParticipants()) {
      const record = describe(participant);
      if (isRecorder(participant)) this.recorder = mapToCloudRecorder(record);
      else this.records.set(record.id, record);
    }
    const events = getLibrary().VantroConferenceEvents;
    // Takes the participant alone, so it can be handed to the events below directly; whatever else
    // they pass falls away.
    const update = (participant: VantroParticipant) => this.update(participant);
    this.listeners = [
      conference.on(events.USER_JOINED, (_id: string, participant: VantroParticipant) =>
        update(participant),
      ),
      conference.on(events.USER_LEFT, (id: string, participant: VantroParticipant) =>
        this.remove(id, participant.isReplaced() === true),
      ),
      conference.on(events.DISPLAY_NAME_CHANGED, (id: string) => {
        // This event is used for its id only, so the participant is looked up. Somebody who can't
        // be found any more is passed over.
        const participant = conference.getParticipantById(id);
        if (participant) update(participant);
      }),
      conference.on(events.PARTICIPANT_PROPERTY_CHANGED, update),
      conference.on(events.PARTICIPANT_SOURCE_UPDATED, update),
    ];
  }

  /**
   * The records stay readable afterwards. The remembered video types lie outside this object and
   * need clearing on their own.
   */
  stop(): void {
    for (const remove of this.listeners) remove();
    forgetVideoTypes();
  }

  /** In the order in which they came. */
  getAll(): MeldoRtkRemoteParticipant[] {
    return [...this.records.values()];
  }

  getRecorder(): CloudRecorder | undefined {
    return this.recorder;
  }

  private update(participant: VantroParticipant): void {
    const record = describe(participant);
    const wasRecorder = this.recorder?.participantId === record.id;
    // Somebody has changed sides. A participant who gains the property first brings
    // 'remoteParticipant.left' and then 'cloudRecorder.added'. For a recorder that is new
    // altogether, remove() finds nothing and stays silent.
    if (isRecorder(participant) !== wasRecorder) this.remove(record.id, false);
    if (isRecorder(participant)) {
      // When nothing differs the old object comes back, so comparing by identity is enough. A
      // recorder whose record has changed is announced with 'cloudRecorder.added' once more.
      const recorder = reuseEqualParts(this.recorder, mapToCloudRecorder(record));
      if (recorder === this.recorder) return;
      this.recorder = recorder;
      this.emitter.emit('cloudRecorder.added', { recorder });
      return;
    }
    const before = this.records.get(record.id);
    // Much of what the library reports changes nothing in the record.
    if (reuseEqualParts(before, record) === before) return;
    // Stored before the events go out, so a listener that calls getAll() finds the new record.
    this.records.set(record.id, record);
    if (before) {
      this.emitter.emit('remoteParticipant.updated', { participant: record });
    } else {
      const isReplacing = participant.isReplacing() === true;
      this.emitter.emit('remoteParticipant.joined', { participant: record, isReplacing });
    }
  }

  /**
   * Silent for an id that is in neither place, so a participant who is reported gone twice brings
   * one event.
   */
  private remove(participantId: string, isReplaced: boolean): void {
    if (participantId === this.recorder?.participantId) {
      this.recorder = undefined;
      this.emitter.emit('cloudRecorder.removed');
    } else if (this.records.delete(participantId)) {
      this.emitter.emit('remoteParticipant.left', { participantId, isReplaced });
    }
  }
}

/**
 * Does more than map: each call also remembers the types of the participant's video sources, until
 * stop() forgets them.
 */
function describe(participant: VantroParticipant): MeldoRtkRemoteParticipant {
  const sources = participant.getSources();
  rememberVideoTypes(sources.get('video') ?? []);
  return mapToMeldoRtkRemoteParticipant(participant, sources);
}

/**
 * The property's presence decides, whatever its value.
 */
const isRecorder = (participant: VantroParticipant) =>
  participant.getProperty(MeldoRtkParticipantProperty.Recorder) !== undefined;
