/*
 * Draws the user's own tile, the remote ones and a shared screen. LocalTile and RemoteTile read
 * the store, choose between video and Face, and hand the outcome to Tile, which adds frame, name,
 * muted mark and raised hand for both. Face stands in when there is no camera picture and also
 * goes to the video views as their placeholder.
 */
import { memo } from 'react';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '../../../localization';
import { Avatar, Icon, factor, useAppTheme } from '../../../shared/meldo-ui-kit';
import { useAppSelector } from '../../../shared/store';
import { localParticipantNameSelector, userAvatarUrlSelector } from '../../app-context';
import {
  dominantSpeakerIdSelector,
  localParticipantIdSelector,
  remoteParticipantByIdSelector,
  remoteParticipantCameraTrackSelector,
  remoteParticipantIsAudioMutedSelector,
  remoteParticipantIsDominantSelector,
  remoteParticipantRaisedHandOrderSelector,
  remoteParticipantScreenShareTrackSelector,
} from '../../conference';
import { RemoteVideoView } from '../../conference/ui';
import { audioIsMutedSelector, cameraIsActiveSelector } from '../../conference-local-tracks';
import { LocalCameraView } from '../../conference-local-tracks/ui';

interface TileSize {
  width: number;
  height: number;
}

/**
 * memo compares width and height as separate numbers, so a new size object with the same values
 * causes no new render. The selector hooks inside the JSX run in the same order on each render;
 * the camera one is a condition and not in a branch, so it is never skipped.
 */
export const LocalTile = memo(function LocalTile(size: TileSize) {
  const name = useAppSelector(localParticipantNameSelector);
  const avatar = useAppSelector(userAvatarUrlSelector);
  // While this is undefined, the check below keeps the tile from being dominant: with no dominant
  // speaker either, undefined would equal undefined.
  const id = useAppSelector(localParticipantIdSelector);
  const face = <Face name={name} avatar={avatar} tileHeight={size.height} />;
  return (
    <Tile
      {...size}
      name={name}
      isMuted={useAppSelector(audioIsMutedSelector)}
      isDominant={useAppSelector(
        state => id !== undefined && dominantSpeakerIdSelector(state) === id,
      )}
      handOrder={useAppSelector(state =>
        id === undefined ? undefined : remoteParticipantRaisedHandOrderSelector(state, id),
      )}
    >
      {useAppSelector(cameraIsActiveSelector) ? <LocalCameraView placeholder={face} /> : face}
    </Tile>
  );
});

interface RemoteTileProps extends TileSize {
  participantId: string;
}

/**
 * The selectors close over participantId, so each tile follows its own participant. A muted camera
 * counts as none, and the face is shown.
 */
export const RemoteTile = memo(function RemoteTile({ participantId, ...size }: RemoteTileProps) {
  const participant = useAppSelector(state => remoteParticipantByIdSelector(state, participantId));
  const camera = useAppSelector(state =>
    remoteParticipantCameraTrackSelector(state, participantId),
  );
  // A participant who isn't found leaves name and avatar undefined, and the tile is still drawn.
  const { displayName, avatarURL } = participant ?? {};
  const face = <Face name={displayName} avatar={avatarURL} tileHeight={size.height} />;
  return (
    <Tile
      {...size}
      name={displayName}
      isMuted={useAppSelector(state => remoteParticipantIsAudioMutedSelector(state, participantId))}
      isDominant={useAppSelector(state =>
        remoteParticipantIsDominantSelector(state, participantId),
      )}
      handOrder={useAppSelector(state =>
        remoteParticipantRaisedHandOrderSelector(state, participantId),
      )}
    >
      {camera && !camera.muted ? (
        <RemoteVideoView streamURL={camera.streamURL} placeholder={face} />
      ) : (
        face
      )}
    </Tile>
  );
});

/**
 * Frame and title stay even without a track. With 'contain' the whole screen is visible, at the
 * price of empty bars where the shapes differ.
 */
export function SharedScreen({ participantId }: { participantId: string }) {
  const { t } = useTranslation();
  const name = useAppSelector(
    state => remoteParticipantByIdSelector(state, participantId)?.displayName,
  );
  const track = useAppSelector(state =>
    remoteParticipantScreenShareTrackSelector(state, participantId),
  );
  const title = t('legacy.screenshareDisplayName', { name });
  return (
    <View accessibilityLabel={title} style={styles.sharedScreen}>
      {track && <RemoteVideoView streamURL={track.streamURL} objectFit="contain" />}
      <Label text={title} />
    </View>
  );
}

