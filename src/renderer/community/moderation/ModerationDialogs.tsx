/*
 * Renders the moderation dialog that matches the request's kind. The client store is read on each
 * change, so the dialog notices when its server or member goes away and closes itself through
 * `uiStore`. Closing by hand takes the same path, as `close` is also its `onClose`.
 */
import { useEffect } from 'react';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { BanDialog } from './BanDialog.tsx';
import { KickDialog } from './KickDialog.tsx';
import type { ModerationDialogProps } from './moderation-dialog-props.ts';
import { NicknameDialog } from './NicknameDialog.tsx';
import { TimeoutDialog } from './TimeoutDialog.tsx';

const DIALOGS = { kick: KickDialog, ban: BanDialog, timeout: TimeoutDialog, nick: NicknameDialog };

/** The dialog that the request asks for, as long as there is somebody it's about. */
export function ModerationDialogs({ request, open }: Omit<ModerationDialogProps, 'onClose'>) {
  const { kind, serverId, user } = request;
  const hasServer = ClientStore(({ servers }) => servers.some(({ id }) => id === serverId));
  const isMember = ClientStore(
    ({ details }) => findMember(details[serverId]?.members, user.id) !== undefined,
  );
  // Who has left can still be banned.
  const isMeaningless = !hasServer || (kind !== 'ban' && !isMember);
  const close = uiStore((state) => state.closeModerate);
  // Closing writes to another store, which must not happen while rendering. `open` is checked so
  // that a dialog that is already shut doesn't call `close` again.
  useEffect(() => {
    if (open && isMeaningless) close();
  }, [open, isMeaningless, close]);

  const Dialog = DIALOGS[kind];
  return <Dialog request={request} open={open} onClose={close} />;
}
