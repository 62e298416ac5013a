/*
 * Lists the mount functions that `startService` awaits one after another, in this order, with the
 * same context and options. The order matters for hooks: Fastify runs those of one kind in the
 * order they were added.
 */
import { mountApi } from './api';
import { mountConference } from './conference';
import type { ServiceContext, ServiceOptions } from './context';
import { mountCrashReports } from './crashReports';
import { mountDirectory } from './directory';
import { mountDrops } from './drops';
import { mountFaults } from './faults';
import { mountJournal } from './journal';
import { mountPages } from './pages';
import { mountRooms } from './rooms';

type Mount = (service: ServiceContext, options: ServiceOptions) => void | Promise<void>;

/** What the service is made of: one file a domain, one line each. */
export const domains: Mount[] = [
  mountJournal,
  mountFaults,
  mountDrops,
  mountRooms,
  mountDirectory,
  mountCrashReports,
  mountApi,
  mountConference,
  mountPages,
];
