import { ClientStore } from '../../core/store/index.ts';
import type { UserMenuProps } from '../slot-types.ts';
import { UserContextMenu } from './UserContextMenu.tsx';
import { SelfContextMenu } from './SelfContextMenu.tsx';

/** The menu of a person, wherever they are shown. */
export function UserMenu(props: UserMenuProps) {
  const isMe = ClientStore(({ me }) => me?.id === props.user.id);
  return isMe ? <SelfContextMenu {...props} /> : <UserContextMenu {...props} />;
}
