/*
 * Starts the service with the ports named in the environment and prints addresses to open in a
 * browser. If the port is already in use, the process ends with a hint; other errors are thrown
 * again.
 */
import { startService } from './startService';

async function main() {
  const { PORT, METRO_PORT } = process.env;
  const { url } = await startService({
    port: Number(PORT || 8443),
    metroPort: METRO_PORT ? Number(METRO_PORT) : undefined,
  });
  console.log(`Anna:  ${url}/?user=anna&room=demo`);
  console.log(`Ben:   ${url}/?user=ben&room=demo`);
  console.log(`All:   ${url}/`);
  console.log('The browser warns of the certificate, which was made on this machine: go on.');
}

main().catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(
    `Port ${process.env.PORT || 8443} is taken: name another, as in PORT=8500 npm start`,
  );
  process.exit(1);
});