interface TileProps extends TileSize {
  name: string | undefined;
  isMuted: boolean;
  isDominant: boolean;
  /** The place among the raised hands. */
  handOrder: number | undefined;
  children: ReactNode;
}

/**
 * The children come first, so that the label and the hand, both placed absolutely, lie on top of
 * the picture. Only an undefined handOrder hides the hand; 0 would be shown.
 */
function Tile({ width, height, name, isMuted, isDominant, handOrder, children }: TileProps) {
  const { t } = useTranslation();
  const { CORE } = useAppTheme();
  // Whoever spoke last stays the dominant one, also in silence.
  const isSpeaking = isDominant && !isMuted;
  // The outer View keeps the exact measures and holds the gap inside them, so the grid still adds
  // up: of 180 by 200, the tile itself gets 172 by 192.
  return (
    <View style={[styles.place, { width, height }]}>
      <View
        testID={isSpeaking ? 'tile.Speaking' : 'tile'}
        accessibilityLabel={name}
        style={[
          styles.tile,
          { backgroundColor: CORE.Z_INDEX.Z1_BG },
          isSpeaking && { borderColor: CORE.THEME.ACCENT },
        ]}
      >
        {children}
        <Label text={name} isMuted={isMuted} />
        {handOrder !== undefined && (
          <View
            accessibilityLabel={t('legacy.notify.handRaised')}
            style={[styles.hand, { backgroundColor: CORE.THEME.ACCENT }]}
          >
            <Icon name="people/aHand2" size={20} color={CORE.CONST.BLACK} />
            <Text style={[factor('bodyMedium14'), { color: CORE.CONST.BLACK }]}>{handOrder}</Text>
          </View>
        )}
      </View>
    </View>
  );
}

interface FaceProps {
  name: string | undefined;
  avatar: string | undefined;
  tileHeight: number;
}

/**
 * The avatar takes two fifths of the tile's height, up to 96: a height of 120 gives 48, 200 gives
 * 80, and from 240 on it stays at 96.
 */
function Face({ name, avatar, tileHeight }: FaceProps) {
  const { CORE } = useAppTheme();
  return (
    <View style={[styles.face, { backgroundColor: CORE.Z_INDEX.Z1_BG }]}>
      <Avatar size={Math.min(tileHeight / 2.5, 96)} name={name} avatar={avatar} />
    </View>
  );
}

/**
 * isMuted may be left out, as SharedScreen does for its title. Long text shrinks to one line
 * beside the icon.
 */
function Label({ text, isMuted = false }: { text: string | undefined; isMuted?: boolean }) {
  const { t } = useTranslation();
  const { CORE } = useAppTheme();
  return (
    <View style={[styles.label, { backgroundColor: CORE.Z_INDEX.Z3_FOG_DENSE }]}>
      {isMuted && (
        <View accessibilityLabel={t('participant_menu.participant_is_muted_button')}>
          <Icon name="mediaStates/aMicro_off_colored" size={16} color={CORE.CONST.WHITE} />
        </View>
      )}
      <Text
        numberOfLines={1}
        style={[factor('bodyRegular14'), styles.name, { color: CORE.CONST.WHITE }]}
      >
        {text}
      </Text>
    </View>
  );
}

/**
 * The tile has its border from the start, only transparent, so that marking a speaker changes the
 * colour and moves nothing. Hidden overflow cuts the video to the rounded corners.
 */
const styles = StyleSheet.create({
  place: { padding: 4 },
  tile: {
    flex: 1,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: 'transparent',
    overflow: 'hidden',
  },
  face: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  sharedScreen: { flex: 1, margin: 4, borderRadius: 12, overflow: 'hidden' },
  label: {
    position: 'absolute',
    left: 6,
    bottom: 6,
    maxWidth: '90%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    borderRadius: 8,
    paddingHorizontal: 8,
    paddingVertical: 4,
  },
  name: { flexShrink: 1 },
  hand: {
    position: 'absolute',
    top: 6,
    right: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    borderRadius: 14,
    paddingHorizontal: 8,
    paddingVertical: 4,
  },
});
