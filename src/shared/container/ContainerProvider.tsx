/*
 * Hands a container down the React tree, so that components get services by key without passing
 * them as props.
 */
import { createContext, useContext } from 'react';
import type { ReactNode } from 'react';
import type { Container, DependencyKey } from './Container';

/**
 * Undefined by default, so useDependency can tell a missing provider and fail with a clear
 * message.
 */
const ContainerContext = createContext<Container | undefined>(undefined);

export function ContainerProvider({
  container,
  children,
}: {
  container: Container;
  children?: ReactNode;
}) {
  return <ContainerContext value={container}>{children}</ContainerContext>;
}

export function useDependency<T>(key: DependencyKey<T>): T {
  const container = useContext(ContainerContext);
  if (!container) {
    throw new Error('ContainerContext is not found. Wrap application with <ContainerProvider>');
  }
  return container.get(key);
}
