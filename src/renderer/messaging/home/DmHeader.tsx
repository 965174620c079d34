/*
 * Draws the bar above a conversation: picture, name, and the tools for pins, search, calls,
 * blocking and the side panels. The kind of conversation decides what appears: the handle and the
 * block button need a partner, while members and profile show up when the caller passes them. The
 * block state is read once at the top and shared by the tag, the call button and the block button,
 * so they change together.
 */
import { Ban, IdCard, Phone, UserPlus } from 'lucide-react';
import { useState } from 'react';
import { MAX_GROUP_DM } from '../../../domain/limits.ts';
import type { DmChannel, User } from '../../../domain/records.ts';
import { startCall } from '../../core/calls/index.ts';
import { confirmBlockUser, unblockUser, useIsBlocked } from '../../core/people/index.ts';
import { translate } from '../../core/translate.ts';
import { useIsInVoice, voiceFacade } from '../../core/voice/index.ts';
import { IconButton, Tooltip, UserTag } from '../../shell/kit/index.ts';
import { NavButton } from '../../shell/layout/index.ts';
import { DmAvatar } from '../../shell/rail/index.ts';
import { PinsButton } from '../actions/PinsButton.tsx';
import { MembersButton } from '../list/MembersToggle.tsx';
import { SearchBox } from '../search/SearchBox.tsx';
import type { SidePanel } from '../search/side-panel.ts';
import { useDmName, useHasCall } from './conversations.ts';
import { GroupRenameInput } from './GroupRenameInput.tsx';

interface Props {
  dm: DmChannel;
  /** Of a group. */
  members?: SidePanel;
  /** The other person's, where there is room for it. */
  profile?: SidePanel;
  /**
   * Only asks for the picker; the caller opens it.
   */
  onAdd(): void;
}

/**
 * The recipients leave me out, hence the + 1 where adding is disabled: were the limit 10, the
 * button would close at nine recipients.
 */
export function DmHeader({ dm, members, profile, onAdd }: Props) {
  // Undefined for a group, and also if a one-to-one conversation has no recipient. The handle and
  // the block button then disappear.
  const partner = dm.kind === 'dm' ? dm.recipients[0] : undefined;
  // Runs for groups too, with undefined, since a hook can't be skipped from one render to the
  // next.
  const isBlocked = useIsBlocked(partner?.id);
  const name = useDmName(dm);
  return (
    <header className="view-head">
      <NavButton />
      <span className="kind">
        <DmAvatar dm={dm} size={26} ring="var(--color-main)" />
      </span>
      <DmTitle dm={dm} />
      {partner && (
        <span className="handle">
          {partner.username}
          <UserTag user={partner} />
        </span>
      )}
      {isBlocked && <span className="kit-tag">{translate('Engellendi')}</span>}
      <div className="tools">
        <PinsButton channelId={dm.id} canPin />
        <SearchBox scope={{ kind: 'channel', id: dm.id }} label={translate('{name} içinde ara', { name })} />
        {!isBlocked && <CallButton dm={dm} />}
        {partner && <BlockButton user={partner} isBlocked={isBlocked} />}
        {profile && (
          <IconButton
            label={translate('Kullanıcı profilini göster')}
            tip={profile.isOpen && translate('Kullanıcı profilini gizle')}
            active={profile.isOpen}
            tooltipSide="bottom"
            onClick={profile.toggle}
          >
            <IdCard size={18} aria-hidden />
          </IconButton>
        )}
        {members && (
          <>
            <IconButton
              label={translate('Gruba kişi ekle')}
              tooltipSide="bottom"
              disabled={dm.recipients.length + 1 >= MAX_GROUP_DM}
              onClick={onAdd}
            >
              <UserPlus size={18} aria-hidden />
            </IconButton>
            <MembersButton list={members} />
          </>
        )}
      </div>
    </header>
  );
}

/** A group's name is changed where it stands. */
function DmTitle({ dm }: { dm: DmChannel }) {
  const name = useDmName(dm);
  const [isRenaming, setRenaming] = useState(false);
  // The input takes the place of the whole heading until it calls onDone. It comes after both
  // hooks, so their order holds in either state.
  if (isRenaming) return <GroupRenameInput dm={dm} onDone={() => setRenaming(false)} />;
  // Only a group's name is a button, so a one-to-one conversation has no way into renaming.
  return (
    <h1>
      {dm.kind === 'group' ? (
        <Tooltip label={translate('Grubu yeniden adlandır')} side="bottom">
          <button type="button" className="truncate" onClick={() => setRenaming(true)}>
            {name}
          </button>
        </Tooltip>
      ) : (
        <span className="truncate">{name}</span>
      )}
    </h1>
  );
}

function CallButton({ dm }: { dm: DmChannel }) {
  const hasCall = useHasCall(dm.id);
  if (useIsInVoice(dm.id)) return null;
  // Why a join failed, the engine says itself.
  const join = () => void voiceFacade.join(null, dm.id).catch(() => {});
  // Label, colour and click all follow hasCall, so the button does what it says: with a call
  // running it joins that one, otherwise it starts one.
  return (
    <IconButton
      label={hasCall ? translate('Aramaya katıl') : translate('Sesli arama başlat')}
      tooltipSide="bottom"
      className={hasCall ? 'text-speak!' : undefined}
      onClick={hasCall ? join : () => void startCall(dm.id)}
    >
      <Phone size={18} aria-hidden />
    </IconButton>
  );
}

/**
 * The label stays the same in both states, while active and the tip tell which one holds. A click
 * picks its action from isBlocked as last drawn, and nothing here waits for the result.
 */
const BlockButton = ({ user, isBlocked }: { user: User; isBlocked: boolean }) => (
  <IconButton
    label={translate('Engelle')}
    tip={isBlocked && translate('Engeli kaldır')}
    tooltipSide="bottom"
    active={isBlocked}
    onClick={() => (isBlocked ? void unblockUser(user) : confirmBlockUser(user))}
  >
    <Ban size={18} aria-hidden />
  </IconButton>
);
