/*
 * Looks up a drawing by name and renders it at one size for both sides; a missing or unknown name
 * gives the empty drawing, which still takes up the size.
 */
import { useAppTheme } from '../themes';
import type { DrawingProps } from './drawIcons';
import { type IconName, getIconComponent } from './iconComponents';

interface IconProps extends Omit<DrawingProps, 'width' | 'height'> {
  name?: IconName;
  size?: number;
}

export function Icon({ name, size = 24, color, strokeWidth = 1.5, ...rest }: IconProps) {
  const theme = useAppTheme();
  const Drawing = getIconComponent(name);
  return (
    <Drawing
      data-sentry-component={name}
      {...rest}
      width={size}
      height={size}
      color={color ?? theme.CORE.GRAYSCALE.G80}
      strokeWidth={strokeWidth}
    />
  );
}
