/*
 * Shows a card while the client store holds an incoming call, and lets it be accepted or declined.
 * The outer component picks the call and the place to draw it; the inner one handles focus, the
 * announcement and taps that come too early. The buttons don't close the card: it goes when the
 * store's call does.
 */
import { Phone } from 'lucide-react';
import { type MouseEvent, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { createPortal } from 'react-dom';
import { acceptCall, declineCall } from '../../core/calls/index.ts';
import { hasScreenKeyboard, offerFocus } from '../../core/hands.ts';
import { say } from '../../core/say.ts';
import { ClientStore, dmDisplayName, type IncomingCall } from '../../core/store/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Avatar, Button, useBorrowedFocus } from '../../shell/kit/index.ts';
import './calls.css';

/** A finger that was on its way to what lies under the card must not answer. */
const TOO_SOON_MS = 500;

/** Somebody rings: the way to answer, wherever I am in the program. */
export function IncomingCallPopup() {
  const call = ClientStore(({ incomingCall }) => incomingCall);
  // A stream that fills the screen lets nothing be seen or pressed but what lies in it.
  const fullScreen = useSyncExternalStore(followFullScreen, () => document.fullscreenElement);
  // Another caller or conversation gets a new card, so the focus is offered again and the waiting
  // time starts over.
  const ringing = call && <Ringing key={`${call.channelId} ${call.from.id}`} call={call} />;
  return fullScreen ? createPortal(ringing, fullScreen) : ringing;
}

function followFullScreen(onChange: () => void): () => void {
  document.addEventListener('fullscreenchange', onChange);
  return () => document.removeEventListener('fullscreenchange', onChange);
}

function Ringing({ call: { channelId, from } }: { call: IncomingCall }) {
  // Stays undefined for a call between two people and for a conversation the store doesn't have;
  // the card then shows the plain text.
  const group = ClientStore(({ dms }) => (dms[channelId]?.kind === 'group' ? dms[channelId] : undefined));
  const box = useRef<HTMLElement>(null);
  useBorrowedFocus(box);
  const answer = useRef<HTMLButtonElement>(null);
  const title = translate('{name} arıyor', { name: from.display_name });
  useLayoutEffect(() => {
    // With the focus comes the name.
    if (!offerFocus(answer.current!)) say(title);
  }, [title]);
  // Kept from the first render, so redraws don't prolong the wait. Event timestamps count from the
  // same origin as `performance.now()`, which makes the two comparable.
  const [shownAt] = useState(() => performance.now());
  // Runs in the capture phase, so a stopped click never reaches the buttons. On a device with a
  // screen keyboard a tap after 300 ms is swallowed and one after 600 ms answers; elsewhere clicks
  // count at once.
  const press = (event: MouseEvent) => {
    if (hasScreenKeyboard() && event.timeStamp - shownAt < TOO_SOON_MS) event.stopPropagation();
  };
  return (
    <section
      ref={box}
      data-under-toasts="whole"
      role="alertdialog"
      aria-label={title}
      className="ringing"
      onClickCapture={press}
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
        <Button ref={answer} onClick={() => void acceptCall()}>
          <Phone size={18} aria-hidden />
          {translateWithContext('arama', 'Aç')}
        </Button>
      </div>
    </section>
  );
}
