/**
 * Names the strings used for recording errors, modes and statuses; "as const" keeps them read-only
 * and literally typed.
 */
export const RecordingConstants = {
  error: {
    BUSY: 'busy',
    ERROR: 'error',
    POLICY_VIOLATION: 'policy-violation',
    RESOURCE_CONSTRAINT: 'resource-constraint',
    UNEXPECTED_REQUEST: 'unexpected-request',
    SERVICE_UNAVAILABLE: 'service-unavailable',
  },
  mode: { FILE: 'file', STREAM: 'stream' },
  status: { OFF: 'off', ON: 'on', PENDING: 'pending' },
} as const;
