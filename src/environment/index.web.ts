// A browser has all that the module expects, and other libraries rely on its own forms.
import 'expo';
import 'react-native-gesture-handler';
