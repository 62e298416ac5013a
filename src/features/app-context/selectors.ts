import { createSelector } from '@reduxjs/toolkit';
import { BillingTariffType } from '../../shared/api';
import type { RootState } from '../../shared/store';

const appContextSelector = (state: RootState) => state.appContext.appContext;

export const userSelector = (state: RootState) => appContextSelector(state)?.user;

export const userIsAdminSelector = (state: RootState) =>
  userSelector(state)?.roles?.includes('admin') === true;

export const userAvatarUrlSelector = (state: RootState) => userSelector(state)?.avatarUrl;

export const localParticipantInfoSelector = (state: RootState) =>
  state.appContext.localParticipantInfo;

export const localParticipantUserKeySelector = (state: RootState) =>
  localParticipantInfoSelector(state)?.userKey;

export const localParticipantAnonymousIdSelector = (state: RootState) =>
  localParticipantInfoSelector(state)?.anonymousId;

export const localParticipantNameSelector = (state: RootState) =>
  localParticipantInfoSelector(state)?.displayName;

export const localParticipantPostSelector = (state: RootState) => userSelector(state)?.post;

export const userIsAnonymousSelector = (state: RootState) =>
  Boolean(localParticipantAnonymousIdSelector(state));

export const anonymousIsGuestSelector = (state: RootState) =>
  localParticipantInfoSelector(state)?.isGuest === true;

/** How the others in a conference get to know the local participant. */
export const meldoRtkLocalParticipantInfoSelector = createSelector(
  [localParticipantInfoSelector, userSelector],
  (info, user) =>
    info && {
      userKey: info.userKey,
      anonymousId: info.anonymousId,
      displayName: info.displayName,
      avatarUrl: user?.avatarUrl,
      firstName: user?.firstname,
      middleName: user?.patronymic,
      lastName: user?.surname,
      post: user?.post,
      profileUrl: user?.profileUrl,
      avatarInfo: user?.avatarInfo,
    },
);

export const billingTariffTypeSelector = (state: RootState) =>
  appContextSelector(state)?.billing?.tariffType;

const billingTariffIdSelector = (state: RootState) =>
  appContextSelector(state)?.billing?.currentSubscription?.tariff?.tariffId;

/** The service plan as analytics and statistics name it. */
export const tariffTypeOrIdSelector = (state: RootState): string | undefined => {
  const tariffType = billingTariffTypeSelector(state);
  if (userIsAnonymousSelector(state) || tariffType !== BillingTariffType.Paid) return tariffType;
  return billingTariffIdSelector(state) || tariffType;
};

export const tariffValidUntilSelector = (state: RootState) =>
  appContextSelector(state)?.domain?.tariffValidUntil;

export const tariffIsFreeSelector = (state: RootState) =>
  appContextSelector(state)?.environment?.isOnPrem !== true &&
  billingTariffTypeSelector(state) === BillingTariffType.Free;

export const messengerTariffIsFreeSelector = (state: RootState) =>
  appContextSelector(state)?.billing?.messengerBillingInfo?.tariffType === BillingTariffType.Free;

export const domainFeaturesSelector = (state: RootState) =>
  appContextSelector(state)?.domain?.features;
