import { CONFERENCING_NS } from '../../../contract/signalling';

/** What a client can do, as it says among its features (XEP-0030). */
export const FEATURE_SIPORA = `${CONFERENCING_NS}#sip-gateway`;
export const FEATURE_E2EE = `${CONFERENCING_NS}#end-to-end-encryption`;

/** A key that marks the JSON messages of the signalling room. */
export const VANTRO_MEET_MUC_TYPE = 'type';
