import type { ComponentType } from 'react';
import { SentryLogger } from '../shared/reporting';
import { FatalErrorFallback } from './FatalErrorFallback';

// In the trail of touches only the module's own components tell something.
const ignoreNames = [
  /(Context|Provider)$/,
  /^(Connect|AnimatedComponent|WithAppTheme)\(.*\)$/,
  /^(View|Text|Image|Button|AbstractButton|TouchableOpacity|TouchableWithoutFeedback)$/,
  /^(NavigationContainer|DimensionsDetector|PanGestureHandler|PortalHost|Connect|Root|Screen)$/,
];

/** Keeps a trail of touches, and puts a way out in the place of an interface that can't be drawn. */
export function wrapWithSentry<Props extends object>(
  component: ComponentType<Props>,
): ComponentType<Props> {
  const withTouchTrail = SentryLogger.wrap(component as ComponentType<Record<string, unknown>>, {
    touchEventBoundaryProps: { labelName: 'accessibilityLabel', ignoreNames },
  }) as unknown as ComponentType<Props>;
  return SentryLogger.withGlobalErrorBoundary(withTouchTrail, {
    handled: false,
    beforeCapture: scope => scope.setLevel('fatal'),
    fallback: ({ resetError }) => <FatalErrorFallback onRetryPress={resetError} />,
  });
}
