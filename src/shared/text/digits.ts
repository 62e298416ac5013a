const nonDigits = /[^0-9]/g;

/** Groups of three from the right, as phone and conference numbers are read aloud. */
export const formatNumberWithSpaces = (value: number | string) =>
  String(value)
    .replace(nonDigits, '')
    .replace(/(?!^)(?=(?:\d{3})+$)/g, ' ');

export const formatToDigits = (text: string, maxLength = Infinity) =>
  text.replace(nonDigits, '').slice(0, Math.max(0, maxLength));
