/*
 * Reports the beginning and the end of a conference to analytics. Both events name the meeting and
 * the participant in the same way, and they share one field on the conference: the time at which
 * the join was reported, which also marks that it was.
 */
import type { VantroConference } from '../VantroConference';
import { createConferenceEvent } from '../modules/statistics/AnalyticsEvents';
import { Statistics } from '../modules/statistics/Statistics';
import { connectionTimes } from '../modules/util/connectionTimes';
import { safeSubtract } from '../modules/util/numbers';

/** Once a conference: when we know the meeting and have media in it. */
export function reportJoin(conference: VantroConference): void {
  // May be called as often as something changes: it returns without a trace until both conditions
  // hold, and again once the event is out.
  const meetingId = conference.getMeetingUniqueId();
  if (
    conference._conferenceJoinAnalyticsEventSent ||
    !meetingId ||
    !conference.getActivePeerConnection()
  ) {
    return;
  }
  const room = conference.getConnectionTimes() ?? {};
  const connection = conference.connection.getConnectionTimes();
  // The measured times are spread in first, so the values computed below win over entries of the
  // same name.
  Statistics.sendAnalytics(
    createConferenceEvent('joined', {
      ...room,
      ...connection,
      gumDuration: safeSubtract(
        connectionTimes['firstObtainPermissions.end'],
        connectionTimes['firstObtainPermissions.start'],
      ),
      xmppConnectingTime: safeSubtract(connection.connected, connection.connecting),
      connectedToMUCJoinedTime: safeSubtract(room['muc.joined'], connection.connected),
      connectingToMUCJoinedTime: safeSubtract(room['muc.joined'], connection.connecting),
      numberOfParticipantsOnJoin: conference._numberOfParticipantsOnJoin,
      ...describeMeeting(conference, meetingId),
    }),
  );
  // A time rather than `true`, because `reportLeave` counts the duration from it.
  conference._conferenceJoinAnalyticsEventSent = Date.now();
}

export function reportLeave(conference: VantroConference): void {
  const meetingId = conference.getMeetingUniqueId();
  const joinedAt = conference._conferenceJoinAnalyticsEventSent;
  // Without a reported join there is no end to report either. The join time isn't cleared here, so
  // calling this once is up to the caller.
  if (!meetingId || !joinedAt) return;
  Statistics.sendAnalytics(
    createConferenceEvent('left', {
      ...describeMeeting(conference, meetingId),
      stats: {
        duration: Math.floor((Date.now() - joinedAt) / 1000),
        perf: conference.getPerformanceStats(),
      },
    }),
  );
}

function describeMeeting({ _statsCurrentId }: VantroConference, meetingId: string) {
  return { meetingId, participantId: `${meetingId}.${_statsCurrentId}` };
}
