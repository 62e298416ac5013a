import type { ApplicationContext } from '../../shared/api';
import { FeatureContextManager } from '../../shared/feature-contexts';
import type { RootState } from '../../shared/store';
import { startRun } from '../../testing/startRun';
import { chatContext } from '../chat';
import { whiteboardListContext } from '../whiteboard-list';
import { maskAppContext } from './slice';
import {
  fetchApplicationContext,
  meldoRtkLocalParticipantInfoSelector,
  tariffIsFreeSelector,
  tariffTypeOrIdSelector,
  userIsAdminSelector,
} from '.';

test('the organisation and its service plan reach the run, and its features with them', async () => {
  const { control, dispatch, getDependency, getState } = await startRun('anna');
  const features = getDependency(
    FeatureContextManager.withContext(chatContext, whiteboardListContext),
  );
  expect(features.isFeatureEnabled('chat')).toBe(false);

  await dispatch(fetchApplicationContext()).unwrap();
  expect(features.getFeature('chat')).toEqual({ enabled: true, allowAttachments: true });
  const reported = JSON.stringify(maskAppContext(getState().appContext));
  expect(reported).toContain('Example Ltd');
  expect(reported).not.toMatch(/anna/i);
  expect(userIsAdminSelector(getState())).toBe(true);
  expect(tariffTypeOrIdSelector(getState())).toBe('business');
  expect(meldoRtkLocalParticipantInfoSelector(getState())).toMatchObject({
    userKey: 'user-anna',
    displayName: 'Anna Berg',
    lastName: 'Berg',
  });

  await control('PATCH', 'organisation', {
    billing: { tariffType: 'free' },
    domain: { features: { chat: { allowAttachments: false }, whiteboard: null } },
  });
  await dispatch(fetchApplicationContext()).unwrap();
  expect(tariffIsFreeSelector(getState())).toBe(true);
  expect(features.getFeature('chat')).toEqual({ enabled: true, allowAttachments: false });
  // What the answer leaves out stays as it was.
  expect(features.isFeatureEnabled('whiteboardList')).toBe(true);
});

const business = { currentSubscription: { tariff: { tariffId: 'business' } } };

test.each<[string | undefined, ApplicationContext['billing'], { anonymousId?: string }]>([
  ['business', { tariffType: 'paid', ...business }, { anonymousId: '' }],
  ['paid', { tariffType: 'paid', ...business }, { anonymousId: 'guest' }],
  ['paid', { tariffType: 'paid' }, {}],
  ['trial', { tariffType: 'trial', ...business }, {}],
  [undefined, undefined, {}],
])('analytics call the service plan %s', (label, billing, localParticipantInfo) => {
  const state = { appContext: { appContext: { billing }, localParticipantInfo } } as RootState;
  expect(tariffTypeOrIdSelector(state)).toBe(label);
});
