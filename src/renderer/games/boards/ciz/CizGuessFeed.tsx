/*
 * Shows the feed of the game and sends what is typed below it. The seat and the phase decide
 * whether the field is open and what it asks for. A submitted text goes out as a `guess` in every
 * phase, and the field is emptied without waiting for an answer. The list scrolls to its end when
 * a new entry comes or its room changes.
 */
import { Check, KeyRound, SendHorizontal } from 'lucide-react';
import { type FormEvent, memo, useLayoutEffect, useRef, useState } from 'react';
import { CIZ_GUESS_MAX, type CizFeedEntry, type CizState } from '../../../../domain/games/ciz.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, TextInput } from '../../../shell/kit/index.ts';
import { type Act, usePlayerInfo, useSeating, useSize } from '../../kit/index.ts';

/** Guesses, what people say beside them, and where I write mine. */
export function CizGuessFeed({ s, act }: { s: CizState; act: Act }) {
  const { feed, me, phase } = s;
  const box = useRef<HTMLElement>(null);
  const list = useRef<HTMLOListElement>(null);
  const input = useRef<HTMLInputElement>(null);
  const [text, setText] = useState('');
  const guess = text.trim();
  // Closed to those without a seat, and to the drawer while the drawing lasts. Between drawings
  // the drawer can write too.
  const isOpen = useSeating(s).me.seat !== null && !(phase === 'drawing' && me.drawing);
  const placeholder = placeholderOf(s);

  // The id and not the length, so a new entry is noticed even if an old one drops out for it.
  const last = feed.at(-1)?.id;
  // There is less room for it once the tools are there.
  const { height } = useSize(box);
  useLayoutEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight });
  }, [last, height]);

  const send = (event: FormEvent) => {
    event.preventDefault();
    if (!guess || !isOpen) return;
    act({ op: 'guess', text: guess.slice(0, CIZ_GUESS_MAX) });
    setText('');
    // The button can't be pressed any more, and the next guess follows.
    input.current?.focus();
  };

  return (
    <section ref={box} className="guesses">
      {feed.length ? (
        <ol ref={list} aria-label={translate('Tahminler')} aria-live="polite">
          {feed.map((entry) => (
            <CizFeedItem key={entry.id} {...entry} />
          ))}
        </ol>
      ) : (
        <p>{translate('Tahminler burada görünür.')}</p>
      )}
      <form onSubmit={send}>
        <TextInput
          ref={input}
          value={text}
          onChange={(event) => setText(event.target.value)}
          maxLength={CIZ_GUESS_MAX}
          disabled={!isOpen}
          placeholder={placeholder}
          aria-label={placeholder}
          autoComplete="off"
          spellCheck={false}
          enterKeyHint="send"
        />
        <IconButton type="submit" label={translate('Gönder')} disabled={!isOpen || !guess}>
          <SendHorizontal size={18} aria-hidden />
        </IconButton>
      </form>
    </section>
  );
}

/**
 * The order matters: `drawing` and `guessed` are only asked about during the drawing phase, and
 * someone without a seat is told so in any phase. The result also serves as the accessible name of
 * the field.
 */
function placeholderOf({ me, phase }: CizState): string {
  if (me.seat === null) return translate('Tahmin etmek için masaya otur');
  if (phase !== 'drawing') return translate('Mesaj yaz…');
  if (me.drawing) return translate('Sen çiziyorsun');
  return me.guessed ? translate('Bilenlerle konuş…') : translate('Tahminini yaz…');
}

/** States come often while somebody draws; lines stay as they are. */
const CizFeedItem = memo(function CizFeedItem({ kind, user, text }: CizFeedEntry) {
  // Called before the branches, since hooks have to run in the same order for every kind of entry.
  const { name } = usePlayerInfo(user);
  // The text of a correct guess is left out, so the line doesn't give the word away.
  if (kind === 'correct') {
    return (
      <li className="ok">
        <Check size={14} strokeWidth={3} aria-hidden />
        {translate('{name} bildi!', { name })}
      </li>
    );
  }
  if (kind === 'close') {
    return (
      <li className="near">
        {text} <b>{translate('Çok yaklaştın!')}</b>
      </li>
    );
  }
  // Every other kind becomes the class name as it is; `inner` also gets the key that marks it as
  // visible to those who know the word.
  return (
    <li className={kind}>
      {kind === 'inner' && (
        <span role="img" aria-label={translate('Yalnızca bilenler görür')}>
          <KeyRound size={12} aria-hidden />
        </span>
      )}
      <b>{name}:</b> {text}
    </li>
  );
});
