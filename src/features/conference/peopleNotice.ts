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
  let people: MeldoRtkRemoteParticipant[] = [];

  return (
    participant: MeldoRtkRemoteParticipant,
    { getState, getDependency }: Pick<ListenerApi, 'getState' | 'getDependency'>,
  ) => {
    if (participantsCountSelector(getState()) > MAX_PARTICIPANTS) return;
    const channel = getDependency(NotificationChannel);
    people = channel.has(key) ? [...people, participant] : [participant];
    const count = people.length;
    const { displayName, avatarURL: avatarUrl } = participant;
    channel.show({
      key,
      priority: 'minor',
      ...(count === 1
        ? {
            content: { title: t(titleKey, { count }), description: displayName || undefined },
            media: { kind: 'avatar', displayName, avatarUrl },
          }
        : {
            content: {
              title: t(titleKey, { count }),
              description: t('shared.participants', { count }),
            },
            media: { kind: 'icon', icon: 'people/aPeople' },
          }),
    });
  };
}
