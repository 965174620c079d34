/*
 * Shows the vampires' whispers and, for a living one, a field to add another. The lines come from
 * `me.whispers` in the state, while the draft lives here until it is sent through `act`. A sent
 * line isn't added locally; it appears once the state brings it.
 */
import { SendHorizontal } from 'lucide-react';
import { type SubmitEvent, useEffect, useRef, useState } from 'react';
import { VAMPIR_WHISPER_MAX, type VampirState } from '../../../../domain/games/vampir.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton } from '../../../shell/kit/index.ts';
import type { Act } from '../../kit/index.ts';
import { PlayerName } from './names.tsx';
import { VampirRolePortrait } from './VampirRolePortrait.tsx';

/** What the vampires tell each other. The dead ones only read. */
export function VampirWhisperChat({ s, act }: { s: VampirState; act: Act }) {
  const { seats, me } = s;
  // The state may lack the list, and the length is read below in any case.
  const { whispers = [] } = me;
  const [text, setText] = useState('');
  const list = useRef<HTMLOListElement>(null);
  // Runs after the new line is in the page, so the scroll height already includes it. The list
  // isn't mounted before the first whisper, hence the optional call.
  useEffect(() => {
    list.current?.scrollTo(0, list.current.scrollHeight);
  }, [whispers.length]);
  const send = (event: SubmitEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // Blank text is dropped here as well as by the disabled button, and ' Selin olsun ' goes out
    // as 'Selin olsun'.
    if (!text.trim()) return;
    act({ op: 'whisper', text: text.trim() });
    setText('');
  };
  return (
    <section data-below className="card whispers" aria-label={translate('Vampir fısıltısı')}>
      <header>
        <VampirRolePortrait role="vampir" size={16} />
        <b>{translate('Vampir fısıltısı')}</b> · {translate('yalnızca vampirler görür')}
      </header>
      {whispers.length > 0 && (
        <ol ref={list} role="log">
          {whispers.map((line) => (
            <li key={line.id}>
              {line.seat === me.seat ? (
                <b className="mine">{translate('Sen')}:</b>
              ) : (
                <b>
                  <PlayerName seat={seats[line.seat]} />:
                </b>
              )}{' '}
              {line.text}
            </li>
          ))}
        </ol>
      )}
      {seats[me.seat!]?.alive && (
        <form className="kit-input" onSubmit={send}>
          <input
            value={text}
            maxLength={VAMPIR_WHISPER_MAX}
            placeholder={translate('Arkadaşlarına fısılda…')}
            aria-label={translate('Arkadaşlarına fısılda…')}
            onChange={(event) => setText(event.target.value)}
          />
          <IconButton type="submit" label={translate('Gönder')} disabled={!text.trim()}>
            <SendHorizontal size={18} aria-hidden />
          </IconButton>
        </form>
      )}
    </section>
  );
}
