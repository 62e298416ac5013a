/**
 * Tests the whole text against one pattern, lower-cased first because the domain's letter ranges
 * hold only small letters.
 */
const run = '[^<>()[\\]\\\\.,;:@"\\s]+';
const local = `(?:${run}(?:\\.${run})*|".+")`;
const address = '\\[\\d{1,3}(?:\\.\\d{1,3}){3}\\]';
// Organisations have addresses in Cyrillic domains too.
const domain = '(?:[a-zа-я0-9-]+\\.)+[a-zа-я]{2,}';
const email = new RegExp(`^${local}@(?:${address}|${domain})$`);

export const isValidEmail = (text: string) => email.test(text.toLowerCase());
