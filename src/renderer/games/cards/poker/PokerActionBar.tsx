/*
 * Offers fold, check or call, and raise to the player whose turn it is. The amount picked with a
 * preset or the slider is kept together with a key for the betting situation, and falls back to
 * the minimum once that key changes. The main button then sends either a raise to that amount or
 * an all-in.
 */
import { useRef, useState } from 'react';
import type { PokerState } from '../../../../domain/games/poker.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button, Slider } from '../../../shell/kit/index.ts';
import { type Act, formatNumber, gameSoundRecipes, SecondsLeft, useFocusOnTurn } from '../../kit/index.ts';

interface PokerActionBarProps {
  state: PokerState;
  act: Act;
  deadlineAt: number | null;
}

/** What one can do in one's turn. */
export function PokerActionBar({ state, act, deadlineAt }: PokerActionBarProps) {
  const { me, seats, current_bet, pot, blinds, hand_no, street, paused } = state;
  const { to_call = 0, min_to = 0, max_to = 0, can_check, can_raise } = me;
  // Needs a seated player; PokerStatusBar renders this bar just when the turn is the viewer's own
  // seat.
  const { stack } = seats[me.seat!]!;
  // An amount is chosen for this street, and as long as it stays possible.
  const round = `${hand_no} ${street} ${min_to}`;
  const [chosen, setChosen] = useState({ round, amount: min_to });
  // A stale choice is ignored while rendering rather than reset in an effect, so an amount from an
  // earlier street is not shown even for one frame.
  const amount = chosen.round === round ? chosen.amount : min_to;
  const choose = (value: number) => setChosen({ round, amount: value });

  const clamp = (value: number) => Math.max(min_to, Math.min(max_to, Math.round(value)));
  // The pot is counted as if the call were already in it. With a current bet of 20, a pot of 30
  // and 20 to call, half the pot gives 20 + 25 = 45 and the full pot 20 + 50 = 70, before
  // clamping.
  const potShare = (share: number) => clamp(current_bet + (pot + to_call) * share);
  // In steps of the small blind the slider may stop short of the maximum, so its handler snaps
  // values within half a step to max_to: with a step of 10 and a maximum of 1005, 1000 becomes
  // 1005.
  const step = Math.max(1, blinds.small);
  // Also true when min_to is not below max_to. The presets and slider are hidden then, and the
  // button offers all-in.
  const isAllIn = amount >= max_to;
  const answer = useRef<HTMLSpanElement>(null);
  useFocusOnTurn(answer, !paused && round);

  const presets = [
    { label: translate('½ Pot'), value: potShare(0.5) },
    { label: translate('Pot'), value: potShare(1) },
    { label: translateWithContext('poker', 'Hepsi'), value: max_to },
  ];
  return (
    <div className="betting">
      {can_raise && max_to > min_to && (
        <div className="amount">
          {presets.map(({ label, value }) => (
            <button
              key={label}
              type="button"
              aria-pressed={value === amount}
              disabled={paused}
              onClick={() => choose(value)}
            >
              {label}
            </button>
          ))}
          <Slider
            label={translate('Artırma tutarı')}
            value={amount}
            min={min_to}
            max={max_to}
            step={step}
            format={formatNumber}
            onChange={(value) => choose(value >= max_to - step / 2 ? max_to : clamp(value))}
          />
          <b>{formatNumber(amount)}</b>
        </div>
      )}
      <div className="moves">
        <Button
          size="sm"
          variant="secondary"
          disabled={paused}
          onClick={() => {
            gameSoundRecipes.card();
            act({ op: 'fold' });
          }}
        >
          {translateWithContext('poker', 'Pas')}
        </Button>
        <span ref={answer}>
          <Button
            size="sm"
            variant="secondary"
            disabled={paused}
            onClick={() => {
              if (can_check) gameSoundRecipes.knock();
              else gameSoundRecipes.chip();
              // Calling with the whole stack is still sent as a call, though the label says
              // all-in.
              act({ op: can_check ? 'check' : 'call' });
            }}
          >
            {can_check
              ? translateWithContext('poker', 'Kontrol')
              : to_call >= stack
                ? translate('All-in {n}', { n: formatNumber(to_call) })
                : translate('Gör {n}', { n: formatNumber(to_call) })}
          </Button>
        </span>
        {can_raise && (
          <Button
            size="sm"
            className="main"
            disabled={paused}
            onClick={() => {
              if (isAllIn) gameSoundRecipes.chips();
              else gameSoundRecipes.chip();
              act(isAllIn ? { op: 'all_in' } : { op: 'raise', to: amount });
            }}
          >
            {isAllIn
              ? translate('All-in {n}', { n: formatNumber(max_to) })
              : current_bet
                ? translate('Artır {n}', { n: formatNumber(amount) })
                : translate('Bahis {n}', { n: formatNumber(amount) })}
          </Button>
        )}
        <SecondsLeft deadlineAt={deadlineAt} />
      </div>
    </div>
  );
}
