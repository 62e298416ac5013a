/** A person whose connection is measured every second. */
import { initLib } from '../../vantro-client';

// Only the first settings count, so these have to be there before the participant's own.
initLib({ disableAudioLevels: true, pcStatsInterval: 1_000 });
void import('./participant');
