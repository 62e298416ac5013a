import { StyleSheet, View } from 'react-native';

/** Shows nothing; lets an automated run see a state that has no text of its own. */
export function E2EMarker({ testID }: { testID: string }) {
  return <View testID={testID} style={styles.marker} collapsable={false} aria-hidden />;
}

const styles = StyleSheet.create({ marker: { position: 'absolute', pointerEvents: 'none' } });
