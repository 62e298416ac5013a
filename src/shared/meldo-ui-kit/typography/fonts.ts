import { loadAsync } from 'expo-font';

/** Registers the interface's typeface; texts drawn before it is there use the system's. */
export const loadFonts = () =>
  loadAsync({
    'Inter-Regular': require('@expo-google-fonts/inter/400Regular/Inter_400Regular.ttf'),
    'Inter-Medium': require('@expo-google-fonts/inter/500Medium/Inter_500Medium.ttf'),
    'Inter-Bold': require('@expo-google-fonts/inter/700Bold/Inter_700Bold.ttf'),
  });
