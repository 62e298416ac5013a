/**
 * What the conferencing client and the conference service say to each other over XMPP.
 *
 * Public standards carry all they can: the WebSocket binding (RFC 7395), SASL ANONYMOUS, stream
 * resumption (XEP-0198) for phones that change their network, multi-user chat (XEP-0045), service
 * discovery (XEP-0030), ping (XEP-0199), nicknames (XEP-0172) and Jingle (XEP-0166) with RTP
 * (XEP-0167), feedback (XEP-0293), header extensions (XEP-0294), ICE-UDP (XEP-0176), DTLS
 * (XEP-0320), grouping (XEP-0338), source attributes (XEP-0339) and SCTP (XEP-0343); relays for the
 * media, where there are any, are found by XEP-0215. What is left stands under `CONFERENCING_NS`,
 * which only the service may use in a presence.
 */
export const CONFERENCING_NS = 'urn:meldo:conferencing:1';

/**
 * The domains that the local service answers for; a deployment names its own in the module's
 * settings. A conference's room is `{conference id}@{MUC_DOMAIN}`.
 */
export const XMPP_DOMAIN = 'meldo.local';
export const MUC_DOMAIN = 'conference.meldo.local';

/** The path of the signalling socket. Its query: `room`, `sessionToken`, `pinCode`, `ticketId`. */
export const SIGNALLING_PATH = '/media/xmpp-websocket';

/** The focus is an ordinary occupant of every conference, and the only one with this name. */
export const FOCUS_NICKNAME = 'focus';

/**
 * Connecting. The service accepts every socket and tells what is wrong on it:
 * - a wrong or revoked session token: SASL `<failure><not-authorized/></failure>`;
 * - entering the room with a wrong or missing PIN: presence error `not-authorized`;
 * - without the ticket that the lobby asks for: presence error `registration-required`;
 * - a full room: presence error `service-unavailable`; an unknown one: `item-not-found`;
 * - somebody who was shut out: `forbidden`; a room closed to everybody: `not-allowed`.
 *
 * Two refusals have a condition of our own (in `CONFERENCING_NS`) beside the standard one:
 * `<authentication-required/>` with `not-authorized`, `<display-name-required/>` with
 * `not-acceptable`.
 *
 * Before it enters, a client asks the focus for the conference:
 *
 *     <iq type="set" to="focus.{domain}">
 *       <conference xmlns="urn:meldo:conferencing:1" room="{room JID}"/>
 *     </iq>
 *
 * and gets the element back with `ready="true"` and `focus="{JID of the focus}"`.
 */
export const CONFERENCE_REQUEST = 'conference';

/**
 * When a person enters again from elsewhere and asks to take the place of the earlier session
 * (`<replace-session/>` beside the XEP-0045 `<x>` of the first presence), the room removes that one
 * with status code 307 and `<replaced/>`, and the new one's presence holds `<replaces/>`.
 */
export const REPLACE_SESSION = 'replace-session';
export const REPLACED = 'replaced';
export const REPLACES = 'replaces';

/**
 * What the service knows of an occupant and he can't say himself stands in his presence as
 * `<occupant bot="">{JSON}</occupant>`: the kind of bot, where he is one, and his identity, such as
 * `{"user": {…}}`. Both may be absent, and so may the element.
 */
export const OCCUPANT = 'occupant';

