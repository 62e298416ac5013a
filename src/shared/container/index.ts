export { Container, getDependencyName } from './Container';
export type { DependencyKey } from './Container';
export { ContainerProvider, useDependency } from './ContainerProvider';
export { E2EMarker } from './E2EMarker';
export { isE2EBuild } from './isE2EBuild';
