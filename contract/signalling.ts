/**
 * What the conferencing client and the conference service say to each other over XMPP.
 *
 * Public standards carry all they can: the WebSocket binding (RFC 7395), SASL ANONYMOUS,
 * multi-user chat (XEP-0045), service discovery (XEP-0030) with capabilities (XEP-0115),
 * ping (XEP-0199), nicknames (XEP-0172) and Jingle (XEP-0166) with RTP (XEP-0167), feedback
 * (XEP-0293), header extensions (XEP-0294), ICE-UDP (XEP-0176), DTLS (XEP-0320), grouping
 * (XEP-0338), source attributes (XEP-0339) and SCTP (XEP-0343). What is left stands under
 * `CONFERENCING_NS`.
 */
export const CONFERENCING_NS = 'urn:meldo:conferencing:1';

/** The path of the signalling socket. Its query: `room`, `sessionToken`, `pinCode`, `ticketId`. */
export const SIGNALLING_PATH = '/media/xmpp-websocket';

/** The focus is an ordinary occupant of every conference, and the only one with this name. */
export const FOCUS_NICKNAME = 'focus';

/**
 * Connecting. The service accepts every socket and tells what is wrong on it:
 * - a wrong or revoked session token: SASL `<failure><not-authorized/></failure>`;
 * - entering the room with a wrong or missing PIN: presence error `not-authorized`;
 * - without the ticket that the lobby asks for: presence error `registration-required`;
 * - a full room: presence error `service-unavailable`; an unknown one: `item-not-found`.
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
 * Media sessions. The focus offers one to every occupant as soon as there are two. Contents are
 * named "audio", "video" and "data"; `CONFERENCING_NS` adds:
 * - in `<jingle>` of the offer: `<bridge-session region=""/>`;
 * - in each XEP-0339 `<source ssrc="">`: `<source-info name="1a2b3c4d-v0" owner="1a2b3c4d"
 *   videoType="camera"/>`. `owner` is set by the focus, never believed from a client.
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

/** Ends the conference for everybody; a moderator sends it to the room as an `iq` of type "set". */
export const END_CONFERENCE = 'end-conference';
