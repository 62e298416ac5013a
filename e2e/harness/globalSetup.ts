import { startService } from '../../local-service/startService';

/** One service for the run; its address reaches the workers through the environment. */
export default async function globalSetup() {
  const service = await startService();
  process.env.SERVICE_URL = service.url;
  return () => service.close();
}
