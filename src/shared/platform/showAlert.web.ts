import type { SystemAlert } from './types';

export const showAlert = (alert: SystemAlert) => window.host.showAlert(alert);
