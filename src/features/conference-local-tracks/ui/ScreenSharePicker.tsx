import { ScreenCapturePickerView } from '@livekit/react-native-webrtc';
import { StyleSheet, View } from 'react-native';
import { platformIsIOS } from '../../../shared/device';

/** iOS captures the screen only through this control of its own, which somebody else opens. */
export function ScreenSharePicker() {
  if (!platformIsIOS()) return null;
  return (
    <View style={styles.hidden}>
      <ScreenCapturePickerView />
    </View>
  );
}

const styles = StyleSheet.create({ hidden: { position: 'absolute', width: 0, height: 0 } });
