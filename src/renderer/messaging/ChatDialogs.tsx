/*
 * Draws whichever dialog the chat dialog store currently asks for. Requested gets the request from
 * the store and calls drawDialog with it and the open flag; the request's kind then picks the
 * component.
 */
import type { ReactNode } from 'react';
import { Requested } from '../shell/kit/index.ts';
import { ForwardDialog, PollDialog, RemindDialog } from './late.ts';
import { type ChatDialogRequest, chatDialogStore, closeChatDialog } from './shared/chat-dialog-store.ts';

/** The dialogs about a message or a channel. The app root mounts them once. */
export const ChatDialogs = () => (
  <Requested request={chatDialogStore(({ dialog }) => dialog)}>{drawDialog}</Requested>
);

function drawDialog(dialog: ChatDialogRequest, open: boolean): ReactNode {
  // Closing names the request that this dialog was drawn for.
  const props = { open, onClose: () => closeChatDialog(dialog) };
  switch (dialog.kind) {
    case 'remind':
      return <RemindDialog {...props} message={dialog.message} />;
    case 'forward':
      return <ForwardDialog {...props} message={dialog.message} />;
    case 'poll':
      return <PollDialog {...props} channel={dialog.channel} slowmode={dialog.slowmode} />;
  }
}
