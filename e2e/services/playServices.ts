import path from 'node:path';
import type { Page } from '@playwright/test';
import { playScript } from '../harness/playScript';
import type {} from './services';

/** Puts the module's services in the place of the whole module: `window.services`. */
export const playServices = (page: Page) => playScript(page, path.join(__dirname, 'services.ts'));
