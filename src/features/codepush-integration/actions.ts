import { createAction } from '@reduxjs/toolkit';

export const initCodePush = createAction('codepush-integration/initCodePush');
