import { Alert } from 'react-native';
import type { SystemAlert } from './types';

export const showAlert = ({ title, message, buttons }: SystemAlert) =>
  Alert.alert(title, message, buttons, { cancelable: true });
