import { type ComponentType, createContext, useContext } from 'react';
import { type AppTheme, DarkTheme } from './DarkTheme';

const ThemeContext = createContext<AppTheme>(DarkTheme);

/** The module is dark; a screen with a look of its own wraps its content in the other theme. */
export const ThemeProvider = ThemeContext.Provider;

export const useAppTheme = () => useContext(ThemeContext);

export function WithAppThemeHOC<Props extends object>(
  Component: ComponentType<Props & { theme: AppTheme }>,
) {
  return function WithAppTheme(props: Props) {
    return <Component {...props} theme={useAppTheme()} />;
  };
}
