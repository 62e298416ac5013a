export { type AppTheme, DarkTheme } from './DarkTheme';
export { LightTheme } from './LightTheme';
export * from './palette';
export { ThemeProvider, useAppTheme, WithAppThemeHOC } from './themeContext';
