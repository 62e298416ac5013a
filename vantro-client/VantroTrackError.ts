/*
 * Turns either a known error code or an error of the platform's media capture into one error class
 * with a code and a readable text. The constructor decides by the type of its first argument:
 * strings are looked up in the table of texts, while objects go through `describeCaptureError`,
 * which maps the platform's names to our codes. For a resolution that can't be met,
 * `failedResolution` then finds the value that was asked for.
 */
import { VantroTrackErrors } from './errors';

/**
 * Texts that end in a colon and a space are beginnings: `describeCaptureError` appends the device
 * list or the constraint to them. A code without an entry here is not taken as a `name` by the
 * constructor.
 */
const messages = new Map<string, string>([
  [VantroTrackErrors.CONSTRAINT_FAILED, 'Constraint could not be satisfied: '],
  [VantroTrackErrors.ELECTRON_DESKTOP_PICKER_ERROR, 'Unknown error from desktop picker'],
  [VantroTrackErrors.ELECTRON_DESKTOP_PICKER_NOT_FOUND, 'Failed to detect desktop picker'],
  [VantroTrackErrors.GENERAL, 'Generic getUserMedia error'],
  [VantroTrackErrors.NOT_FOUND, 'Requested device(s) was/were not found: '],
  [VantroTrackErrors.PERMISSION_DENIED, 'User denied permission to use device(s): '],
  [VantroTrackErrors.SCREENSHARING_GENERIC_ERROR, 'Unknown error from screensharing'],
  [VantroTrackErrors.SCREENSHARING_NOT_SUPPORTED_ERROR, 'Not supported'],
  [VantroTrackErrors.SCREENSHARING_USER_CANCELED, 'User canceled screen sharing prompt'],
  [VantroTrackErrors.TIMEOUT, 'Could not start media source. Timeout occurred!'],
  [VantroTrackErrors.TRACK_IS_DISPOSED, 'Track has been already disposed'],
  [VantroTrackErrors.TRACK_NO_STREAM_FOUND, 'Track does not have an associated Media Stream'],
  [VantroTrackErrors.UNSUPPORTED_RESOLUTION, 'Video resolution is not supported: '],
]);

/**
 * Constraint names that count as a matter of resolution when video was wanted; other names, such
 * as `frameRate`, end as `CONSTRAINT_FAILED`.
 */
const resolutionConstraints = [
  'minWidth',
  'maxWidth',
  'minHeight',
  'maxHeight',
  'width',
  'height',
  'deviceId',
];

/** What a capture fails with: the platform's own errors spell the same trouble differently. */
export interface CaptureError {
  name: string;
  message?: string;
  constraint?: string;
  constraintName?: string;
}

export type CaptureConstraints = {
  audio?: unknown;
  video?: boolean | { mandatory?: Record<string, unknown>; [constraint: string]: unknown };
};

/** Its `name` is one of `VantroTrackErrors`, so that callers can tell failures apart. */
export class VantroTrackError extends Error {
  /**
   * Set only when the error was made from a capture error; callers have to expect it to be absent.
   */
  gum?: {
    error: CaptureError;
    constraints?: CaptureConstraints | string;
    devices?: string[];
  };

  /**
   * The second argument has two meanings: after a known code a string there replaces the standard
   * text, after a capture error it is the constraints of the request.
   */
  constructor(
    error: string | CaptureError,
    constraints?: CaptureConstraints | string,
    devices?: string[],
  ) {
    super();
    // `typeof null` is 'object' too, so the optional access lets null fall through to the 'Invalid
    // arguments' branch.
    if (typeof error === 'object' && error?.name !== undefined) {
      this.gum = {
        error,
        constraints,
        devices: Array.isArray(devices) ? devices.slice() : undefined,
      };
      [this.name, this.message] = describeCaptureError(error, constraints, devices);
    } else if (typeof error !== 'string') {
      throw new Error('Invalid arguments');
    } else if (messages.has(error)) {
      this.name = error;
      this.message = typeof constraints === 'string' ? constraints : messages.get(error)!;
    } else {
      // `name` keeps the 'Error' it inherits, and the unknown string is all the message there is.
      this.message = error;
    }
  }
}

function describeCaptureError(
  error: CaptureError,
  constraints?: CaptureConstraints | string,
  devices?: string[],
): [code: string, message: string] {
  const describe = (code: string, detail: unknown): [string, string] => [
    code,
    `${messages.get(code)}${detail}`,
  ];
  switch (error.name) {
    case 'NotAllowedError':
    case 'PermissionDeniedError':
    case 'SecurityError':
      return describe(VantroTrackErrors.PERMISSION_DENIED, (devices ?? []).join(', '));
    case 'DevicesNotFoundError':
    case 'NotFoundError':
      return describe(VantroTrackErrors.NOT_FOUND, (devices ?? []).join(', '));
    case 'ConstraintNotSatisfiedError':
    case 'OverconstrainedError': {
      // Browsers differ in which of the two properties they fill. With neither, the empty string
      // matches no resolution constraint.
      const failed = error.constraintName ?? error.constraint ?? '';
      // Without a device list the constraints alone decide; with one, it must include 'video',
      // since a request for sound only can't fail on a resolution.
      return typeof constraints === 'object' &&
        constraints.video &&
        (!devices || devices.includes('video')) &&
        resolutionConstraints.includes(failed)
        ? describe(VantroTrackErrors.UNSUPPORTED_RESOLUTION, failedResolution(failed, constraints))
        : describe(VantroTrackErrors.CONSTRAINT_FAILED, failed);
    }
    default:
      return [VantroTrackErrors.GENERAL, error.message || messages.get(VantroTrackErrors.GENERAL)!];
  }
}

/**
 * A plain `width` or `height` is reported by its minimum: `minWidth: 1280` gives 1280. Other names
 * are looked up as they are, and without `mandatory` limits the message ends after its colon.
 */
function failedResolution(failed: string, { video }: CaptureConstraints): unknown {
  const mandatory = typeof video === 'object' ? video.mandatory : undefined;
  if (!mandatory) return '';
  if (failed === 'width') return mandatory.minWidth;
  if (failed === 'height') return mandatory.minHeight;
  return mandatory[failed] ?? '';
}
