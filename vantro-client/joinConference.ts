/*
 * Opens a connection and, once it stands, makes the conference, hands it to the caller and starts
 * joining. The first of the two connection events decides the outcome and removes both listeners,
 * so a later one can't create a second conference. The promise resolves before the join begins and
 * says nothing of how that goes.
 */
import type { VantroConference } from './VantroConference';
import { VantroConnection } from './VantroConnection';
import type { ConnectionOptions } from './VantroConnection';
import type { ConferenceConfig } from './conference/ConferenceOptions';
import { VantroConnectionEvents } from './events';
import type { VantroLocalTrack } from './modules/RTC/VantroLocalTrack';
import { Deferred } from './modules/util/Deferred';

interface JoinOptions {
  connectionOptions?: ConnectionOptions;
  conferenceOptions?: ConferenceConfig;
  tracks?: VantroLocalTrack[];
}

/** Connects and joins in one call. Rejects with the error code of a connection that fails. */
export function joinConference(
  roomName: string,
  appId = '',
  token: string | null = null,
  { connectionOptions, conferenceOptions = {}, tracks = [] }: JoinOptions = {},
): Promise<VantroConference> {
  const joined = new Deferred<VantroConference>();
  const connection = new VantroConnection(appId, token, connectionOptions as ConnectionOptions);

  const stopListening = () => {
    connection.removeEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, onEstablished);
    connection.removeEventListener(VantroConnectionEvents.CONNECTION_FAILED, onFailed);
  };
  const onFailed = (code: string) => {
    stopListening();
    joined.reject(code);
  };
  const onEstablished = () => {
    stopListening();
    try {
      const conference = connection.initVantroConference(roomName, conferenceOptions);
      joined.resolve(conference);
      // The caller gets the conference first, and can listen to what follows.
      setTimeout(() => {
        // Tracks are handed over before the join is begun; nothing here waits for either to
        // finish.
        for (const track of tracks) void conference.addTrack(track);
        void conference.join();
        // No limit on the number of videos, but a height of 720 at most by default.
        conference.setReceiverConstraints({ lastN: -1, defaultConstraints: { maxHeight: 720 } });
      });
    } catch (error) {
      // Here the caller gets the error that was thrown, not a connection's code.
      joined.reject(error);
    }
  };
  // Listening begins before connect is called, so no outcome is missed.
  connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, onEstablished);
  connection.addEventListener(VantroConnectionEvents.CONNECTION_FAILED, onFailed);
  connection.connect({ name: roomName });
  return joined.promise;
}
