/*
 * Puts the meeting together from top to bottom: title, tiles, the join panel until the conference
 * is joined, and the controls. While mounted it also turns the host's HANG_UP into leaveMeeting,
 * the same action as the red button's, so both ways out end in closeMeetingListener. The effect
 * returns what addListener gives back, and React calls that on unmount to stop listening.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useTranslation } from '../../../localization';
import { factor, MdButton, useAppTheme } from '../../../shared/meldo-ui-kit';
import { hostModules } from '../../../shared/platform';
import { useAppDispatch, useAppSelector } from '../../../shared/store';
import { conferenceIsJoinedSelector, conferenceStatusSelector } from '../../conference';
import { roomTitleSelector } from '../../room';
import { leaveMeeting } from '../actions';
import { joinMeeting } from '../asyncActions';
import { MeetingControls } from './MeetingControls';
import { MeetingTiles } from './MeetingTiles';

/** The whole meeting on one plain screen, from the look into the mirror until somebody leaves. */
export function PlainMeetingScreen() {
  const { CORE } = useAppTheme();
  const title = useAppSelector(roomTitleSelector);
  const isJoined = useAppSelector(conferenceIsJoinedSelector);
  const dispatch = useAppDispatch();
  // The host has a button of its own, as in the phone's notice of a running call.
  useEffect(
    () => hostModules.ExternalApiModule.addListener('HANG_UP', () => dispatch(leaveMeeting())),
    [dispatch],
  );
  return (
    <SafeAreaView style={styles.screen}>
      <Text
        numberOfLines={1}
        style={[factor('bodyMedium16'), styles.title, { color: CORE.GRAYSCALE.G80 }]}
      >
        {title}
      </Text>
      <MeetingTiles />
      {!isJoined && <JoinPanel />}
      <MeetingControls />
    </SafeAreaView>
  );
}

/**
 * Serves the first join and another try after a failure alike, as the button dispatches
 * joinMeeting in both cases. The panel goes away when PlainMeetingScreen sees the conference as
 * joined.
 */
function JoinPanel() {
  const { t } = useTranslation();
  const { CORE } = useAppTheme();
  const dispatch = useAppDispatch();
  const status = useAppSelector(conferenceStatusSelector);
  const isConnecting = status === 'connecting';
  // Connecting and failed have their own texts; any other status falls through to the default
  // title.
  const text = isConnecting
    ? t('connection_screen.joining_room')
    : status === 'failed'
      ? t('legacy.dialog.conferenceReloadTitle')
      : t('prejoin_screen.room_name_default_title');
  return (
    <View style={styles.joinPanel}>
      <Text style={[factor('headerMedium20'), styles.text, { color: CORE.GRAYSCALE.G100 }]}>
        {text}
      </Text>
      <MdButton
        wide
        color="accent"
        text={t('prejoin_screen.join_button_text')}
        state={isConnecting ? 'loading' : 'default'}
        onPress={() => dispatch(joinMeeting())}
      />
    </View>
  );
}

/**
 * The join panel fills a narrow screen and stops growing at 480: a width of 400 is used in full,
 * while on 800 it is 480 wide and centred.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  title: { textAlign: 'center', paddingHorizontal: 16, paddingVertical: 12 },
  joinPanel: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingTop: 12,
    gap: 16,
  },
  text: { textAlign: 'center' },
});
