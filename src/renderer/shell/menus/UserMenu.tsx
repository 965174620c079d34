import { ClientStore } from '../../core/store/index.ts';
import type { UserMenuProps } from '../slot-types.ts';
import { OtherMenu } from './OtherMenu.tsx';
import { SelfMenu } from './SelfMenu.tsx';

/** The menu of a person, wherever they are shown. */
export function UserMenu(props: UserMenuProps) {
  const isMe = ClientStore(({ me }) => me?.id === props.user.id);
  return isMe ? <SelfMenu {...props} /> : <OtherMenu {...props} />;
}
