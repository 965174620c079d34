/*
 * Draws one rule as a row of an editable list: its number, the text, a warning when it is too
 * long, and buttons to move or remove it. The row holds no state and reports changes to its
 * parent. What it does itself is to keep the keyboard focus on a sensible button when rows change
 * places or go, for which it has to stand in an ol with its rows as direct children.
 */
import { ArrowDown, ArrowUp, Trash2 } from 'lucide-react';
import type { MouseEvent } from 'react';
import { RULE_TEXT_MAX } from '../../../domain/limits.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, TextInput } from '../../shell/kit/index.ts';
import { isRuleTooLong } from './rules-draft.ts';

interface Props {
  /**
   * Counted from 0; what is shown and read out is one more.
   */
  place: number;
  /** Where the rule stands that the arrows move: mostly this one. */
  moved: number;
  count: number;
  rule: string;
  onChange(text: string): void;
  /** One up is -1, one down 1. */
  onMove(by: -1 | 1, event: MouseEvent): void;
  onRemove(): void;
}

export function RuleRow({ place, moved, count, rule, onChange, onMove, onRemove }: Props) {
  const isFirst = place === 0;
  // Both ends are checked with the place of the moved rule, not of this row. With 3 rules and the
  // moved one at 2, down gives 3 and is refused, up gives 1 and is fine.
  const canMove = (by: -1 | 1) => moved + by >= 0 && moved + by < count;
  /** The keyboard goes along with the rule. */
  const move = (by: -1 | 1) => (event: MouseEvent<HTMLElement>) => {
    // The arrows are only aria-disabled, so they can keep the focus at the end of the list, but
    // clicks still arrive and have to be stopped here.
    if (!canMove(by)) return;
    onMove(by, event);
    focusSame(event.currentTarget, moved + by);
  };
  const remove = (event: MouseEvent<HTMLElement>) => {
    // The last row has no successor to take its place, so the focus goes one up: from place 2 of 3
    // to place 1. This comes before the removal, while the button is still in the list from which
    // the other row is found. A single row has none before it and is left alone.
    if (place === count - 1 && !isFirst) focusSame(event.currentTarget, place - 1);
    onRemove();
  };

  return (
    <li className="flex flex-wrap items-center gap-2">
      <span aria-hidden className="w-5 text-right font-semibold text-muted tabular-nums">
        {place + 1}
      </span>
      <span className={isRuleTooLong(rule) ? 'has-error flex-[1_1_200px]' : 'flex-[1_1_200px]'}>
        <TextInput
          aria-label={translate('Kural {n}', { n: place + 1 })}
          aria-invalid={isRuleTooLong(rule)}
          maxLength={RULE_TEXT_MAX + 50}
          placeholder={isFirst ? translate('Örn. Birbirimize saygılı olalım.') : translate('Yeni kural')}
          value={rule}
          onChange={({ target }) => onChange(target.value)}
        />
      </span>
      {isRuleTooLong(rule) && (
        <span role="alert" className="text-small text-danger-text tabular-nums">
          {rule.trim().length}/{RULE_TEXT_MAX}
        </span>
      )}
      <span className="ml-auto flex">
        <IconButton label={translate('Yukarı taşı')} aria-disabled={!canMove(-1)} onClick={move(-1)}>
          <ArrowUp size={18} aria-hidden />
        </IconButton>
        <IconButton label={translate('Aşağı taşı')} aria-disabled={!canMove(1)} onClick={move(1)}>
          <ArrowDown size={18} aria-hidden />
        </IconButton>
        <IconButton label={translate('Kuralı sil')} onClick={remove}>
          <Trash2 size={18} aria-hidden />
        </IconButton>
      </span>
    </li>
  );
}

/** Moves the focus to the same button of the row at another place. */
const focusSame = (button: HTMLElement, place: number): void =>
  button
    .closest('ol')
    ?.children[place]?.querySelector<HTMLElement>(`[aria-label="${button.ariaLabel}"]`)
    ?.focus();
