/*
 * Names the XML namespaces that go into Jingle stanzas and are shared by the code that writes
 * them, and derives the stanza builder's type from $build, so that nothing of strophe.js is loaded
 * for it.
 */
import type { $build } from 'strophe.js';

export type Builder = ReturnType<typeof $build>;

export const JINGLE_NS = 'urn:xmpp:jingle:1';
export const JINGLE_RTP_NS = 'urn:xmpp:jingle:apps:rtp:1';
export const JINGLE_FEEDBACK_NS = 'urn:xmpp:jingle:apps:rtp:rtcp-fb:0';
export const JINGLE_HEADER_EXTENSIONS_NS = 'urn:xmpp:jingle:apps:rtp:rtp-hdrext:0';
export const JINGLE_ICE_NS = 'urn:xmpp:jingle:transports:ice-udp:1';
export const JINGLE_DTLS_NS = 'urn:xmpp:jingle:apps:dtls:0';
export const JINGLE_SCTP_NS = 'urn:xmpp:jingle:transports:dtls-sctp:1';
export const JINGLE_GROUPING_NS = 'urn:xmpp:jingle:apps:grouping:0';
export const SOURCES_NS = 'urn:xmpp:jingle:apps:rtp:ssma:0';
