/*
 * Serves one organisation record, held in memory, together with what is known of the person who
 * asks. A patch on the control route puts a merged copy in its place, which the next fetch reads,
 * and a reset of the service brings back the first state.
 */
import { endpoints } from '../../contract/endpoints';
import type { ApplicationContext } from '../../contract/records';
import type { Api } from './Api';
import { userRecordOf } from './people';

/** What the service says about the organisation and the asker. */
export function mountOrganisation(api: Api) {
  const { http, onReset } = api.service;
  let organisation = firstOrganisation();
  onReset(() => {
    organisation = firstOrganisation();
  });

  api.on(endpoints.appContext.fetchApplicationContext, ({ person }) => {
    const user = userRecordOf(person);
    // Only the name 'anna' brings the admin role. Others with an account get an empty list, and
    // without an account the user stays undefined.
    const roles = person.name === 'anna' ? ['admin'] : [];
    return { ...organisation, user: user && { ...user, roles } };
  });

  http.patch<{ Body: ApplicationContext }>('/control/organisation', ({ body }) => {
    organisation = merge(organisation, body);
    return organisation;
  });
}

/** Only the fields that are named change, however deep they lie. */
function merge<Value>(value: Value, changes: unknown): Value {
  // Only two records are merged field by field. Anything else, arrays and null included, is
  // replaced whole, which also ends the recursion.
  if (!isRecord(value) || !isRecord(changes)) return changes as Value;
  const merged: Record<string, unknown> = { ...value };
  // With { domain: { friendlyName: 'New' } } this goes down two levels and replaces the name,
  // while features and billing stay as they were.
  for (const [name, change] of Object.entries(changes)) merged[name] = merge(merged[name], change);
  return merged as Value;
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * Builds a new object at each call, so a reset starts from nothing that was used before.
 */
const firstOrganisation = (): ApplicationContext => ({
  billing: {
    tariffType: 'paid',
    currentSubscription: { tariff: { tariffId: 'business' } },
    messengerBillingInfo: { tariffType: 'paid' },
  },
  domain: {
    friendlyName: 'Example Ltd',
    features: {
      calendars: { enabled: true },
      chat: { enabled: true, allowAttachments: true, messengerIntegrationEnabled: true },
      conferencing: {
        enabled: true,
        enableAnonymousDisabling: true,
        enableAnonymousRoomAccessExpiresReminder: true,
        enableCalls: true,
        enableMultiScreenSharing: true,
        enablePolls: true,
        feedbackWhenLeaving: true,
      },
      corpTelephony: { enabled: true },
      kiosk: { enabled: true, kioskCodeInConferenceAvailable: true },
      messenger: { enabled: true },
      nativeMobileConferencing: { noiseSuppressionEnabled: true },
      presentations: { enabled: true },
      recording: { enabled: true, enableCloudRecording: true },
      sip: { enabled: true, configured: true },
      timer: { enabled: true },
      whiteboard: { enabled: true },
    },
  },
  environment: { isOnPrem: false },
});
