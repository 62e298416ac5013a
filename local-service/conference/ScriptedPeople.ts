/*
 * Plays participants at the request of the control calls. Each is an ordinary occupant whose
 * `deliver` confirms requests and drops everything else, and whose sources are invented here and
 * handed to the focus's media sessions. A script is turned into presence elements by `describe`,
 * on entry and on every change. The `people` map may still hold somebody who has left his room, so
 * `change` and `remove` look him up through `find`.
 */
import { randomBytes, randomInt } from 'node:crypto';
import type { Element } from 'ltx';
import type { Source } from '../bridge/Source';
import type { Conference } from './Conference';
import type { Occupant } from './ConferenceRoom';
import { NS, parseJid, replyTo, xml } from './stanzas';

export interface Script {
  name?: string;
  /** Participant properties; what isn't text is announced as JSON. */
  properties?: Record<string, unknown>;
  /** "desktop" is a shared screen. */
  media?: ('audio' | 'camera' | 'desktop')[];
}

interface ScriptedPerson {
  conference: Conference;
  occupant: Occupant;
  script: Script;
  sources: Source[];
}

/** Participants without a client. They cost no more than their presence until they send something. */
export class ScriptedPeople {
  private readonly people = new Map<string, ScriptedPerson>();
  private count = 0;

  add(conference: Conference, script: Script): Occupant {
    // Four bytes make eight hexadecimal digits, the form that `checkAdmission` demands of clients'
    // nicknames.
    const id = randomBytes(4).toString('hex');
    const occupant: Occupant = {
      nickname: id,
      connectionJid: `${id}@scripted/client`,
      isModerator: false,
      elements: [],
      deliver(stanza) {
        const { from, type } = stanza.attrs;
        // Results aren't answered, so two scripted participants can't keep replying to each other.
        if (!stanza.is('iq') || type !== 'set') return;
        const sender = conference.room.find(parseJid(from).resource);
        conference.room.relay(occupant, replyTo(stanza, 'result'), sender);
      },
    };
    const name = `Person ${++this.count}`;
    const sources = createSources(id, script);
    // A name in the script overrides the numbered one, but the count rises all the same: after one
    // named participant, the next without a name is "Person 2".
    const person = { conference, occupant, script: { name, ...script }, sources };
    this.people.set(id, person);
    conference.enter(occupant, describe(person));
    conference.focus.sessions.play(occupant, sources);
    return occupant;
  }

  /** Gives false where nobody is there under this id. */
  change(id: string, script: Script): boolean {
    const person = this.find(id);
    if (!person) return false;
    // Properties are merged by key, the other fields replaced: {a: 1, b: 2} changed by {b: 3}
    // gives {a: 1, b: 3}.
    const properties = { ...person.script.properties, ...script.properties };
    person.script = { ...person.script, ...script, properties };
    // Without `media` the sources keep their SSRCs. With it all are made anew, even for the same
    // media, and an empty list takes them all away.
    if (script.media) person.sources = createSources(id, script);
    person.conference.room.update(person.occupant, describe(person));
    if (script.media) person.conference.focus.sessions.play(person.occupant, person.sources);
    return true;
  }

  remove(id: string): boolean {
    const person = this.find(id);
    // Somebody already gone from the room is not made to leave again, but his entry is still
    // deleted below, and the answer is false.
    person?.conference.leave(person.occupant);
    this.people.delete(id);
    return !!person;
  }

  /**
   * Only forgets them; the rooms they are in aren't touched from here.
   */
  clear() {
    this.people.clear();
    this.count = 0;
  }

  /** Somebody else may have thrown him out. */
  private find(id: string): ScriptedPerson | undefined {
    const person = this.people.get(id);
    // The same nickname isn't enough: the room has to hold this very occupant.
    return person?.conference.room.occupants.get(id) === person?.occupant ? person : undefined;
  }
}

function createSources(owner: string, { media = [] }: Script): Source[] {
  const kinds = { audio: 0, video: 0 };
  // Camera and desktop share one count: for owner `ab12cd34`, audio, camera and desktop become
  // `ab12cd34-a0`, `ab12cd34-v0` and `ab12cd34-v1`. `randomInt` leaves out its upper bound, so an
  // SSRC is never zero and fits into 32 bits.
  return media.map(type => {
    const kind = type === 'audio' ? 'audio' : 'video';
    return {
      name: `${owner}-${kind[0]}${kinds[kind]++}`,
      owner,
      media: kind,
      videoType: type === 'audio' ? undefined : type,
      ssrcs: [randomInt(1, 2 ** 32)],
    };
  });
}

function describe({ script: { name, properties = {} }, sources }: ScriptedPerson): Element[] {
  const sourceInfo = sources.map(source => {
    // A camera goes without saying.
    const videoType = source.videoType === 'camera' ? undefined : source.videoType;
    // `JSON.stringify` omits undefined fields, so audio and camera are both announced with `muted`
    // alone.
    return [source.name, { muted: false, videoType }];
  });
  return [
    xml('nick', { xmlns: NS.nick }, name ?? ''),
    xml('SourceInfo', {}, JSON.stringify(Object.fromEntries(sourceInfo))),
    ...Object.entries(properties).map(([property, value]) =>
      xml(
        `vantro_participant_${property}`,
        {},
        typeof value === 'string' ? value : JSON.stringify(value),
      ),
    ),
  ];
}
