import type { LaunchParams } from '../src/features/app-lifecycle';

export interface Directory {
  people: {
    name: string;
    displayName: string;
    sessionToken: string;
    userInfo: LaunchParams['userInfo'];
  }[];
  rooms: { roomName: string; title: string }[];
}

export async function fetchDirectory(): Promise<Directory> {
  const answer = await fetch('/control/directory');
  if (!answer.ok) throw new Error(`The service's directory answers ${answer.status}`);
  return answer.json();
}

// They go from the page's address to the module as they stand.
const texts = [
  'pinCode',
  'language',
  'joinIntent',
  'sentryUserId',
  'outgoingCalls',
  'feedbackLink',
  'externalFeedbackLink',
  'e2eBridgeUrl',
  'enableDeviceInfoLoggingFromVersion',
  'enablePowerConsumptionReportFromVersion',
] as const satisfies (keyof LaunchParams)[];

/** What the host app hands the module, as the page's address asks for it. */
export async function readLaunchParams(address: URLSearchParams): Promise<LaunchParams> {
  const { people } = await fetchDirectory();
  const name = address.get('user');
  const person = people.find(known => known.name === name);
  if (!person) throw new Error(`The service knows nobody called “${name}”`);
  return {
    url: {
      serverURL: location.origin,
      sessionToken: person.sessionToken,
      room: address.get('room') || undefined,
    },
    userInfo: person.userInfo,
    ...Object.fromEntries(texts.map(key => [key, address.get(key) || undefined])),
  };
}
