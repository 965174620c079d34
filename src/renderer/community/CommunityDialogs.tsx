/*
 * Draws the dialogs about servers, channels and members and closes those whose server is gone.
 * Callers elsewhere put a request into a store; CommunityDialogs reads the requests and hands each
 * to a Requested, whose child function turns the value and an open flag into a dialog. Requests in
 * dialogStore share one slot and are told apart by kind in drawDialog, while invitations, rules,
 * events and moderation have fields of their own. Closing goes back through the stores, so a
 * dialog holds no open state here.
 */
import { type ReactNode, useEffect } from 'react';
import type { Id, Server } from '../../domain/records.ts';
import { ClientStore } from '../core/store/index.ts';
import {
  closeDialog,
  type CommunityDialog,
  dialogStore,
  eventDialogStore,
  openEntrySound,
  openRules,
  profileDialogStore,
  serverExtrasStore,
  uiStore,
} from '../core/stores/index.ts';
import { latePopup, Requested } from '../shell/kit/index.ts';

// Together they are small, and a server that is away for a moment keeps nobody from opening one.
const soon = { soon: true };

/**
 * The import sits inside a function, so the module isn't fetched until latePopup calls it. The
 * same holds for the dialogs below.
 */
const AddServerDialog = latePopup(
  async () => (await import('./servers/AddServerDialog.tsx')).AddServerDialog,
  soon,
);
const CreateChannelDialog = latePopup(
  async () => (await import('./rooms/CreateChannelDialog.tsx')).CreateChannelDialog,
  soon,
);
const CreateCategoryDialog = latePopup(
  async () => (await import('./rooms/CreateCategoryDialog.tsx')).CreateCategoryDialog,
  soon,
);
const InviteDialog = latePopup(async () => (await import('./invites/InviteDialog.tsx')).InviteDialog, soon);
const FollowAnnouncementsDialog = latePopup(
  async () => (await import('./announcements/FollowAnnouncementsDialog.tsx')).FollowAnnouncementsDialog,
  soon,
);
const RulesDialog = latePopup(async () => (await import('./rules/RulesDialog.tsx')).RulesDialog, soon);
const EventListDialog = latePopup(
  async () => (await import('./events/EventListDialog.tsx')).EventListDialog,
  soon,
);
const EventEditorDialog = latePopup(
  async () => (await import('./events/EventEditorDialog.tsx')).EventEditorDialog,
  soon,
);
const ModerationDialogs = latePopup(
  async () => (await import('./moderation/ModerationDialogs.tsx')).ModerationDialogs,
  soon,
);

/** Every dialog about servers, channels and members. The app root mounts it once. */
export function CommunityDialogs() {
  const isSignedIn = ClientStore(({ me }) => me !== null);
  const dialog = dialogStore((state) => state.dialog);
  // The link's text is the request itself, and null means that none is waiting. AddServerDialog
  // therefore has two ways in: this one with an invitation, and the 'server' kind in drawDialog
  // without one.
  const invitation = uiStore((state) => state.joinCode);
  const moderation = uiStore((state) => state.moderate);
  const rulesOf = serverExtrasStore((state) => state.rulesOpen);
  const eventsOf = eventDialogStore(({ list }) => list);
  const eventEdit = eventDialogStore(({ editor }) => editor);
  const { close: closeEvents, closeEditor } = eventDialogStore.getState();
  // subscribe returns its own unsubscribe function, which the effect passes on as its cleanup. The
  // hook has to stay above the early return, because React needs the same hooks in each render,
  // signed in or not.
  useEffect(() => ClientStore.subscribe(closeOfGoneServers), []);
  // An invite link can be opened before its reader has an account.
  if (!isSignedIn) return null;
  return (
    <>
      <Requested request={dialog}>{drawDialog}</Requested>
      <Requested request={invitation}>
        {(text, open) => (
          <AddServerDialog open={open} invitation={text} onClose={() => closeInvitation(text)} />
        )}
      </Requested>
      <Requested request={rulesOf}>
        {(serverId, open) => <RulesDialog serverId={serverId} open={open} />}
      </Requested>
      <Requested request={eventsOf}>
        {(serverId, open) => <EventListDialog serverId={serverId} open={open} onClose={closeEvents} />}
      </Requested>
      <Requested request={eventEdit}>
        {(edit, open) => <EventEditorDialog {...edit} open={open} onClose={() => closeEditor(edit)} />}
      </Requested>
      <Requested request={moderation}>
        {(request, open) => <ModerationDialogs request={request} open={open} />}
      </Requested>
    </>
  );
}

function drawDialog(dialog: CommunityDialog, open: boolean): ReactNode {
  // onClose names the dialog that was drawn instead of closing whatever the store holds at that
  // moment.
  const props = { open, onClose: () => closeDialog(dialog) };
  switch (dialog.kind) {
    case 'server':
      return <AddServerDialog {...props} />;
    case 'channel':
      return <CreateChannelDialog {...props} serverId={dialog.serverId} categoryId={dialog.categoryId} />;
    case 'category':
      return <CreateCategoryDialog {...props} serverId={dialog.serverId} />;
    case 'follow':
      // The dialog needs just the channel, but the request carries a serverId as well:
      // closeOfGoneServers finds it there when the announcing server is lost.
      return <FollowAnnouncementsDialog {...props} channel={dialog.channel} />;
    case 'invite':
      return <InviteDialog {...props} serverId={dialog.serverId} />;
  }
}

/**
 * Whoever is thrown out of a server, or loses it, has nothing left to do in its dialogs. Those that other subjects draw
 * close here too, or they would open by themselves when somebody joins again.
 */
function closeOfGoneServers({ servers }: HasServers, before: HasServers): void {
  // The listener runs for changes of other state too. Comparing the arrays by identity skips
  // those, which works as long as a changed server list arrives as a new array.
  if (servers === before.servers) return;
  const isGone = (serverId: Id) => !servers.some(({ id }) => id === serverId);
  const { dialog } = dialogStore.getState();
  const { list, editor, close: closeEvents, closeEditor } = eventDialogStore.getState();
  const { rulesOpen, entrySoundOpen } = serverExtrasStore.getState();
  const { notifyServer, openNotify } = uiStore.getState();
  const { serverProfile } = profileDialogStore.getState();
  // Kinds without a serverId, such as adding a server, belong to no server and stay open. For the
  // others, losing server A closes a dialog of A and leaves one of B alone.
  if (dialog && 'serverId' in dialog && isGone(dialog.serverId)) closeDialog(dialog);
  if (rulesOpen && isGone(rulesOpen)) openRules(null);
  if (list && isGone(list)) closeEvents();
  if (editor && isGone(editor.serverId)) closeEditor(editor);
  if (entrySoundOpen && isGone(entrySoundOpen)) openEntrySound(null);
  if (notifyServer && isGone(notifyServer)) openNotify(null);
  if (serverProfile && isGone(serverProfile)) profileDialogStore.setState({ serverProfile: null });
}

type HasServers = { servers: readonly Server[] };

/**
 * Clears the invitation if it is still the one whose dialog is closing. If link B has replaced
 * link A in the meantime, a late close of A finds B in joinCode and leaves it there.
 */
function closeInvitation(text: string): void {
  const { joinCode, openJoin } = uiStore.getState();
  if (joinCode === text) openJoin(null);
}
