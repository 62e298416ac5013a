/*
 * Draws the row of buttons for a meeting. Microphone and camera share DeviceButton, fed by a
 * Device record with the selectors, icons and label to use, while the screen and the hand have
 * components of their own. State comes in through selectors and presses go out as actions, so no
 * button keeps state itself. Hanging up only dispatches leaveMeeting; closeMeetingListener does
 * the leaving.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../localization';
import { MeldoInputPolicyEnum } from '../../../shared/api';
import { MdToolbarButton } from '../../../shared/meldo-ui-kit';
import type { IconName } from '../../../shared/meldo-ui-kit';
import { useAppDispatch, useAppSelector } from '../../../shared/store';
import type { RootState } from '../../../shared/store';
import {
  conferenceIsJoinedSelector,
  localParticipantRaisedHandSelector,
  toggleRaiseHand,
} from '../../conference';
import {
  audioIsMutedSelector,
  audioOperationIsPendingSelector,
  cameraIsMutedSelector,
  cameraOperationIsPendingSelector,
  hasScreenShareTrackSelector,
  muteLocalTrack,
  screenShareOperationIsPendingSelector,
  startScreenSharing,
  stopScreenSharing,
  unmuteLocalTrack,
} from '../../conference-local-tracks';
import {
  roomAudioPolicySelector,
  roomVideoPolicySelector,
  screenShareIsForbiddenByPolicySelector,
  userIsModeratorSelector,
} from '../../room';
import { leaveMeeting } from '../actions';

export function MeetingControls() {
  const { t } = useTranslation();
  const dispatch = useAppDispatch();
  // Microphone and camera can be set before joining, while the screen and hand buttons appear only
  // once the conference is joined.
  const isJoined = useAppSelector(conferenceIsJoinedSelector);
  return (
    <View accessibilityLabel={t('conference_toolbar.accessibility_label')} style={styles.row}>
      <DeviceButton {...microphone} />
      <DeviceButton {...camera} />
      {isJoined && <ScreenShareButton />}
      {isJoined && <HandButton />}
      <MdToolbarButton
        color="destructive"
        iconName="devices/aCall-end"
        accessibilityLabel={t('conference_toolbar.hangup_accessibility_label')}
        onPress={() => dispatch(leaveMeeting())}
      />
    </View>
  );
}

/**
 * What differs between microphone and camera. Both records are made once outside the components,
 * so their selectors stay the same functions from render to render.
 */
interface Device {
  mediaType: 'audio' | 'video';
  icons: Record<'on' | 'off' | 'locked', IconName>;
  label:
    | 'conference_controls.microphone_accessibility_label'
    | 'conference_controls.camera_accessibility_label';
  isMutedSelector(state: RootState): boolean;
  isPendingSelector(state: RootState): boolean;
  /**
   * Only MeldoInputPolicyEnum.Disabled locks the device; undefined leaves it allowed.
   */
  policySelector(state: RootState): string | undefined;
}

const microphone: Device = {
  mediaType: 'audio',
  icons: {
    on: 'mediaStates/aMicro',
    off: 'mediaStates/aMicro_off',
    locked: 'mediaStates/aMicro_lock',
  },
  label: 'conference_controls.microphone_accessibility_label',
  isMutedSelector: audioIsMutedSelector,
  isPendingSelector: audioOperationIsPendingSelector,
  policySelector: roomAudioPolicySelector,
};

const camera: Device = {
  mediaType: 'video',
  icons: {
    on: 'mediaStates/aCamera',
    off: 'mediaStates/aCamera_off',
    locked: 'mediaStates/aCamera_lock',
  },
  label: 'conference_controls.camera_accessibility_label',
  isMutedSelector: cameraIsMutedSelector,
  isPendingSelector: cameraOperationIsPendingSelector,
  policySelector: roomVideoPolicySelector,
};

/**
 * Colour and icon are worked out separately: a forbidden device shows the lock whether muted or
 * not, yet its colour still follows isMuted. A muted, forbidden microphone is thus a disabled
 * button in 'attention' with the aMicro_lock icon.
 */
function DeviceButton({ mediaType, icons, label, ...selectors }: Device) {
  const { t } = useTranslation();
  const dispatch = useAppDispatch();
  const isMuted = useAppSelector(selectors.isMutedSelector);
  const isPending = useAppSelector(selectors.isPendingSelector);
  // The policy spares moderators: under Disabled they still get false here and keep an enabled
  // button.
  const isForbidden = useAppSelector(
    state =>
      selectors.policySelector(state) === MeldoInputPolicyEnum.Disabled &&
      !userIsModeratorSelector(state),
  );
  const toggle = () => {
    // A second press would undo the first one, which isn't to be seen yet.
    if (isPending) return;
    // Without as const the two fields would widen, source to plain string for one.
    const wish = { mediaType, source: 'user' } as const;
    if (isMuted) dispatch(unmuteLocalTrack(wish));
    else dispatch(muteLocalTrack(wish));
  };
  return (
    <MdToolbarButton
      color={isMuted ? 'attention' : 'neutral'}
      iconName={isForbidden ? icons.locked : isMuted ? icons.off : icons.on}
      state={isForbidden ? 'disabled' : 'default'}
      accessibilityLabel={t(label)}
      onPress={toggle}
    />
  );
}

/**
 * Forbidden goes before pending: when both hold, the button is 'disabled' and not 'loading'.
 * Whether a press starts or stops sharing depends on there being a screen share track.
 */
function ScreenShareButton() {
  const { t } = useTranslation();
  const dispatch = useAppDispatch();
  const isSharing = useAppSelector(hasScreenShareTrackSelector);
  const isPending = useAppSelector(screenShareOperationIsPendingSelector);
  const isForbidden = useAppSelector(screenShareIsForbiddenByPolicySelector);
  return (
    <MdToolbarButton
      iconName="devices/aDesktop"
      toggled={isSharing}
      state={isForbidden ? 'disabled' : isPending ? 'loading' : 'default'}
      accessibilityLabel={t('conference_toolbar.screen_sharing_accessibility_label')}
      onPress={() => dispatch(isSharing ? stopScreenSharing() : startScreenSharing())}
    />
  );
}

/**
 * The press sends the wanted state and not a mere flip: with isRaised false it dispatches
 * toggleRaiseHand(true).
 */
function HandButton() {
  const { t } = useTranslation();
  const dispatch = useAppDispatch();
  const isRaised = useAppSelector(localParticipantRaisedHandSelector);
  return (
    <MdToolbarButton
      iconName="people/aHand2"
      toggled={isRaised}
      accessibilityLabel={t('conference_toolbar.raise_hand_accessibility_label')}
      onPress={() => dispatch(toggleRaiseHand(!isRaised))}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 16, padding: 16 },
});
