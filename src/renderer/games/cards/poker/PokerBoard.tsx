/*
 * Draws the middle of the table: the pot with its side pots, five card slots and the lines saying
 * who won. Pot figures appear during betting and runout, results come from wonPots. Card keys
 * contain the hand number, so a new hand mounts new cards, and each card decides once, on
 * mounting, whether it is dealt with motion or simply lies there.
 */
import { type CSSProperties, useEffect, useState } from 'react';
import type { Card } from '../../../../domain/games/cards.ts';
import type { PokerResult, PokerState } from '../../../../domain/games/poker.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { ChipStack, formatNumber, prefersReducedMotion, usePlayerInfo } from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import type { Dealing } from './PokerSeats.tsx';
import { handName, wonPots } from './showdown.ts';

interface PokerBoardProps extends Pick<Dealing, 'live' | 'best'> {
  state: PokerState;
}

export function PokerBoard({ state, live, best }: PokerBoardProps) {
  const { phase, pot, pots, board, hand_no } = state;
  const isRunning = phase === 'betting' || phase === 'runout';
  // Sums what the pots hold for the chip stack, while the figure beside it shows the state's own
  // pot. Pots of 120 and 60 give a stack of 180 and one side pot of 60. The data-pot element stays
  // in place even when empty, because chip flights give up if they can't find it.
  const collected = isRunning ? pots.reduce((sum, { amount }) => sum + amount, 0) : 0;
  return (
    <div className="board">
      <div className="pot">
        <span data-pot>{collected > 0 && <ChipStack amount={collected} size={24} />}</span>
        {isRunning && pot > 0 && (
          <span className="sum">
            <span className="felt-caps">{translate('POT')}</span>
            <b key={pot} className="pop">
              {formatNumber(pot)}
            </b>
          </span>
        )}
        {isRunning && pots.length > 1 && (
          <span className="sides">
            {pots.slice(1).map(({ amount }, place) => (
              <span key={place} className="pill">
                {translate('Yan pot {n}', { n: place + 1 })} · {formatNumber(amount)}
              </span>
            ))}
          </span>
        )}
      </div>
      <div className="five">
        {[0, 1, 2, 3, 4].map((slot) =>
          board[slot] ? (
            <BoardCard
              key={`${hand_no} ${slot}`}
              code={board[slot]}
              slot={slot}
              live={live}
              mark={best && (best.has(board[slot]) ? 'best' : 'dim')}
            />
          ) : (
            <i key={slot} />
          ),
        )}
      </div>
      <ShowdownResults state={state} />
    </div>
  );
}

interface BoardCardProps extends Pick<Dealing, 'live'> {
  code: Card;
  slot: number;
  mark?: 'best' | 'dim';
}

/**
 * Milliseconds from a card's start until it turns face up.
 */
const TURN_AFTER = 160;
/** The stylesheet knows how large they are. */
const CARD = { width: 'var(--card)', height: 'calc(1.4 * var(--card))' };

/** Drops onto the table and turns over; the flop one after the other. */
function BoardCard({ code, slot, live, mark }: BoardCardProps) {
  // Read once through the state initialiser, so that live turning true later doesn't make a card
  // already lying there drop again.
  const [isDealt] = useState(() => live.current && !prefersReducedMotion());
  const [isUp, setUp] = useState(!isDealt);
  // The flop's cards start at 0, 110 and 220 ms and turn at 160, 270 and 380. Turn and river come
  // alone and don't wait.
  const delay = slot < 3 ? 110 * slot : 0;
  useEffect(() => {
    // For a card that began face up this sets the same value again and changes nothing.
    const timer = setTimeout(() => setUp(true), delay + TURN_AFTER);
    return () => clearTimeout(timer);
  }, [delay]);
  return (
    <span
      className={joinClassNames(mark, isDealt && 'dealt')}
      style={{ '--delay': `${delay}ms` } as CSSProperties}
    >
      <PlayingCard code={isUp ? code : '?'} style={CARD} glow={mark === 'best'} dim={mark === 'dim'} />
    </span>
  );
}

const MOST_LINES = 3;

/** Who has won what. Its room is kept while there is nothing to say. */
function ShowdownResults({ state }: { state: PokerState }) {
  // The first line counts as the main pot and any later one as a side pot, so the order wonPots
  // returns matters here.
  const results = wonPots(state).slice(0, MOST_LINES);
  return (
    <div className="results" role="status">
      {results.map((result, place) => (
        <PotResultLine key={`${state.hand_no} ${place}`} result={result} state={state} isSide={place > 0} />
      ))}
    </div>
  );
}

interface PotResultLineProps {
  result: PokerResult;
  state: PokerState;
  isSide: boolean;
}

function PotResultLine({ result: { winners, amount, hand }, state, isSide }: PotResultLineProps) {
  // The hook has to run on every render, so an empty id is passed when the seat is vacant. With
  // several winners the name goes unused and their number is shown instead.
  const { name } = usePlayerInfo(state.seats[winners[0]!]?.user ?? '');
  const who = winners.length > 1 ? translate('{n} kişi bölüştü', { n: winners.length }) : name;
  // A main pot puts false in the first place and a missing hand leaves its place empty; the filter
  // drops both, so no stray separators appear.
  const parts = [isSide && translate('Yan pot'), who, hand && handName(hand), `+${formatNumber(amount)}`];
  return (
    <span className={joinClassNames('pill pop', !isSide && 'gold')}>{parts.filter(Boolean).join(' · ')}</span>
  );
}
