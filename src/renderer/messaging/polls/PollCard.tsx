import { Check, Trophy } from 'lucide-react';
import { useState } from 'react';
import type { Message, Poll, PollOption } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useNow } from '../../core/now.ts';
import { ClientStore, myChoices } from '../../core/store/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Tooltip, useSubmit } from '../../shell/kit/index.ts';
import { EmojiGlyph } from '../markdown/emoji.tsx';
import { pollTimeLeftText } from '../shared/poll-time-left.ts';
import './polls.css';
import { endPoll, vote } from './vote.ts';

/** The question that a message asks, with the votes on it. */
export function PollCard({ message, poll }: { message: Message; poll: Poll }) {
  const { question, options, multi, voters, expires_at, ended_at } = poll;
  const now = useNow(30_000);
  const isMine = ClientStore(({ me }) => me?.id === message.author.id);
  const [isCurious, setCurious] = useState(false);
  const end = useSubmit(() => endPoll(message), translate('Anket bitirilemedi.'));

  // By the clock, should the server's word of it be late.
  const isOver = poll.ended || Date.parse(expires_at) <= now;
  const mine = myChoices(poll);
  const hasVoted = mine.length > 0;
  const hasEmoji = options.some(({ emoji }) => emoji);
  // Counts votes, not people: with several choices one person adds more than one. Three voters
  // giving 3 and 1 votes make a total of 4 and shares of 75% and 25%, while the footer says 3.
  const total = options.reduce((sum, { votes }) => sum + votes, 0);
  // Stays 0 when nobody voted; the check for more than 0 then keeps every option from being the
  // best.
  const most = Math.max(...options.map(({ votes }) => votes));

  // Sends the whole set of choices, not a change to it; an empty list takes the vote back.
  const choose = (choices: number[]) => void vote({ ...message, poll }, choices);
  const toggle = ({ id, me }: PollOption) => {
    // With a single choice nothing else is kept, so a new one replaces the old. With several, 1
    // and 3 chosen: pressing 2 gives 1, 2, 3, and pressing 3 gives 1.
    const others = multi ? mine.filter((choice) => choice !== id) : [];
    choose(me ? others : [...others, id].toSorted((a, b) => a - b));
  };

  return (
    <section aria-label={translate('Anket: {question}', { question })} className="poll">
      <h3>{question}</h3>
      <p>
        {isOver
          ? translate('Anket bitti')
          : multi
            ? translate('Birden çok seçenek işaretleyebilirsin')
            : translate('Bir seçenek seç')}
      </p>
      <div role={multi ? 'group' : 'radiogroup'} aria-label={translate('Seçenekler')}>
        {options.map((option) => (
          <Option
            key={option.id}
            option={option}
            multi={multi}
            hasEmoji={hasEmoji}
            share={isOver || hasVoted || isCurious ? option.votes / (total || 1) : undefined}
            isBest={isOver && most > 0 && option.votes === most}
            disabled={isOver}
            onChoose={() => toggle(option)}
          />
        ))}
      </div>
      <footer>
        <span className="state">
          {translate('{n} kişi oy verdi', { n: voters })} ·{' '}
          {isOver ? (
            <Tooltip label={formatTimestamp(ended_at ?? expires_at)}>
              <span>{translate('Sonuçlar kesin')}</span>
            </Tooltip>
          ) : (
            <Tooltip label={translate('Bitiş: {when}', { when: formatTimestamp(expires_at) })}>
              <span>{pollTimeLeftText(expires_at, now)}</span>
            </Tooltip>
          )}
        </span>
        {!isOver && !hasVoted && (
          <button type="button" onClick={() => setCurious(!isCurious)}>
            {isCurious ? translate('Sonuçları gizle') : translate('Sonuçları gör')}
          </button>
        )}
        {!isOver && hasVoted && (
          <button type="button" onClick={() => choose([])}>
            {translate('Oyu geri al')}
          </button>
        )}
        {!isOver && isMine && (
          <button type="button" disabled={end.isBusy} onClick={end.submit}>
            {translate('Anketi bitir')}
          </button>
        )}
      </footer>
    </section>
  );
}

interface OptionProps {
  option: PollOption;
  multi: boolean;
  /** Some option has one: then the texts of all begin behind it. */
  hasEmoji: boolean;
  /** Of all votes, while the results are shown. */
  share: number | undefined;
  /**
   * Set only once the poll is over; options that tie for the most votes all have it.
   */
  isBest: boolean;
  /**
   * Goes to aria-disabled, not to the button's own disabled: it can still be focused and clicked,
   * so the click handler has to check this itself.
   */
  disabled: boolean;
  onChoose(): void;
}

/**
 * A press from the keyboard votes as well: its click has a detail of 0, which is below 2.
 */
function Option({ option, multi, hasEmoji, share, isBest, disabled, onChoose }: OptionProps) {
  const { text, emoji, votes, me } = option;
  // Undefined means hidden, and 0 is a result that shows. Each option is rounded by itself, so the
  // sum can miss 100: three options with one vote each show 33.
  const percent = share === undefined ? undefined : Math.round(share * 100);
  return (
    <button
      type="button"
      role={multi ? 'checkbox' : 'radio'}
      aria-checked={me}
      aria-disabled={disabled}
      className={joinClassNames('option', isBest && 'best')}
      // A double click votes too: its second press doesn't take the vote back.
      onClick={({ detail }) => !disabled && detail < 2 && onChoose()}
    >
      {percent !== undefined && <i aria-hidden style={{ width: `${percent}%` }} />}
      <span className={multi ? 'kit-check' : 'kit-radio'}>{multi && <Check size={13} aria-hidden />}</span>
      {hasEmoji && <b>{emoji && <EmojiGlyph value={emoji} />}</b>}
      <span className="text">{text}</span>
      {isBest && <Trophy size={16} role="img" aria-label={translate('En çok oy alan')} />}
      {percent !== undefined && (
        <span className="percent">
          {translate('%{v}', { v: percent })}
          <span className="sr-only">, {translate('{n} oy', { n: votes })}</span>
        </span>
      )}
    </button>
  );
}
