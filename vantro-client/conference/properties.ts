/*
 * Takes over the properties the focus sends and turns differences into events and state on the
 * conference. A set equal to the last ends the work early; otherwise the sender limits, the
 * analytics and the visitors follow in turn. The limits and the presence of visitors are compared
 * with what the conference remembers, so that they are acted on only when they change.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceEvents } from '../events';
import { CodecMimeType } from '../mediaTypes';
import { Statistics } from '../modules/statistics/Statistics';

/** What the focus says about the conference, by key. */
export type ConferenceProperties = Readonly<Record<string, string>>;

/** The focus tells all of them with each of its presences, whether or not they changed. */
export function updateProperties(
  conference: VantroConference,
  properties: ConferenceProperties = {},
): void {
  const before = conference.properties;
  // Stored before anything is emitted, so that a listener reading the conference finds the new
  // set.
  conference.properties = properties;
  if (isEqual(before, properties)) return;
  conference.eventEmitter.emit(VantroConferenceEvents.PROPERTIES_CHANGED, properties);

  updateSenderLimits(conference, properties);
  const bridgeCount = properties['bridge-count'];
  if (bridgeCount !== undefined) {
    Statistics.analytics.addPermanentProperties({ bridge_count: bridgeCount });
  }
  updateVisitors(conference, properties);
}

function updateSenderLimits(conference: VantroConference, properties: ConferenceProperties): void {
  const { eventEmitter } = conference;
  const isAudioLimited = properties['audio-limit-reached'] === 'true';
  // A missing key means no limit. An undefined state differs from false too, so a first answer is
  // reported even when there is no limit.
  if (isAudioLimited !== conference._audioSenderLimitReached) {
    conference._audioSenderLimitReached = isAudioLimited;
    eventEmitter.emit(VantroConferenceEvents.AUDIO_UNMUTE_PERMISSIONS_CHANGED, isAudioLimited);
  }
  const isVideoLimited = properties['video-limit-reached'] === 'true';
  if (isVideoLimited !== conference._videoSenderLimitReached) {
    conference._videoSenderLimitReached = isVideoLimited;
    eventEmitter.emit(VantroConferenceEvents.VIDEO_UNMUTE_PERMISSIONS_CHANGED, isVideoLimited);
  }
}

function updateVisitors(conference: VantroConference, properties: ConferenceProperties): void {
  const codecs = properties['visitor-codecs']
    ?.split(',')
    .filter(name => Object.values<string>(CodecMimeType).includes(name));
  // An empty value gives an empty list, which is still reported; a missing key gives undefined,
  // reported once if a list was known before. Names are compared exactly, so 'vp8,,H264,av1'
  // becomes vp8 and av1.
  if (codecs || conference._visitorCodecs) {
    conference._visitorCodecs = codecs;
    conference.eventEmitter.emit(VantroConferenceEvents.CONFERENCE_VISITOR_CODECS_CHANGED, codecs);
  }
  // Without the key this is NaN, and NaN > 0 is false.
  const hasVisitors = Number(properties['visitor-count']) > 0;
  const hadVisitors = !!conference._hasVisitors;
  conference._hasVisitors = hasVisitors;
  if (hasVisitors !== hadVisitors) conference._maybeStartOrStopP2P(true);
}

function isEqual(one: ConferenceProperties, other: ConferenceProperties): boolean {
  const keys = Object.keys(one);
  // With equal counts, a key missing from the other set shows up as undefined and so as a
  // difference.
  return keys.length === Object.keys(other).length && keys.every(key => one[key] === other[key]);
}
