/*
 * Lays out the meeting's pictures: the latest entry among the shared screens on top, if there is
 * one, and below it a scrolling grid of people. The grid measures itself first, fitTiles turns
 * that area into one size for all tiles, and only then are the tiles drawn, the user's own last.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { LayoutRectangle } from 'react-native';
import { useAppSelector } from '../../../shared/store';
import {
  remoteParticipantIdsSelector,
  remoteScreenShareParticipantIdsSelector,
} from '../../conference';
import { fitTiles } from './fitTiles';
import { LocalTile, RemoteTile, SharedScreen } from './tiles';

/** A shared screen gets the upper half, the people share the rest. */
export function MeetingTiles() {
  const remoteIds = useAppSelector(remoteParticipantIdsSelector);
  const sharedBy = useAppSelector(remoteScreenShareParticipantIdsSelector).at(-1);
  const [area, setArea] = useState<LayoutRectangle>();
  // The extra one is the user's own tile. Three remote people in an area of 360 by 400 make four
  // tiles of 180 by 200.
  const size = area && fitTiles(remoteIds.length + 1, area);
  return (
    <View style={styles.tiles}>
      {sharedBy !== undefined && <SharedScreen participantId={sharedBy} />}
      <ScrollView
        style={styles.people}
        contentContainerStyle={styles.grid}
        onLayout={({ nativeEvent }) => setArea(nativeEvent.layout)}
      >
        {size && (
          <>
            {remoteIds.map(id => (
              <RemoteTile key={id} participantId={id} {...size} />
            ))}
            <LocalTile {...size} />
          </>
        )}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flex: 1, paddingHorizontal: 8 },
  people: { flex: 1 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
});
