/*
 * Puts a conversation together: header, call panel, request banner, messages and composer in the
 * main sheet, with search results, members or a profile beside it. The state of the side panels is
 * read here, so the header's buttons and the panels work on the same objects. Adding people to a
 * group hangs on one flag, set from the header or the members panel and cleared when the picker
 * closes.
 */
import { useMemo, useState } from 'react';
import type { DmChannel } from '../../../domain/records.ts';
import { MainSheet } from '../../shell/layout/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { ComposerGate } from '../composer/ComposerGate.tsx';
import { SearchResultsPanel } from '../late.ts';
import { MessageList } from '../list/MessageList.tsx';
import { useOpenSearch } from '../search/requests.ts';
import { besideSearch } from '../search/side-panel.ts';
import type { ConversationChannel } from '../shared/chat-channel.ts';
import { useDmName } from './conversations.ts';
import { DmHeader } from './DmHeader.tsx';
import { GroupMembersPanel } from './GroupMembersPanel.tsx';
import './home.css';
import { MessageRequestBanner } from './MessageRequestBanner.tsx';
import { NewDmPicker } from './NewDmPicker.tsx';
import { useMembersPanel, useProfilePanel } from './side-panels.ts';

/** A conversation, with its call, and who is in it beside it. */
export function DmView({ dm }: { dm: DmChannel }) {
  const name = useDmName(dm);
  // Stays the same object until the conversation or its name changes. Built afresh in each render,
  // it would hand the message list and the composer a new prop every time.
  const channel = useMemo<ConversationChannel>(
    () => ({ id: dm.id, server_id: null, kind: 'dm', name, dm }),
    [dm, name],
  );
  const isGroup = dm.kind === 'group';
  const partner = isGroup ? undefined : dm.recipients[0];
  const search = useOpenSearch({ kind: 'channel', id: dm.id });
  // Asked for in both kinds of conversation, because hooks must keep their order; whether it is a
  // group is applied only further down, where the panel and its button are drawn.
  const members = besideSearch(search, useMembersPanel());
  const profilePanel = useProfilePanel();
  // There may be no profile panel at all. Then neither the header's button nor the profile
  // appears, just as when there is no partner.
  const profile = profilePanel && besideSearch(search, profilePanel);
  const [isAdding, setAdding] = useState(false);
  const add = () => setAdding(true);

  return (
    <>
      <MainSheet>
        <section aria-label={name} className="chat-view">
          <DmHeader
            dm={dm}
            members={isGroup ? members : undefined}
            profile={partner && profile}
            onAdd={add}
          />
          <Slot name="callPanel" dm={dm} />
          <MessageRequestBanner dm={dm} />
          <MessageList channel={channel} />
          <ComposerGate channel={channel} />
        </section>
      </MainSheet>
      {search && <SearchResultsPanel request={search} />}
      {isGroup && members.isOpen && <GroupMembersPanel dm={dm} onAdd={add} onClose={members.toggle} />}
      {partner && profile?.isOpen && <Slot name="dmProfile" user={partner} />}
      {isGroup && <NewDmPicker open={isAdding} group={dm} onClose={() => setAdding(false)} />}
    </>
  );
}
