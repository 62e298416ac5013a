import { createAction } from '@reduxjs/toolkit';

/** True while the screen for people on their way is open. */
export const setOnTheGo = createAction<boolean>('on-the-go/setOnTheGo');
