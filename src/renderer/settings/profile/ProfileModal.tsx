/*
 * Shows one person's full profile in a modal, with the card on one side and the tabs on the other.
 * The request decides both whether the modal is open and whom it shows, while the title is worked
 * out separately because the Modal itself needs it. The body turns the request into one person
 * object and hands it to both sides. It also holds the chosen tab, so a link on the card can
 * switch the tabs beside it.
 */
import { X } from 'lucide-react';
import { useLayoutEffect, useRef, useState } from 'react';
import type { User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openProfile, type ProfileOptions } from '../../core/stores/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, Modal, Requested } from '../../shell/kit/index.ts';
import { firstStop } from '../../shell/kit/modal-focus.ts';
import { ProfileTabs } from './ProfileTabs.tsx';
import './profiles.css';
import { usePerson } from './use-person.ts';
import { WholeCard } from './WholeCard.tsx';

/**
 * Hides the global fetch Request type inside this module.
 */
type Request = ProfileOptions & { user: User };

interface Props {
  request: Request | null;
  onClose(): void;
}

/** Everything about somebody: their card, and beside it what they do and whom we both know. */
export function ProfileModal({ request, onClose }: Props) {
  const name = ClientStore(({ currentServerId, details }) => {
    // Only undefined falls back to the open server; an explicit null stays null and means no
    // server.
    const serverId = request?.serverId === undefined ? currentServerId : request.serverId;
    // An empty nick falls through to the account name too, because of || rather than ??.
    return findMember(details[serverId ?? '']?.members, request?.user.id)?.nick || request?.user.display_name;
  });
  return (
    <Modal
      bare
      open={request !== null}
      title={translate('{name} profili', { name })}
      width={880}
      onClose={onClose}
    >
      <div className="whole-profile">
        <Requested request={request}>
          {(shown) => <ProfileBody request={shown} onClose={onClose} />}
        </Requested>
        <IconButton data-modal-close label={translate('Kapat')} className="close" onClick={onClose}>
          <X size={18} aria-hidden />
        </IconButton>
      </div>
    </Modal>
  );
}

function ProfileBody({ request, onClose }: { request: Request; onClose(): void }) {
  const { user } = request;
  // request.tab only seeds this state; afterwards setTab decides.
  const [tab, setTab] = useState(request.tab);
  // The server that was open when the profile was; going elsewhere meanwhile changes nothing.
  const [serverId] = useState(() =>
    request.serverId === undefined ? ClientStore.getState().currentServerId : request.serverId,
  );
  const person = usePerson(user, serverId);
  const body = useRef<HTMLDivElement>(null);

  // In a narrow window the card stands over the tabs.
  const scrollToTabs = () => body.current?.querySelector('.pages')?.scrollIntoView();
  // Used by the card. The tabs call setTab directly, since whoever clicks there has no need to be
  // scrolled to them.
  const openTab = (id: string) => {
    setTab(id);
    scrollToTabs();
  };

  // Runs before the paint, so the jump to the tabs isn't seen. Focus moves only when it rests on
  // the body, meaning no element holds it, and preventScroll keeps the position just reached.
  useLayoutEffect(() => {
    if (request.tab) scrollToTabs();
    // What had been clicked in the profile before this one has gone with it.
    if (document.activeElement === document.body) firstStop(body.current)?.focus({ preventScroll: true });
  }, [request.tab]);

  return (
    <div ref={body} className="sides">
      <WholeCard person={person} onClose={onClose} onOpenTab={openTab} />
      <ProfileTabs
        person={person}
        chosen={tab}
        onChoose={setTab}
        isWanted={request.tab !== undefined}
        onClose={onClose}
        onOpenUser={(other) => openProfile(other, { serverId })}
      />
    </div>
  );
}
