import { createAction } from '@reduxjs/toolkit';

/** A meeting without pictures, to save data and battery. */
export const setAudioOnly = createAction<boolean>('audio-only/setAudioOnly');
