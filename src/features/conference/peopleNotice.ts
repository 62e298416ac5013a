/*
 * Builds the notice shown when people join or leave, folding those who follow one another into a
 * single counted one. The returned function keeps its count in a closure and trusts it only while
 * the channel still holds a notice under the key.
 */
import { t } from '../../localization';
import { NotificationChannel } from '../../shared/notices';
import type { MeldoRtkRemoteParticipant } from '../../shared/rtk';
import type { ListenerApi } from '../../shared/store';
import { participantsCountSelector } from './selectors';

/** In a crowd somebody always comes or goes. */
const MAX_PARTICIPANTS = 30;

/** Tells who came, or who went. People who follow one another share a notice while it lasts. */
export function createPeopleNotice(
  key: string,
  titleKey:
    | 'conference_notifications.participant_joined_title'
    | 'conference_notifications.participant_left_title',
) {
  // Belongs to one created notice, so call the factory once per key and keep the result.
  let count = 0;

  return (
    { displayName, avatarURL: avatarUrl }: MeldoRtkRemoteParticipant,
    { getState, getDependency }: Pick<ListenerApi, 'getState' | 'getDependency'>,
  ) => {
    // We are counted too: with 29 others the notice still shows, with 30 it does not.
    if (participantsCountSelector(getState()) > MAX_PARTICIPANTS) return;
    const channel = getDependency(NotificationChannel);
    // The first person gives 1, with name and avatar; a second while that notice is up gives 2,
    // with the group icon and a number. Once it has gone, counting restarts at 1.
    count = channel.has(key) ? count + 1 : 1;
    const isAlone = count === 1;
    channel.show({
      key,
      priority: 'minor',
      content: {
        title: t(titleKey, { count }),
        description: isAlone ? displayName || undefined : t('shared.participants', { count }),
      },
      media: isAlone
        ? { kind: 'avatar', displayName, avatarUrl }
        : { kind: 'icon', icon: 'people/aPeople' },
    });
  };
}
