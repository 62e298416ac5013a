import { DEEP_CYAN, DEEP_GREEN, DEEP_PURPLE, DEEP_RED, DEEP_YELLOW } from '../themes';

/** The order is part of the rule: the same initials always have the same colour. */
export const AVATAR_COLORS = [DEEP_RED, DEEP_YELLOW, DEEP_GREEN, DEEP_PURPLE, DEEP_CYAN] as const;

/** The initials; nothing when one of them is no letter, as in a phone number. */
export function getAvatarLabel(name?: string, surname?: string): string | undefined {
  const label = [name, surname].map(part => part?.charAt(0) ?? '').join('');
  return /^\p{L}+$/u.test(label) ? label : undefined;
}

export function getAvatarColor(label = ''): string {
  const sum = Array.from(label).reduce((total, char) => total + char.codePointAt(0)!, 0);
  return AVATAR_COLORS[sum % AVATAR_COLORS.length]!;
}

/** The translucent ring around a large avatar of that colour. */
export const getAvatarBorderColor = (color: string) => `${color}52`;
