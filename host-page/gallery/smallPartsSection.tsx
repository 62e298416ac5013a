import { View } from 'react-native';
import {
  ActionButton,
  Badge,
  Button,
  ButtonTypes,
  Icon,
  Island,
  Loader,
  PulseAnimation,
} from '../../src/shared/meldo-ui-kit';
import { type Section, Specimen } from './section';

function SmallParts() {
  return (
    <>
      <Specimen name="Button">
        {Object.values(ButtonTypes).map(type => (
          <Button key={type} type={type} text={`Stop (${type})`} />
        ))}
        <Button type={ButtonTypes.Main} text="Join" disabled />
        <Button type={ButtonTypes.Default} text="Call" iconName="devices/aCall" />
        <Button text="No type" />
        <Button
          type={ButtonTypes.Main}
          width={220}
          text="Besprechung für alle Teilnehmenden beenden"
        />
        <Button
          type={ButtonTypes.Disable}
          width={220}
          multiline
          text="Besprechung für alle Teilnehmenden beenden"
        />
      </Specimen>
      {(['neutral', 'accent', 'destructive'] as const).map(mode => (
        <Specimen key={mode} name={`ActionButton, ${mode}`}>
          <ActionButton mode={mode} text="Cancel" />
          <ActionButton mode={mode} icon="actions/aCopy" text="Copy" />
          <ActionButton mode={mode} icon="actions/aTrash" />
          <ActionButton mode={mode} state="disabled" icon="actions/aCopy" text="Copy" />
        </Specimen>
      ))}
      <Specimen name="Loader, Badge, Island, PulseAnimation">
        <Loader size={24} />
        <Loader size={72} />
        <Loader size={48} width={2} />
        <Badge icon="mediaStates/aMicro_off" />
        <Badge
          icon="communication/aMail"
          style={{ backgroundColor: '#DB5D5D', borderColor: '#161616' }}
        />
        <Island>
          <View style={{ padding: 8, flexDirection: 'row', gap: 8 }}>
            <PulseAnimation>
              <Icon name="media/aRecord" color="#F45651" size={16} />
            </PulseAnimation>
            <Icon name="time/aClock2" size={16} />
          </View>
        </Island>
      </Specimen>
    </>
  );
}

export const smallPartsSection: Section = { title: 'Small parts', Content: SmallParts };
