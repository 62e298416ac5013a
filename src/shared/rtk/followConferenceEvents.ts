/*
 * Subscribes to a joined conference and passes on what the library reports as 'conference.'
 * events, until the returned function is called. Messages and mutes go through filters first,
 * which check who sent them and whether they concern us; other reports mainly get their arguments
 * packed into an object. The library has to be loaded before, as getLibrary throws otherwise.
 */
import type {
  VantroConference,
  VantroLocalTrack,
  VantroParticipant,
  VantroRemoteTrack,
} from '../../../vantro-client';
import type { TypedEventEmitter } from '../utilities';
import {
  isHandRaiseUpdatedMessage,
  isPinCodeUpdatedMessage,
  isScreenShareDrawMessage,
  isVideoMuteMessage,
} from './endpointMessages';
import type { ConferenceEvents, MeldoRtkLocalStats, MeldoRtkRemoteStats } from './events';
import { getLibrary } from './library';

/** Whoever speaks for the service has nothing but an id. */
export type Sender = Pick<VantroParticipant, 'getId'> & Partial<VantroParticipant>;

/** Moderators and the service may give orders to everybody, others to nobody. */
export const mayGiveOrders = (sender: Sender) => sender.isModerator?.() ?? true;

/** Says in the engine's words what the library reports of a joined conference. */
export function followConferenceEvents(
  conference: VantroConference,
  emitter: TypedEventEmitter<ConferenceEvents>,
  handIsRaised: () => boolean,
): () => void {
  const { VantroConferenceEvents: events, ConnectionQualityEvents: quality } = getLibrary();
  // Read once, so following must begin when the conference already knows our id.
  const ownId = conference.myUserId();
  let isFollowing = true;

  // A sender without an isModerator method passes as the service, while a participant for whom it
  // returns false stops at the second branch. A mute order for somebody else, or an unknown
  // message, matches no branch and has no effect.
  function takeMessage(sender: Sender, message: unknown) {
    // Drawings are taken from everybody, so they have to be tested before the right to give
    // orders.
    if (isScreenShareDrawMessage(message)) {
      emitter.emit('conference.screenShareDrawMessageReceived', { message: message.value });
    } else if (!mayGiveOrders(sender)) {
      return;
    } else if (isPinCodeUpdatedMessage(message)) {
      emitter.emit('conference.roomPinChanged', readPin(message));
    } else if (isVideoMuteMessage(message) && message.participant === ownId) {
      emitter.emit('conference.localVideoMutedByRemote', { initiatorId: sender.getId() });
    } else if (isHandRaiseUpdatedMessage(message) && handIsRaised()) {
      // The hand is asked about when the message comes, not when following starts; if it is down,
      // nothing is reported.
      emitter.emit('conference.localHandLoweredByRemote');
    }
  }

  function takeMute(track: VantroLocalTrack | VantroRemoteTrack, actor?: VantroParticipant) {
    // Without an actor, nobody else is known to have done it. If a moderator mutes our camera, the
    // track is local and muted, so the video event goes out with the moderator's id; unmuting and
    // other people's tracks end here.
    if (!actor || !track.isLocal() || !track.isMuted()) return;
    emitter.emit(
      track.isAudioTrack()
        ? 'conference.localAudioMutedByRemote'
        : 'conference.localVideoMutedByRemote',
      { initiatorId: actor.getId() },
    );
  }

  // Each on() gives back its own remover, and the returned function runs them all.
  const listeners = [
    conference.on(events.ENDPOINT_MESSAGE_RECEIVED, takeMessage),
    conference.on(events.TRACK_MUTE_CHANGED, takeMute),
    conference.on(events.CONNECTION_INTERRUPTED, () =>
      emitter.emit('conference.connectionInterrupted'),
    ),
    conference.on(events.DATA_CHANNEL_OPENED, () => emitter.emit('conference.dataChannelOpened')),
    conference.on(events.DATA_CHANNEL_CLOSED, async () => {
      // A kick closes it as well, right before we hear of that.
      await undefined;
      // If a kick has led to the returned function being called during the wait, the flag holds
      // this event back.
      if (isFollowing) emitter.emit('conference.dataChannelClosed');
    }),
    conference.on(events.CONFERENCE_ERROR, (error: unknown) =>
      emitter.emit('conference.error', {
        error: error instanceof Error ? error : new Error(String(error)),
      }),
    ),
    conference.on(
      events.PARTICIPANT_KICKED,
      (_actor: unknown, kicked: VantroParticipant | undefined) => {
        if (!kicked) return;
        // The comparison turns a missing answer into false, as the event promises a boolean.
        const isReplaced = kicked.isReplaced() === true;
        emitter.emit('conference.participantKicked', { kickedId: kicked.getId(), isReplaced });
      },
    ),
    conference.on(events.DOMINANT_SPEAKER_CHANGED, (participantId: string) =>
      emitter.emit('conference.dominantSpeakerChanged', { participantId }),
    ),
    conference.on(events.FORWARDED_SOURCES_CHANGED, (forwarded: string[]) =>
      emitter.emit('conference.forwardedSourcesChanged', { forwarded }),
    ),
    // The library goes on writing in its own record.
    conference.on(quality.LOCAL_STATS_UPDATED, (stats: MeldoRtkLocalStats) =>
      emitter.emit('conference.localStatsUpdated', { ...stats }),
    ),
    conference.on(
      quality.REMOTE_STATS_UPDATED,
      (participantId: string, stats: MeldoRtkRemoteStats) =>
        emitter.emit('conference.remoteStatsUpdated', { participantId, stats }),
    ),
  ];
  return () => {
    // Removing listeners can't stop a handler that is already waiting, so the flag has to change
    // too.
    isFollowing = false;
    for (const remove of listeners) remove();
  };
}

/**
 * Leaves the key out when there is no PIN, where { pinCode: undefined } would still have it. An
 * empty string is kept.
 */
export const readPin = ({ pinCode }: { pinCode?: string }) =>
  pinCode === undefined ? {} : { pinCode };
