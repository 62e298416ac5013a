export { powerConsumptionContext } from './context';
