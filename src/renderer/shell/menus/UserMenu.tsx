import type { User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import type { MenuProps } from '../kit/index.ts';
import { UserContextMenu } from './UserContextMenu.tsx';
import { SelfContextMenu } from './SelfContextMenu.tsx';

export interface UserMenuProps extends Pick<MenuProps, 'anchor' | 'trigger' | 'side' | 'align' | 'onClose'> {
  user: User;
  /** It was opened from their profile. */
  hideProfile?: boolean;
}

/** The menu of a person, wherever they are shown. */
export function UserMenu(props: UserMenuProps) {
  const isMe = ClientStore(({ me }) => me?.id === props.user.id);
  return isMe ? <SelfContextMenu {...props} /> : <UserContextMenu {...props} />;
}
