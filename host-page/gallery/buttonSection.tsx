/*
 * Lays out the kit's buttons by colour, state and size, with a few special cases written by hand:
 * long labels, counters, a toggled button. The lists below drive the specimens, so a value added
 * to one of them appears wherever that list is used. The buttons have no handlers, as they are
 * here to be looked at.
 */
import { ImageBackground, View } from 'react-native';
import {
  BubbleElement,
  MdActionButton,
  MdButton,
  MdOverlayButton,
  MdToolbarButton,
} from '../../src/shared/meldo-ui-kit';
import { type Section, Specimen } from './section';

/**
 * `as const` keeps the exact words as types, so the compiler checks them against the buttons'
 * props; otherwise each would be just a string.
 */
const sizes = ['large', 'regular', 'small'] as const;
/**
 * Goes to four kinds of button, so a state added here has to be known to all of them.
 */
const states = ['default', 'active', 'disabled', 'loading'] as const;
/**
 * Each colour gets one specimen of `MdButton` and one of `MdActionButton`. The first holds 10
 * buttons: 4 states, 3 sizes with text and 3 with an icon alone. 'attention' isn't listed, as it
 * is shown only on the toolbar button.
 */
const colors = ['neutral', 'accent', 'destructive'] as const;
/**
 * Shows what a wide button does with a long label when it has a width of 340.
 */
const longText = 'Присоединиться к конференции без микрофона и камеры';

/**
 * The same sizes serve as keys in two lists of one specimen without a clash, because React
 * compares keys only within one list. The overlay buttons lie on a picture, to be judged against
 * an uneven background.
 */
function Buttons() {
  return (
    <>
      {colors.map(color => (
        <Specimen key={color} name={`MdButton, ${color}`}>
          {states.map(state => (
            <MdButton key={state} color={color} state={state} text={`Join ${state}`} />
          ))}
          {sizes.map(size => (
            <MdButton key={size} color={color} size={size} iconName="devices/aCall" text="Call" />
          ))}
          {sizes.map(size => (
            <MdButton key={size} color={color} size={size} iconName="signs/aClose" />
          ))}
        </Specimen>
      ))}
      <Specimen name="MdButton, wide, with a long text">
        <View style={{ width: 340 }}>
          <MdButton color="accent" wide text={longText} />
        </View>
        <View style={{ width: 340 }}>
          <MdButton color="neutral" wide iconName="people/aPeople" text="加入会议" />
        </View>
      </Specimen>
      {colors.map(color => (
        <Specimen key={color} name={`MdActionButton, ${color}`}>
          {states.map(state => (
            <MdActionButton
              key={state}
              color={color}
              state={state}
              iconName="drawing/aPencil"
              text="Draw"
            />
          ))}
          <MdActionButton color={color} iconName="drawing/aLaser" />
        </Specimen>
      ))}
      <Specimen name="MdToolbarButton">
        {states.map(state => (
          <MdToolbarButton key={state} state={state} iconName="mediaStates/aCamera" counter={3} />
        ))}
        <MdToolbarButton toggled iconName="mediaStates/aMicro" />
        <MdToolbarButton iconName="mediaStates/aMicro_off" />
        <MdToolbarButton iconName="communication/aMessage" counter={100} />
        <MdToolbarButton color="attention" iconName="media/aRecording" />
        <MdToolbarButton color="destructive" iconName="devices/aCall-end" />
      </Specimen>
      <Specimen name="MdOverlayButton">
        <ImageBackground
          source={require('./portrait.png')}
          style={{ width: 320, padding: 24, flexDirection: 'row', gap: 16 }}
        >
          {states.map(state => (
            <MdOverlayButton key={state} state={state} iconName="arrows/aUndo" />
          ))}
        </ImageBackground>
      </Specimen>
      <Specimen name="BubbleElement">
        <BubbleElement textString="1" />
        <BubbleElement textString="12" />
        <BubbleElement textString="1" bubbleHeight={24} fontStyle="captionLCounter16Bold" />
        <BubbleElement textString="99+" bubbleBackgroundColor="#1481DD" />
      </Specimen>
    </>
  );
}

/**
 * `Content` is the component itself and not a drawn element, so nothing is mounted while the
 * section is filtered out.
 */
export const buttonSection: Section = { title: 'Buttons', Content: Buttons };
