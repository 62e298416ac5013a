/*
 * Draws a person as a round picture, as initials on a colour derived from them, or as an icon when
 * there is neither. The first of these that can be had wins, and the same disc gives all three
 * their size and shape. The ring and the badge are added around whichever was drawn.
 */
import type { ReactNode } from 'react';
import {
  Image,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
  useWindowDimensions,
} from 'react-native';
import { Icon } from '../icons';
import { useAppTheme } from '../themes';
import { factor } from '../typography';
import { getAvatarColor, getAvatarLabel } from './avatarLabel';
import { Size, useAvatarUrl } from './avatarUrl';

const RING_WIDTH = 3;
/**
 * Up to and including this size the small picture is requested: 60 takes Size.Small, 61 takes
 * Size.Medium.
 */
const LARGEST_SMALL_PICTURE = 60;

interface Props {
  /** The path that the server gives. */
  avatar?: string;
  name?: string;
  surname?: string;
  size?: number;
  /**
   * The three icon props count only when there is neither a picture address nor a label.
   */
  iconSize?: number;
  iconColor?: string;
  iconBackgroundColor?: string;
  badge?: ReactNode;
  /** Rings the avatar, as of somebody who speaks. */
  bordered?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
}

export function Avatar({
  avatar,
  name,
  surname,
  size = 24,
  iconSize = 16,
  iconColor,
  iconBackgroundColor,
  badge,
  bordered = false,
  containerStyle,
}: Props) {
  const { CORE } = useAppTheme();
  const { fontScale } = useWindowDimensions();
  const url = useAvatarUrl(avatar, size <= LARGEST_SMALL_PICTURE ? Size.Small : Size.Medium);
  const label = getAvatarLabel(name, surname);
  // Half the side as radius makes a circle: 24 gives 12.
  const disc = { width: size, height: size, borderRadius: size / 2 };

  const renderContent = () => {
    if (url) {
      return (
        <Image
          source={{ uri: url }}
          accessibilityIgnoresInvertColors
          style={[disc, { backgroundColor: CORE.GRAYSCALE.G05 }]}
        />
      );
    }
    // The letters are half as tall as the disc. For a size of 24 and a font scale of 1.5 the line
    // height is 16, which the system scales back to 24, so the text stays centred.
    if (label) {
      return (
        <View style={[disc, { backgroundColor: getAvatarColor(label) }]}>
          <Text
            numberOfLines={1}
            style={[
              factor('bodyRegular16'),
              styles.label,
              // The system scales the line with the font: it must come out as tall as the disc.
              { color: CORE.CONST.BLACK, fontSize: size / 2, lineHeight: size / fontScale },
            ]}
          >
            {label}
          </Text>
        </View>
      );
    }
    // The padding fills the disc around the icon: a size of 24 with an icon of 16 leaves (24 - 16)
    // / 2 = 4 on each side.
    return (
      <View
        style={[
          disc,
          {
            padding: (size - iconSize) / 2,
            backgroundColor: iconBackgroundColor ?? CORE.CONST.DEEP_BLUE,
          },
        ]}
      >
        <Icon name="security/aHat" size={iconSize} color={iconColor ?? CORE.CONST.WHITE} />
      </View>
    );
  };

  // The ring lies outside the disc, so its radius is larger by its width, 24 / 2 + 3 = 15. The
  // margin of -3 gives that room back, and turning the ring on doesn't push the neighbours away.
  return (
    <View style={containerStyle}>
      {bordered ? (
        <View
          style={{
            borderWidth: RING_WIDTH,
            borderColor: CORE.THEME.ACCENT,
            borderRadius: size / 2 + RING_WIDTH,
            margin: -RING_WIDTH,
          }}
        >
          {renderContent()}
        </View>
      ) : (
        renderContent()
      )}
      {badge ? <View style={styles.badge}>{badge}</View> : null}
    </View>
  );
}

/**
 * The badge is placed from the top left corner by a fixed 22, which does not grow with the
 * avatar's size.
 */
const styles = StyleSheet.create({
  label: { textAlign: 'center' },
  badge: { position: 'absolute', top: 22, left: 22 },
});