/**
 * Media sessions. The focus offers one to every occupant as soon as there are two. Contents are
 * named "audio", "video" and "data"; `CONFERENCING_NS` adds:
 * - in `<jingle>` of the offer: `<bridge-session region=""/>`;
 * - in each XEP-0339 `<source ssrc="">`: `<source-info name="1a2b3c4d-v0" owner="1a2b3c4d"
 *   videoType="camera"/>`. `owner` is set by the focus, never believed from a client.
 *
 * The offer holds the payload types, the sources of those who are there already, and in each
 * `<transport>` the same ICE credentials, candidates and fingerprint (setup "actpass"). The answer
 * has the same contents with what we take of it, and our sources; ICE candidates that we find later
 * follow as `transport-info`. A source's retransmissions have an SSRC of their own: one more
 * `<source>` with the same `name`, and both in an `<ssrc-group semantics="FID">` (XEP-0339).
 *
 * An offer without `<bridge-session>` is one participant's to another.
 *
 * Sources that come and go later travel, both ways, as Jingle `session-info` holding
 * `<sources-added>` or `<sources-removed>`, each with one `<description media="">`
 * (XEP-0167 namespace) a medium and the `<source>` elements in it. The focus refuses a source
 * with an error whose text says why.
 *
 * A client that needs a new session ends the old one with `<restart/>` beside `<reason>`.
 */
export const BRIDGE_SESSION = 'bridge-session';
export const SOURCE_INFO = 'source-info';
export const SOURCES_ADDED = 'sources-added';
export const SOURCES_REMOVED = 'sources-removed';
export const RESTART_REQUEST = 'restart';

/**
 * Muting somebody else goes through the focus, which checks that the asker is a moderator:
 *
 *     <iq type="set" to="{room}/focus">
 *       <mute xmlns="urn:meldo:conferencing:1" who="{occupant JID}" media="audio" muted="true"/>
 *     </iq>
 *
 * It passes the same element on to the occupant concerned, with `actor="{JID of the asker}"`.
 * Everybody may say of himself that he is no longer muted.
 */
export const MUTE = 'mute';

/**
 * Two elements of a participant's presence: `<silent>true</silent>` of somebody without sound, and a
 * moderator's `<startmuted audio="" video=""/>`. Their namespaces are their own, since the room lets
 * nobody else say anything in `CONFERENCING_NS`.
 */
export const SILENT_NS = `${CONFERENCING_NS}#silent`;
export const START_MUTED_NS = `${CONFERENCING_NS}#start-muted`;

/**
 * The focus tells everybody about the conference in its own presence:
 * `<conference-properties><property key="" value=""/></conference-properties>` and
 * `<versions><component name="">{version}</component></versions>`.
 */
export const CONFERENCE_PROPERTIES = 'conference-properties';
export const VERSIONS = 'versions';

/**
 * Room metadata are a JSON record that moderators change key by key. The room sends it to
 * everybody who enters, and to all after each change, as a message of type "groupchat" from the
 * bare room JID: `<metadata xmlns="urn:meldo:conferencing:1">{JSON}</metadata>`. A change is an
 * `iq` of type "set" to the room with `<metadata key="">{JSON}</metadata>`.
 */
export const ROOM_METADATA = 'metadata';

/**
 * Ends the conference for everybody; a moderator sends it to the room as an `iq` of type "set".
 * A room that can be ended names `CONFERENCING_NS` among its features.
 */
export const END_CONFERENCE = 'end-conference';

/**
 * A conference that ends or breaks for everybody:
 * - ended by a moderator or the service: the last presence holds `<destroy>` with a `<reason>`
 *   (XEP-0045, section 10.9);
 * - the service shuts down: the last presence has status code 332;
 * - the focus leaves: its presence of type "unavailable";
 * - what only the focus knows stands in its presence as `<conference-failure reason=""/>`, with one
 *   of these reasons.
 */
export const CONFERENCE_FAILURE = 'conference-failure';
export type ConferenceFailureReason =
  'bridge-not-available' | 'focus-disconnected' | 'incompatible-versions' | 'restarted';

/**
 * Whoever asks the room for `disco#info` gets its form (XEP-0128) of the `FORM_TYPE`
 * "http://jabber.org/protocol/muc#roominfo"; this field holds the id of the meeting, which lasts
 * as long as somebody is in the room. `muc_membersonly` among the features means a lobby,
 * `muc_passwordprotected` a PIN.
 */
export const MEETING_ID_FIELD = 'muc#roominfo_meeting_id';
