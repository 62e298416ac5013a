import { Component } from 'react';
import type { ComponentType, ErrorInfo, ReactElement } from 'react';
import { captureException, withScope } from '@sentry/core';
import type { Scope } from '@sentry/core';

interface ErrorBoundaryOptions {
  fallback: (props: { resetError: () => void }) => ReactElement;
  handled: boolean;
  beforeCapture?: (scope: Scope) => void;
}

/**
 * Reports a failure to draw and puts the fallback in the component's place until it is reset. With
 * the client's own boundary, which does the same, a browser would load 150 KB more.
 */
export function withGlobalErrorBoundary<Props extends object>(
  Wrapped: ComponentType<Props>,
  { fallback, handled, beforeCapture }: ErrorBoundaryOptions,
): ComponentType<Props> {
  return class GlobalErrorBoundary extends Component<Props, { hasFailed: boolean }> {
    state = { hasFailed: false };

    static getDerivedStateFromError = () => ({ hasFailed: true });

    componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
      withScope(scope => {
        beforeCapture?.(scope);
        scope.setContext('react', { componentStack });
        captureException(error, { mechanism: { type: 'generic', handled } });
      });
    }

    resetError = () => this.setState({ hasFailed: false });

    render() {
      if (this.state.hasFailed) return fallback({ resetError: this.resetError });
      return <Wrapped {...this.props} />;
    }
  };
}
