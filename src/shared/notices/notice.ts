import type { IconName } from '../meldo-ui-kit/icons';

export type NoticePriority = 'critical' | 'normal' | 'minor';

interface NoticeButton {
  label: string;
  icon?: IconName;
  onPress: () => void;
}

interface CommonNotice {
  /** Showing a key that is queued replaces that notice. */
  key: string;
  priority?: NoticePriority;
  /** Without it a decision stays until it is hidden, and every other notice runs out. */
  lifecycle?: { type: 'persistent' } | { type: 'transient'; ttlMs?: number };
  content?: { title: string; description?: string };
  media?:
    | { kind: 'icon'; icon: IconName; color?: 'error' | 'info' }
    | { kind: 'avatar'; displayName?: string; avatarUrl?: string };
}

export type Notice = CommonNotice &
  (
    | { kind?: undefined }
    | { kind: 'action'; action: NoticeButton }
    | { kind: 'decision'; accept: NoticeButton; decline: NoticeButton }
  );
