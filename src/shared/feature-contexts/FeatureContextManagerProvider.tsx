/*
 * Hands one feature manager down the React tree. A component that asks for it outside the provider
 * gets an error that names the missing wrapper.
 */
import { createContext, useContext } from 'react';
import type { ReactNode } from 'react';
import type { FeatureContextManager } from './FeatureContextManager';

/**
 * The undefined default marks a missing provider, which the hook below turns into the error.
 */
const ManagerContext = createContext<FeatureContextManager | undefined>(undefined);

export function FeatureContextManagerProvider({
  featureManager,
  children,
}: {
  featureManager: FeatureContextManager;
  children?: ReactNode;
}) {
  return <ManagerContext value={featureManager}>{children}</ManagerContext>;
}

export function useFeatureContextManager(): FeatureContextManager {
  const manager = useContext(ManagerContext);
  if (!manager) throw new Error('Wrap application with <FeatureContextManagerProvider>');
  return manager;
}
