/** Opens the full profile of a person. The views that show it register themselves. */
import type { Id, User } from '../../../domain/records.ts';

export interface ProfileOptions {
  /** "achievements", for example. */
  tab?: string;
  serverId?: Id;
}

type ProfileOpener = (request: ProfileOptions & { user: User }) => void;

let opener: ProfileOpener | undefined;

export const openProfile = (user: User, options: ProfileOptions = {}): void => opener?.({ ...options, user });

export function setProfileOpener(next: ProfileOpener): () => void {
  opener = next;
  return () => {
    if (opener === next) opener = undefined;
  };
}
