// What the module is measured against: the least that React Native puts on a page.
import 'expo';
import { createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { Text } from 'react-native';

window.host.start({
  render: () =>
    createRoot(document.getElementById('root')!).render(createElement(Text, null, 'Empty')),
  unmount: () => undefined,
});
