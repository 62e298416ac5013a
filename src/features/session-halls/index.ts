import {
  activeConferenceIdSelector,
  conferenceIsNotAloneSelector,
  failedConferenceIdSelector,
  remoteParticipantsSelector,
} from '../conference';
import { createSessionHallSelectors } from './createSessionHallSelectors';

export const {
  currentSessionHallSelector,
  currentSessionHallTitleSelector,
  moderatorCandidatesSelector,
  roomWithSessionHallSelector,
  targetConferenceIdSelector,
  userCanEndConferenceForAllSelector,
  userIsLastModeratorSelector,
} = createSessionHallSelectors({
  activeConferenceIdSelector,
  failedConferenceIdSelector,
  conferenceIsNotAloneSelector,
  remoteParticipantsSelector,
});
