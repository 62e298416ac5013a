// `npm start` builds and serves the module; `npm run dev` (`--dev`) serves it with fast refresh.
import { createServer } from 'node:net';
import { buildForBrowser, buildHostPage } from './build.mjs';
import { installPackages } from './install.mjs';
import { start } from './steps.mjs';

await installPackages();
if (process.argv.includes('--dev')) {
  if (!(await buildHostPage())) process.exit(1);
  // The port goes into the environment before main.ts is loaded into this same process. Values
  // there are strings, hence the conversion.
  process.env.METRO_PORT = String(await startMetro());
} else if (!(await buildForBrowser())) {
  process.exit(1);
}
const tsx = await import('tsx/cjs/api');
tsx.require('../local-service/main.ts', import.meta.url);

async function startMetro() {
  const port = await freePort();
  const metro = start('expo', ['start', '--port', String(port), '--localhost']);
  metro.stderr.pipe(process.stderr);
  metro.stdout.on('data', text => {
    // There is no host page at its own address.
    if (!String(text).includes(`localhost:${port}`)) process.stdout.write(text);
  });
  // The end of Expo ends this process too, with 1 when a signal left no code. That also gets out
  // of the wait below, which has no limit of its own.
  metro.once('close', code => process.exit(code ?? 1));
  while (!(await isAnswering(port))) await new Promise(resolve => setTimeout(resolve, 200));
  return port;
}

/**
 * A refused connection resolves to false instead of rejecting, so the wait goes on to its next
 * try.
 */
function isAnswering(port) {
  return fetch(`http://127.0.0.1:${port}/status`).then(
    ({ ok }) => ok,
    () => false,
  );
}

function freePort() {
  // Port 0 lets the system choose. The promise resolves after the server has closed, so that Metro
  // can take the port.
  return new Promise(resolve => {
    const server = createServer();
    server.listen(0, '127.0.0.1', () => {
      const { port } = server.address();
      server.close(() => resolve(port));
    });
  });
}
