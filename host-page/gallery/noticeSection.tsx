/*
 * Shows the app's own notice and snackbar hosts at work inside the gallery. They find their
 * channels through a small container made here, while the buttons call the same channel objects
 * directly, so what a button shows turns up in the hosts.
 */
import { View } from 'react-native';
import { NotificationsHost } from '../../src/navigation/NotificationsHost';
import { SnackbarHost } from '../../src/navigation/SnackbarHost';
import { Container, ContainerProvider } from '../../src/shared/container';
import type { AppStateTracker } from '../../src/shared/device';
import { MdButton } from '../../src/shared/meldo-ui-kit';
import {
  NotificationChannel,
  NotificationsVisibility,
  SnackbarChannel,
} from '../../src/shared/notices';
import { type Section, Specimen } from './section';

/**
 * An app that is always in the foreground: no change is ever announced, and unsubscribing does
 * nothing. The cast below silences the compiler, so if `NotificationsVisibility` comes to use
 * another member, it has to be added here by hand.
 */
const appState = { currentState: 'active', addEventListener: () => () => {} };
const visibility = new NotificationsVisibility(appState as unknown as AppStateTracker);
const notices = new NotificationChannel(visibility);
const snackbars = new SnackbarChannel(visibility);
const container = new Container();
// Hands out the existing channel; a new one made here would leave the hosts deaf to the buttons.
container.bind(NotificationChannel, () => notices);
container.bind(SnackbarChannel, () => snackbars);

const button = (label: string) => ({ label, onPress: () => {} });

// Shown once when the module is loaded and not in the component, so drawing the section again
// doesn't repeat the notices.
notices.show({
  key: 'lobby',
  kind: 'decision',
  media: { kind: 'avatar', displayName: 'Gina' },
  content: { title: 'Gina Guest', description: 'Waiting for approval' },
  accept: button('Admit'),
  decline: button('Deny'),
});
notices.show({
  key: 'hand',
  kind: 'action',
  lifecycle: { type: 'persistent' },
  media: { kind: 'icon', icon: 'people/aHand2' },
  content: { title: 'Ben Okafor raised the hand' },
  action: button('View'),
});

function Notices() {
  return (
    <ContainerProvider container={container}>
      <Specimen name="Notices and snackbars">
        <View style={{ width: 412, height: 420 }}>
          <SnackbarHost />
          <NotificationsHost />
        </View>
        <MdButton
          text="Critical notice"
          onPress={() =>
            notices.show({
              key: 'ends',
              priority: 'critical',
              media: { kind: 'icon', icon: 'signs/aWarning', color: 'error' },
              content: { title: 'The meeting ends in 10 minutes' },
            })
          }
        />
        <MdButton
          text="Failed"
          onPress={() => snackbars.showError({ title: 'Failed to upload the file' })}
        />
        <MdButton text="Done" onPress={() => snackbars.showInfo({ title: 'File downloaded' })} />
      </Specimen>
    </ContainerProvider>
  );
}

export const noticeSection: Section = { title: 'Notices', Content: Notices };
