/*
 * Keeps a flag that follows the stack navigator's transition events for the calling screen.
 */
import { type ParamListBase, useNavigation } from '@react-navigation/native';
import type { StackNavigationProp } from '@react-navigation/stack';
import { useLayoutEffect, useState } from 'react';

/** True while the calling screen moves in or out. */
export function useIsInTransition(): boolean {
  const navigation = useNavigation<StackNavigationProp<ParamListBase>>();
  // Stays false until a transitionStart arrives after the listeners are added.
  const [isInTransition, setIsInTransition] = useState(false);
  // Layout effects run before passive ones, so the listeners are in place early in the first
  // commit.
  useLayoutEffect(() => {
    const stopListening = [
      navigation.addListener('transitionStart', () => setIsInTransition(true)),
      navigation.addListener('transitionEnd', () => setIsInTransition(false)),
    ];
    return () => stopListening.forEach(stop => stop());
  }, [navigation]);
  return isInTransition;
}
