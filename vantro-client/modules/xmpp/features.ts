/** What a client can do, as it says among its features (XEP-0030). */
export const FEATURE_SIPORA = 'urn:meldo:conferencing:1#sip-gateway';
export const FEATURE_E2EE = 'urn:meldo:conferencing:1#end-to-end-encryption';

/** A key that marks the JSON messages of the signalling room. */
export const VANTRO_MEET_MUC_TYPE = 'type';
