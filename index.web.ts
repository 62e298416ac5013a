// First, since the modules of the app expect it to be there.
import './src/environment';
import { createElement } from 'react';
import { createRoot, type Root as MountedRoot } from 'react-dom/client';
import type { LaunchParams } from './src/features/app-lifecycle';
import { Root } from './src/main';

let mounted: MountedRoot | undefined;

window.host.start({
  render(props: LaunchParams) {
    mounted ??= createRoot(document.getElementById('root')!);
    mounted.render(createElement(Root, props));
  },
  unmount() {
    mounted?.unmount();
  },
});
