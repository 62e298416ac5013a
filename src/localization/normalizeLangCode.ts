/** "EN-us", "pt_BR" and "zh-Hans-CN" give "en", "pt" and "zh"; "english" gives nothing. */
export function normalizeLangCode(text: string): string | undefined {
  const tag = text.trim();
  const code = /^([a-z]{2})(?=[-_]|$)/i;
  return (code.exec(canonicalTag(tag)) ?? code.exec(tag))?.[1]?.toLowerCase();
}

/** Knows that "eng" is "en"; an empty text for what is no language tag, like "pt_BR". */
function canonicalTag(tag: string): string {
  try {
    return Intl.getCanonicalLocales(tag)[0] ?? '';
  } catch {
    return '';
  }
}
