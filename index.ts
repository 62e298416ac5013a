// First, since the modules of the app expect it to be there.
import './src/environment';
import { AppRegistry } from 'react-native';
import { Root } from './src/main';

AppRegistry.registerComponent('App', () => Root);
