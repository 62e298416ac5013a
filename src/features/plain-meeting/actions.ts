import { createAction } from '@reduxjs/toolkit';

/** The user wants to go. */
export const leaveMeeting = createAction('plain-meeting/leaveMeeting');
