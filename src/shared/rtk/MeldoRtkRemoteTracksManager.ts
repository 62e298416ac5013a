/*
 * Keeps the remote tracks of one conference in a map, plays those with audio and emits an event
 * when a track comes, changes or goes. attach() first takes in the tracks that are there and then
 * listens for more; detach() undoes both. Whether a voice is heard depends on the mute for all and
 * on a property of the track's owner. Both are weighed together when a track is registered and
 * again when one of them changes.
 */
import type {
  VantroConference,
  VantroParticipant,
  VantroRemoteTrack,
} from '../../../vantro-client';
import { mediaEngine } from '../platform';
import type { AudioPlayback } from '../platform';
import { TypedEventEmitter } from '../utilities';
import type { RemoteTrackEvents } from './events';
import { getLibrary } from './library';
import { mapToMeldoRtkRemoteTrack } from './mapTracks';
import { MeldoRtkParticipantProperty } from './participantProperties';
import type { MeldoRtkRemoteTrack } from './records';

interface Entry {
  track: VantroRemoteTrack;
  /** Of a voice. */
  playback?: AudioPlayback;
  /**
   * Removes the listeners on the track and stops its playback. The entry stays in the map; taking
   * it out is up to the caller.
   */
  forget(): void;
}

/** Follows the tracks of the others in the conference that it is attached to, and plays their voices. */
export class MeldoRtkRemoteTracksManager {
  private readonly remoteTracks = new Map<string, Entry>();
  private readonly emitter = new TypedEventEmitter<RemoteTrackEvents>();
  private remoteAudioIsMuted = false;
  private stopFollowing: (() => void) | undefined;

  readonly addEventListener = this.emitter.addEventListener.bind(this.emitter);

  attach(conference: VantroConference): void {
    // Without this, the voices and listeners of a conference attached before would go on beside
    // the new ones.
    this.detach();
    // These tracks bring no 'remoteTrack.added'; getRemoteTracks() gives them. Nothing is awaited
    // between this loop and the listeners below, so no track can arrive unnoticed in between.
    for (const participant of conference.getParticipants()) {
      for (const track of participant.getTracks()) this.register(track);
    }
    const { VantroConferenceEvents } = getLibrary();
    const listeners = [
      conference.on(VantroConferenceEvents.TRACK_ADDED, (track: VantroRemoteTrack) => {
        // A track that is known already, is local or has no id is not announced.
        if (!this.register(track)) return;
        this.emitter.emit('remoteTrack.added', { track: mapToMeldoRtkRemoteTrack(track) });
      }),
      conference.on(VantroConferenceEvents.TRACK_REMOVED, (track: VantroRemoteTrack) => {
        if (!this.unregister(track)) return;
        this.emitter.emit('remoteTrack.removed', { track: mapToMeldoRtkRemoteTrack(track) });
      }),
      conference.on(
        VantroConferenceEvents.PARTICIPANT_PROPERTY_CHANGED,
        (participant: VantroParticipant, name: string) => {
          if (name === MeldoRtkParticipantProperty.SChannel) this.updateVolumes(participant);
        },
      ),
      // Somebody's voice can be here before himself.
      conference.on(
        VantroConferenceEvents.USER_JOINED,
        (_id: string, participant: VantroParticipant) => this.updateVolumes(participant),
      ),
    ];
    this.stopFollowing = () => listeners.forEach(remove => remove());
  }

  /**
   * Emits no 'remoteTrack.removed' for the tracks it drops. A second call finds nothing left and
   * does no harm.
   */
  detach(): void {
    this.stopFollowing?.();
    this.stopFollowing = undefined;
    for (const { forget } of this.remoteTracks.values()) forget();
    this.remoteTracks.clear();
  }

  getRemoteTracks(): MeldoRtkRemoteTrack[] {
    return [...this.remoteTracks.values()].map(({ track }) => mapToMeldoRtkRemoteTrack(track));
  }

  /** Also for the conferences that follow. */
  setRemoteAudioMuted(isMuted: boolean): void {
    if (isMuted === this.remoteAudioIsMuted) return;
    // Has to be set before the volumes are updated, because isSilent() reads it.
    this.remoteAudioIsMuted = isMuted;
    this.updateVolumes();
  }

  dispose(): void {
    this.detach();
    this.emitter.clear();
  }

  /** Tells whether there is a new track. */
  private register(track: VantroRemoteTrack): boolean {
    // The id is the key in the map, so a track without one can't be kept. A second report of a
    // known id must not start a second playback.
    if (track.isLocal() || !track.getId() || this.remoteTracks.has(track.getId())) return false;
    const { VantroTrackEvents } = getLibrary();
    const onUpdate = () =>
      this.emitter.emit('remoteTrack.updated', { track: mapToMeldoRtkRemoteTrack(track) });
    const listeners = [
      track.on(VantroTrackEvents.TRACK_MUTE_CHANGED, onUpdate),
      track.on(VantroTrackEvents.TRACK_VIDEOTYPE_CHANGED, onUpdate),
    ];
    // Only audio is played here. Other tracks have no playback, and the volume calls pass over
    // them.
    const playback = track.isAudioTrack() ? mediaEngine.play(track.getStream()) : undefined;
    const entry = {
      track,
      playback,
      forget() {
        for (const remove of listeners) remove();
        playback?.stop();
      },
    };
    this.remoteTracks.set(track.getId(), entry);
    // A new playback isn't touched unless it must be silent. If the owner isn't known yet, only
    // the mute for all counts, and USER_JOINED has it weighed again.
    if (this.isSilent(track)) playback?.setVolume(0);
    return true;
  }

  private unregister(track: VantroRemoteTrack): boolean {
    const entry = this.remoteTracks.get(track.getId());
    // Compares the track itself and not just its id: the removal of an older track must not take
    // away a newer one that is kept under the same id.
    if (entry?.track !== track) return false;
    entry.forget();
    return this.remoteTracks.delete(track.getId());
  }

  /** Of one participant, or of all. */
  private updateVolumes(participant?: VantroParticipant): void {
    for (const { track, playback } of this.remoteTracks.values()) {
      if (participant && track.getParticipantId() !== participant.getId()) continue;
      // Weighs both reasons anew: if a participant loses the property while all are muted, the
      // volume stays 0, and it becomes 1 only when the mute ends too.
      playback?.setVolume(this.isSilent(track) ? 0 : 1);
    }
  }

  /**
   * The property counts by being there: any value other than undefined silences its owner. An
   * unknown owner has none.
   */
  private isSilent(track: VantroRemoteTrack): boolean {
    const owner = track.conference.getParticipantById(track.getParticipantId());
    return (
      this.remoteAudioIsMuted ||
      owner?.getProperty(MeldoRtkParticipantProperty.SChannel) !== undefined
    );
  }
}
