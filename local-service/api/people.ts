import type { UserInfo } from '../../contract/records';
import type { Person } from '../context';

/** Nothing for somebody without an account. */
export function userRecordOf({ displayName, userInfo }: Person): UserInfo | undefined {
  if (!userInfo.userKey) return undefined;
  const [firstname, ...rest] = displayName.split(' ');
  return { key: userInfo.userKey, firstname, surname: rest.join(' ') };
}
