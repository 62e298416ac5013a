/** Browsers know the plural rules of every language. */
export function providePluralRules() {}
