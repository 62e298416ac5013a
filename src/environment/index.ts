// What the module and the conferencing library expect of a browser-like runtime. The entry loads
// this before anything else of the app.
import 'expo'; // brings URL and URLSearchParams
import 'react-native-gesture-handler';
import { registerGlobals } from '@livekit/react-native-webrtc';
import { DOMParser, XMLSerializer } from '@xmldom/xmldom';
import { getRandomValues } from 'expo-crypto';
import { backgroundTimers, deviceInfo, deviceStorage, toolkitVersion } from '../shared/platform';
import { createClosableSocket } from './closableSocket';
import { KeyValueStorage } from './KeyValueStorage';
import { describeUserAgent } from './userAgent';
import { createDocument } from './xmlDocument';

const scope = globalThis as Record<string, unknown>;
const ignore = () => undefined;

scope.crypto ??= {};
(scope.crypto as { getRandomValues?: unknown }).getRandomValues ??= getRandomValues;

scope.DOMParser = DOMParser;
scope.XMLSerializer ??= XMLSerializer;
scope.addEventListener ??= ignore;
scope.removeEventListener ??= ignore;
scope.document ??= createDocument();
scope.location ??= { href: '', search: '' };
scope.WebSocket = createClosableSocket(WebSocket);

// The media engine, under the names that it has in browsers.
registerGlobals();

if (scope.navigator) {
  Object.defineProperty(scope.navigator, 'userAgent', {
    value: describeUserAgent(navigator.userAgent, toolkitVersion, deviceInfo.apiLevel),
    configurable: true,
    writable: true,
  });
}

// A meeting goes on while the app is in the background, and so must everything that is timed.
Object.assign(scope, {
  setTimeout: (callback: () => void, delayMs = 0) => backgroundTimers.setTimeout(callback, delayMs),
  clearTimeout: backgroundTimers.clearTimeout,
  setInterval: backgroundTimers.setInterval,
  clearInterval: backgroundTimers.clearInterval,
});

scope.localStorage ??= new KeyValueStorage({ storage: deviceStorage, prefix: '@vantro-meet/' });
scope.sessionStorage ??= new KeyValueStorage();
