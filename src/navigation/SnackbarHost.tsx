/*
 * Shows at most one snackbar, the one in the channel's current snapshot, as a card at the foot of
 * the screen. A downward swipe asks the channel to hide it, and the card goes when the snapshot
 * changes. No timer runs here, so hiding without a swipe has to come from the channel's side.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Directions, GestureDetector } from 'react-native-gesture-handler';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useDependency } from '../shared/container';
import { Icon, SYSTEM_NOTIFICATION, factor } from '../shared/meldo-ui-kit';
import { type Snackbar, SnackbarChannel } from '../shared/notices';
import { useChannel } from './useChannel';
import { useSwipe } from './useSwipe';

/**
 * These colours are fixed and don't follow the app's theme, so they can be read once for the whole
 * module.
 */
const { BG_ERROR, BG_GRAY, CONTENT } = SYSTEM_NOTIFICATION;

/** Draws the outcome of what somebody just did at the foot of every screen. */
export function SnackbarHost() {
  const channel = useDependency(SnackbarChannel);
  // The id is used twice below. As the React key it makes a new snackbar mount a fresh card, and
  // in hide it names the snackbar that was swiped and not one that has since replaced it.
  const snackbar = useChannel(channel);
  return (
    <SafeAreaView style={styles.host}>
      {snackbar && (
        <SnackbarCard
          key={snackbar.id}
          snackbar={snackbar}
          onHide={() => channel.hide(snackbar.id)}
        />
      )}
    </SafeAreaView>
  );
}

function SnackbarCard({
  snackbar: { content, color },
  onHide,
}: {
  snackbar: Snackbar;
  onHide: () => void;
}) {
  // Down leads off the near edge of the screen, as up does for the notices at the top.
  const swipeDown = useSwipe(Directions.DOWN, onHide);
  return (
    <GestureDetector gesture={swipeDown}>
      <View
        testID={content.testID}
        accessibilityRole="alert"
        style={[styles.card, { backgroundColor: color === 'error' ? BG_ERROR : BG_GRAY }]}
      >
        <Icon name={content.icon} color={CONTENT} />
        <View style={styles.texts}>
          <Text style={[factor('bodyMedium14'), styles.text]}>{content.title}</Text>
          {content.description ? (
            <Text style={[factor('bodyRegular14'), styles.text]}>{content.description}</Text>
          ) : null}
        </View>
      </View>
    </GestureDetector>
  );
}

/**
 * As the host spans the full width, box-none is what keeps the strip beside a card from swallowing
 * touches meant for the screen.
 */
const styles = StyleSheet.create({
  host: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    alignItems: 'center',
    padding: 16,
    pointerEvents: 'box-none',
  },
  card: {
    width: '100%',
    maxWidth: 480,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 10,
    padding: 12,
  },
  texts: { flex: 1, gap: 2 },
  text: { color: CONTENT },
});
