export {
  currentSessionHallSelector,
  currentSessionHallTitleSelector,
  moderatorCandidatesSelector,
  roomWithSessionHallSelector,
  targetConferenceIdSelector,
  userCanEndConferenceForAllSelector,
  userIsLastModeratorSelector,
} from './selectors';
