import { Text } from 'react-native';
import { type FontStyleName, factor, useAppTheme } from '../../src/shared/meldo-ui-kit';
import { type Section, Specimen } from './section';

const names: FontStyleName[] = [
  'headerMedium26',
  'headerMedium22',
  'headerMedium20',
  'bodyLMedium',
  'buttonMedium18',
  'bodyRegular18',
  'bodySMedium',
  'bodyBold16',
  'bodyRegular16',
  'controlRegular15',
  'bodyMedium14',
  'bodyRegular14',
  'bodyRegular12',
  'captionSCounter12Bold',
];

function Texts() {
  const { CORE } = useAppTheme();
  return names.map(name => (
    <Specimen key={name} name={name}>
      <Text style={[factor(name), { color: CORE.GRAYSCALE.G80 }]}>
        The meeting has started. Встреча началась. 会议已开始。Die Besprechung läuft.
      </Text>
    </Specimen>
  ));
}

export const textSection: Section = { title: 'Texts', Content: Texts };
