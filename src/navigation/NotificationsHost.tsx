/*
 * Subscribes to the notification channel and draws a card for each notice in its current snapshot,
 * stacked from the top. A card combines optional media, a title, an optional description and the
 * buttons that its kind of notice calls for. Swiping up and pressing a button both end in the same
 * onHide, which asks the channel to hide the notice; the card leaves when the channel's next
 * snapshot lacks it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Directions, GestureDetector } from 'react-native-gesture-handler';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useDependency } from '../shared/container';
import { Avatar, Icon, MdActionButton, factor, useAppTheme } from '../shared/meldo-ui-kit';
import { NotificationChannel, type VisibleNotice } from '../shared/notices';
import { useChannel } from './useChannel';
import { useSwipe } from './useSwipe';

/** Draws the notices of the meeting over every screen. */
export function NotificationsHost() {
  const channel = useDependency(NotificationChannel);
  const notices = useChannel(channel);
  return (
    <SafeAreaView style={styles.host}>
      {notices.map(notice => (
        <NoticeCard key={notice.id} notice={notice} onHide={() => channel.hide(notice.key)} />
      ))}
    </SafeAreaView>
  );
}

/**
 * Two names are in play: React tells cards apart by notice.id, while hiding goes by notice.key.
 * The card keeps no state about being hidden and relies on the channel for that.
 */
function NoticeCard({ notice, onHide }: { notice: VisibleNotice; onHide: () => void }) {
  const { CORE } = useAppTheme();
  const swipeUp = useSwipe(Directions.UP, onHide);
  return (
    <GestureDetector gesture={swipeUp}>
      <View
        accessibilityRole="alert"
        style={[styles.card, CORE.SHADOWS.Z3_BS, { backgroundColor: CORE.Z_INDEX.Z3_BG }]}
      >
        <View style={styles.message}>
          <NoticeMedia media={notice.media} />
          <View style={styles.texts}>
            <Text style={[factor('bodyMedium16'), { color: CORE.GRAYSCALE.G100 }]}>
              {notice.content?.title}
            </Text>
            {notice.content?.description ? (
              <Text style={[factor('bodyRegular14'), { color: CORE.GRAYSCALE.G60 }]}>
                {notice.content.description}
              </Text>
            ) : null}
          </View>
        </View>
        <NoticeButtons notice={notice} onHide={onHide} />
      </View>
    </GestureDetector>
  );
}

function NoticeMedia({ media }: Pick<VisibleNotice, 'media'>): ReactNode {
  const { CORE } = useAppTheme();
  if (media?.kind === 'avatar') {
    return <Avatar size={32} avatar={media.avatarUrl} name={media.displayName} />;
  }
  if (media?.kind === 'icon') {
    // 'error' gives the error colour and another named colour the accent. With no colour named,
    // the && below passes that absence on, and the choice is left to Icon.
    const color = media.color === 'error' ? CORE.THEME.ERROR : CORE.THEME.ACCENT;
    return <Icon name={media.icon} color={media.color && color} />;
  }
  return null;
}

function NoticeButtons({ notice, onHide }: { notice: VisibleNotice; onHide: () => void }) {
  // The kind decides the row: 'action' gives one button, 'decision' gives decline and then accept,
  // and other kinds give none. Labels serve as React keys, so the two labels of a decision have to
  // differ.
  const buttons =
    notice.kind === 'action'
      ? [notice.action]
      : notice.kind === 'decision'
        ? [notice.decline, notice.accept]
        : [];
  // An empty row would still add the card's gap of 4 under the message.
  if (buttons.length === 0) return null;
  return (
    <View style={styles.buttons}>
      {buttons.map(({ label, icon, onPress }) => (
        <MdActionButton
          key={label}
          size="small"
          color="accent"
          text={label}
          iconName={icon}
          onPress={() => {
            // Hiding goes by key, so it comes first: after onPress it could take away a notice
            // that onPress had just put up under the same key.
            onHide();
            onPress();
          }}
        />
      ))}
    </View>
  );
}

/**
 * The host lies over the top of the screen. With box-none its empty parts let touches through to
 * the screen below, while the cards and their buttons still take their own.
 */
const styles = StyleSheet.create({
  host: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    alignItems: 'center',
    gap: 8,
    padding: 8,
    pointerEvents: 'box-none',
  },
  card: { width: '100%', maxWidth: 480, borderRadius: 12, padding: 12, gap: 4 },
  message: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
});
