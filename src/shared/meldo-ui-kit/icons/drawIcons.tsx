/*
 * Turns path data into SVG icon components. drawIcon makes one component from a string or a list
 * of lines, and drawIcons does so for a whole table, prefixing each name with its category. Colour
 * reaches the lines through currentColor, which takes the color prop of the surrounding Svg.
 */
import {
  type ComponentProps,
  type ForwardRefExoticComponent,
  type RefAttributes,
  forwardRef,
} from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';

export type DrawingProps = Omit<ComponentProps<typeof Svg>, 'ref' | 'style'> & {
  style?: StyleProp<ViewStyle>;
};

export type IconComponent = ForwardRefExoticComponent<DrawingProps & RefAttributes<Svg>>;

/** Lines on the 24 × 24 canvas; a stroke or fill of its own is not touched by the icon's colour. */
type Line = string | { d: string; stroke?: string; fill?: string };
type Drawing = string | readonly Line[];

/**
 * Call it at module level: each call makes a new component type, and a new type during a render
 * would remount the icon. The props come after the defaults and so override them.
 */
export function drawIcon(drawing: Drawing): IconComponent {
  const lines = typeof drawing === 'string' ? [drawing] : drawing;
  return forwardRef<Svg, DrawingProps>(function IconDrawing(props, ref) {
    return (
      <Svg
        ref={ref}
        width={24}
        height={24}
        viewBox="0 0 24 24"
        fill="none"
        strokeLinecap="round"
        strokeLinejoin="round"
        {...(props as ComponentProps<typeof Svg>)}
      >
        {lines.map((line, index) =>
          typeof line === 'string' ? (
            <Path key={index} d={line} stroke="currentColor" />
          ) : (
            <Path key={index} stroke="currentColor" {...line} />
          ),
        )}
      </Svg>
    );
  });
}

export function drawIcons<Category extends string, Name extends string>(
  category: Category,
  drawings: Record<Name, Drawing>,
) {
  // Object.fromEntries loses the literal names, so the cast restores them; IconName is derived
  // from these keys.
  return Object.fromEntries(
    Object.entries<Drawing>(drawings).map(([name, drawing]) => [
      `${category}/${name}`,
      drawIcon(drawing),
    ]),
  ) as Record<`${Category}/${Name}`, IconComponent>;
}
