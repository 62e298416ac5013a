import type { LaunchUserInfo } from '../app-lifecycle';

/** Who takes part from this device, as the host has it. */
export interface LocalParticipantInfo extends LaunchUserInfo {
  avatarURL?: string;
}
