export { conferenceStatisticsContext } from './context';
