export { fetchApplicationContext } from './asyncActions';
export type { LocalParticipantInfo } from './localParticipantInfo';
export {
  anonymousIsGuestSelector,
  billingTariffTypeSelector,
  domainFeaturesSelector,
  localParticipantAnonymousIdSelector,
  localParticipantInfoSelector,
  localParticipantNameSelector,
  localParticipantPostSelector,
  localParticipantUserKeySelector,
  meldoRtkLocalParticipantInfoSelector,
  messengerTariffIsFreeSelector,
  tariffIsFreeSelector,
  tariffTypeOrIdSelector,
  tariffValidUntilSelector,
  userAvatarUrlSelector,
  userIsAdminSelector,
  userIsAnonymousSelector,
  userSelector,
} from './selectors';
export { setAppContextLocalParticipantInfo } from './slice';
