import type { Author, UserInfo } from '../../contract/records';
import type { Person } from '../context';

/** Nothing for somebody without an account. */
export function userRecordOf({ displayName, userInfo }: Person): UserInfo | undefined {
  if (!userInfo.userKey) return undefined;
  const [firstname, ...rest] = displayName.split(' ');
  return { key: userInfo.userKey, firstname, surname: rest.join(' ') };
}

/** Scripted participants are nobody whom the service knows. */
export function authorOf(person: Person | undefined): Author {
  const user = person && userRecordOf(person);
  if (user) return { userInfo: user, isAnonymous: false };
  return {
    isAnonymous: true,
    anonymousId: person?.userInfo.anonymousId,
    anonymousName: person?.displayName,
  };
}
