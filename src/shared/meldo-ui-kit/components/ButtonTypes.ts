export enum ButtonTypes {
  Default = 'default',
  Main = 'main',
  /** A destructive action; a button that can't be pressed is `disabled`. */
  Disable = 'disable',
  Loading = 'loading',
}
