import { Phone } from 'lucide-react';
import { useRef, useState } from 'react';
import { acceptCall, declineCall } from '../../core/calls/index.ts';
import { ClientStore, dmDisplayName, type IncomingCall } from '../../core/store/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Avatar, Button, useBorrowedFocus } from '../../shell/kit/index.ts';
import './calls.css';

/** Somebody rings: the way to answer, wherever I am in the program. */
export function IncomingCallPopup() {
  const call = ClientStore(({ incomingCall }) => incomingCall);
  return call && <Ringing key={`${call.channelId} ${call.from.id}`} call={call} />;
}

function Ringing({ call: { channelId, from } }: { call: IncomingCall }) {
  const group = ClientStore(({ dms }) => (dms[channelId]?.kind === 'group' ? dms[channelId] : undefined));
  const box = useRef<HTMLElement>(null);
  useBorrowedFocus(box);
  // The next blank of a message would answer, and the microphone would be open.
  const [isWriting] = useState(
    () => document.activeElement?.matches(':read-write:not(:placeholder-shown)') ?? false,
  );
  return (
    <section
      ref={box}
      data-under-toasts
      role="alertdialog"
      aria-label={translate('{name} arıyor', { name: from.display_name })}
      className="ringing"
    >
      <div className="who">
        <Avatar user={from} size={48} />
        <div className="min-w-0">
          <strong>{from.display_name}</strong>
          <p>
            {group
              ? translate('{name} grubunda arıyor', { name: dmDisplayName(group) })
              : translate('Seni arıyor…')}
          </p>
        </div>
      </div>
      <div className="answers">
        <Button variant="secondary" onClick={declineCall}>
          {translate('Reddet')}
        </Button>
        <Button autoFocus={!isWriting} onClick={() => void acceptCall()}>
          <Phone size={18} aria-hidden />
          {translateWithContext('arama', 'Aç')}
        </Button>
      </div>
    </section>
  );
}
