// Sets up `import()`, among other things.
import 'expo';
import { createElement } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { App } from './src/App';

let root: Root | undefined;

window.host.start({
  render(props) {
    root ??= createRoot(document.getElementById('root')!);
    root.render(createElement(App, props));
  },
  unmount() {
    root?.unmount();
  },
});
