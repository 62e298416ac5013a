export { StreamView } from './StreamView';
export type { StreamViewProps } from './StreamView';
