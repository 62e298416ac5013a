import { useEffect, useLayoutEffect, useState, type ComponentType, type RefObject } from 'react';
import { Keyboard, TouchableWithoutFeedback, View, type TextInput } from 'react-native';

export { KeyboardAvoidingView } from 'react-native';

/** 0 while the keyboard is hidden. */
export function useKeyboardHeight() {
  // In a browser the keyboard has no size.
  const [height, setHeight] = useState(() => Keyboard.metrics?.()?.height ?? 0);
  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) =>
      setHeight(endCoordinates.height),
    );
    const hidden = Keyboard.addListener('keyboardDidHide', () => setHeight(0));
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, []);
  return height;
}

/** The same component, but a tap outside its inputs hides the keyboard. */
export function DismissKeyboardHOC<Props extends object>(Component: ComponentType<Props>) {
  return function DismissKeyboard(props: Props) {
    return (
      <TouchableWithoutFeedback accessible={false} focusable={false} onPress={Keyboard.dismiss}>
        <View style={{ flex: 1 }}>
          <Component {...props} />
        </View>
      </TouchableWithoutFeedback>
    );
  };
}

export function useHideAndroidInputUnderline(input: RefObject<TextInput | null>) {
  useLayoutEffect(() => {
    // A browser's field has neither the line nor the function.
    input.current?.setNativeProps?.({ underlineColorAndroid: 'transparent' });
  }, [input]);
}
