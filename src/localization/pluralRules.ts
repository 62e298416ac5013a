import PluralRules from 'intl-pluralrules/plural-rules';

/** The phone's script engine has no plural rules of its own. */
export function providePluralRules() {
  if (!Intl.PluralRules) Object.assign(Intl, { PluralRules });
}
