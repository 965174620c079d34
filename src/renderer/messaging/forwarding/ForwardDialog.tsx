import { Check, CircleUser, Forward, Hash, Volume2 } from 'lucide-react';
import { useEffect, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { foldForSearch } from '../../../domain/fold.ts';
import { MAX_FORWARD_TARGETS, MESSAGE_MAX_LENGTH } from '../../../domain/limits.ts';
import type { Id, Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { FormDialog, NameWithEmoji, SearchInput, TextInput, toast, Users } from '../../shell/kit/index.ts';
import { encodeText } from '../composer/send-message.ts';
import '../shared/dialogs.css';
import { jumpToMessage } from '../shared/jump-to-message.ts';
import { MessageQuote } from '../shared/MessageQuote.tsx';
import { type ForwardTarget, forwardTargets } from './forward-targets.ts';

const MOST_SHOWN = 80;

interface ForwardDialogProps {
  message: Message;
  open: boolean;
  onClose(): void;
}

/** Sends a message on to other places. */
export function ForwardDialog({ message, open, onClose }: ForwardDialogProps) {
  const targets = useForwardTargets();
  const [words, setWords] = useState('');
  const [note, setNote] = useState('');
  const [marked, setMarked] = useState<readonly Id[]>([]);
  // A place may turn out to be closed to me once its server is loaded.
  const chosen = marked.filter((id) => targets.some((target) => target.id === id));
  const isFull = chosen.length >= MAX_FORWARD_TARGETS;
  const folded = foldForSearch(words.trim());
  const shown = targets.filter(({ key }) => key.includes(folded)).slice(0, MOST_SHOWN);

  const toggle = (id: Id) => {
    if (chosen.includes(id)) setMarked(chosen.filter((other) => other !== id));
    else if (!isFull) setMarked([...chosen, id]);
  };
  const send = async () => {
    const serverOf = (id: Id) => ClientStore.getState().knownChannels[id]?.server_id;
    let first: Message | undefined;
    // The roles and channels that the note names are others in each server.
    for (const serverId of new Set(chosen.map(serverOf))) {
      const places = chosen.filter((id) => serverOf(id) === serverId);
      const { messages } = await restApi.forward(message.id, places, encodeText(note.trim(), serverId));
      first ??= messages[0];
      setMarked((marks) => marks.filter((id) => !places.includes(id)));
    }
    toast.success(
      chosen.length === 1
        ? translate('Mesaj iletildi')
        : translate('Mesaj {n} yere iletildi', { n: chosen.length }),
      {
        duration: 3000,
        action: first && {
          label: translate('Git'),
          onClick: () => void jumpToMessage(first.channel_id, first.id),
        },
      },
    );
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={520}
      title={translate('İlet')}
      description={translate('En çok 5 yer seç. Mesaj, ekleriyle birlikte “İletildi” olarak gider.')}
      status={translate('{n}/{max} seçili', { n: chosen.length, max: MAX_FORWARD_TARGETS })}
      action={
        <>
          <Forward size={16} aria-hidden />
          {translate('İlet')}
        </>
      }
      underWay={translate('Gönderiliyor…')}
      disabled={!chosen.length}
      run={send}
      errorText={translate('İletilemedi.')}
    >
      <MessageQuote message={message} />
      <SearchInput
        label={translate('Hedef ara')}
        placeholder={translate('Kanal, kişi ya da grup ara')}
        value={words}
        onChange={setWords}
      />
      <div role="group" aria-label={translate('Hedefler')} className="forward-targets">
        {shown.map((target) => (
          <Target
            key={target.id}
            target={target}
            isChosen={chosen.includes(target.id)}
            isFull={isFull}
            onToggle={() => toggle(target.id)}
          />
        ))}
        {!shown.length && <p>{translate('Eşleşen yer yok.')}</p>}
      </div>
      <TextInput
        aria-label={translate('Not')}
        placeholder={translate('İsteğe bağlı bir not ekle')}
        maxLength={MESSAGE_MAX_LENGTH}
        value={note}
        onChange={({ target }) => setNote(target.value)}
      />
    </FormDialog>
  );
}

interface TargetProps {
  target: ForwardTarget;
  isChosen: boolean;
  isFull: boolean;
  onToggle(): void;
}

const ICONS = { text: Hash, voice: Volume2, dm: CircleUser, group: Users };

function Target({ target: { kind, name, sub }, isChosen, isFull, onToggle }: TargetProps) {
  const Icon = ICONS[kind];
  const isChannel = kind === 'text' || kind === 'voice';
  return (
    <button
      type="button"
      role="checkbox"
      aria-checked={isChosen}
      aria-disabled={isFull && !isChosen}
      onClick={onToggle}
    >
      <Icon size={18} aria-hidden />
      <span className="names">
        <strong>
          {isChannel ? <NameWithEmoji name={name} /> : <span className="truncate">{name}</span>}
        </strong>
        <small className="block truncate text-meta text-muted">{sub}</small>
      </span>
      <span className="kit-check">
        <Check size={13} aria-hidden />
      </span>
    </button>
  );
}

/** Grows as the servers load that nobody has opened yet. */
function useForwardTargets(): ForwardTarget[] {
  const places = ClientStore(
    useShallow(({ servers, details, me, dms, knownChannels, currentServerId }) => ({
      servers,
      details,
      me,
      dms,
      knownChannels,
      currentServerId,
    })),
  );
  useEffect(() => {
    const { servers, details, serverErrors, loadServer } = ClientStore.getState();
    for (const { id } of servers) {
      // Its channels can be chosen all the same.
      if (!details[id] && !serverErrors[id]) loadServer(id).catch(() => {});
    }
  }, []);
  return useMemo(() => forwardTargets(places), [places]);
}
