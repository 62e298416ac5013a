/*
 * Draws the first people of a list as overlapping avatars and then tells how many more there are,
 * in a bubble or in words. The number of slots is settled first, the list is cut to it, and the
 * rest is the total minus those drawn. People whom the total includes but the list lacks are
 * therefore counted too. When no avatar is drawn, a message takes the place of the row.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../../../localization';
import { BubbleElement } from '../buttons';
import { useAppTheme } from '../themes';
import { factor } from '../typography';
import { Avatar } from './Avatar';

interface CascadeUser {
  isAnonymous?: boolean;
  anonymousName?: string;
  userInfo?: { firstname?: string; surname?: string; avatarUrl?: string };
}

function describeUser({ isAnonymous, anonymousName, userInfo }: CascadeUser) {
  if (!isAnonymous) {
    return { name: userInfo?.firstname, surname: userInfo?.surname, avatar: userInfo?.avatarUrl };
  }
  // Only the first two words count: "Anna Smith Lee" gives Anna and Smith. Without a name both
  // parts are undefined, and the avatar falls back to its icon. An anonymous user gets no picture
  // address even if userInfo holds one.
  const [name, surname] = anonymousName?.trim().split(' ') ?? [];
  return { name, surname };
}

interface Props {
  userList?: readonly CascadeUser[];
  /** How many people there are in all; the list may hold fewer. */
  userCount?: number;
  /**
   * The most avatars to draw; with replaceLastWithBubble the bubble may take one of these slots.
   */
  renderUserCount?: number;
  /** With the ring. */
  avatarSize?: number;
  avatarIconSize?: number;
  containerStyle?: StyleProp<ViewStyle>;
  /** Give the ring the colour of the surface behind the row. */
  avatarItemStyle?: StyleProp<ViewStyle>;
  /**
   * Writes the remainder as translated text after the row instead of in a bubble.
   */
  showStringStateForRemainingUsers?: boolean;
  textColor?: string;
  bubbleElementBackgroundColor?: string;
  bubbleElementTextColor?: string;
  replaceLastWithBubble?: boolean;
}

/** A short row of overlapping avatars that ends by counting who is not drawn. */
export function CascadeAvatarBlock({
  userList = [],
  userCount = 0,
  renderUserCount = 3,
  avatarSize = 32,
  avatarIconSize = 20,
  containerStyle,
  avatarItemStyle,
  showStringStateForRemainingUsers = false,
  textColor,
  bubbleElementBackgroundColor,
  bubbleElementTextColor,
  replaceLastWithBubble = false,
}: Props) {
  const { t } = useTranslation();
  const { CORE, CONTROLS } = useAppTheme();
  const color = textColor ?? CORE.GRAYSCALE.G80;

  // The bubble takes a slot only when not everybody fits. With 3 slots and 5 people, 2 are drawn
  // and the bubble reads +3; with 3 people nobody gives way.
  const givesWayToBubble = replaceLastWithBubble && userCount > renderUserCount;
  // Kept at 0 or above, because slice reads a negative end as counted from the back of the list.
  const slots = Math.max(0, givesWayToBubble ? renderUserCount - 1 : renderUserCount);
  const shownUsers = userList.slice(0, slots);
  // Subtracts the people drawn and not the slots, since the list may be shorter: 10 in all with 2
  // in the list leaves 8. A total below the number drawn, such as the default 0, leaves 0 and no
  // count appears.
  const remainingCount = Math.max(0, userCount - shownUsers.length);

  // The bubble takes the full avatarSize because its border is part of its height, which makes it
  // as tall as an avatar with its ring.
  const renderRemaining = () =>
    showStringStateForRemainingUsers ? (
      <Text
        testID="remaining-users-string-state"
        style={[factor('bodyRegular14'), styles.remainingText, { color }]}
      >
        {`+${t('shared.participants', { count: remainingCount })}`}
      </Text>
    ) : (
      <BubbleElement
        textString={`+${remainingCount}`}
        fontStyle="bodyMedium14"
        bubbleHeight={avatarSize}
        bubbleBackgroundColor={bubbleElementBackgroundColor ?? CORE.CONST.DEEP_BLUE}
        bubbleTextColor={bubbleElementTextColor ?? CORE.CONST.WHITE}
        containerStyle={[styles.item, styles.overlapping, avatarItemStyle]}
      />
    );

  // Users carry no id here, so the position serves as the key. The first avatar has none before it
  // and skips the overlap.
  return (
    <View testID="cascade-avatar-block" style={[styles.row, containerStyle]}>
      {shownUsers.length === 0 ? (
        <Text
          testID="cascade-avatar-empty-state"
          style={[factor('bodyRegular14'), styles.emptyText, { color }]}
        >
          {t('shared.no_participants')}
        </Text>
      ) : (
        <>
          {shownUsers.map((user, index) => (
            <Avatar
              key={index}
              {...describeUser(user)}
              size={avatarSize - 2 * RING_WIDTH}
              iconSize={avatarIconSize}
              iconColor={CONTROLS.ACTIONS.ACCENT_DEFAULT}
              iconBackgroundColor={CORE.CONST.WHITE}
              containerStyle={[styles.item, index > 0 && styles.overlapping, avatarItemStyle]}
            />
          ))}
          {remainingCount > 0 && renderRemaining()}
        </>
      )}
    </View>
  );
}

/**
 * The avatar inside is smaller by twice this width: 32 with the ring leaves 28 for the disc. The
 * constant may stand below the component because it is read only during rendering, after the
 * module has loaded.
 */
const RING_WIDTH = 2;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  item: { borderWidth: RING_WIDTH, borderRadius: 100 },
  overlapping: { marginLeft: -8 },
  emptyText: { textAlign: 'center' },
  remainingText: { marginLeft: 6 },
});
