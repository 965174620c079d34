/*
 * Lays out my cards as a fan and lets me play one. The room is measured first; from its width and
 * the number of cards comes the step between neighbours, and from a card's index its drop and
 * tilt. A press marks the card as pending and then hands it to the caller. The hand itself isn't
 * changed here: the card leaves the fan when new cards come in as props.
 */
import { useRef } from 'react';
import type { Card } from '../../../../domain/games/cards.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { markedOnTable, useDealIn, usePending, useSize } from '../../kit/index.ts';
import { cardName, PlayingCard } from '../../kit/playing-cards/index.ts';
import { fanPlace, fanStep } from './layout.ts';

interface HandFanProps {
  cards: readonly Card[];
  /** What may be played now. */
  legal: readonly Card[];
  /**
   * Also false when it is my turn for something other than playing a card; then no card is dimmed.
   */
  myTurn: boolean;
  onPlay(card: Card): void;
  cardWidth: number;
  /** With another one all cards are new, and dealt again. */
  dealKey: number;
}

/** A tilted card sticks out of the room that the fan has. */
const MARGIN = 40;

export function HandFan({ cards, legal, myTurn, onPlay, cardWidth, dealKey }: HandFanProps) {
  // It is the outer box that is measured, not the fan in it, whose width is itself worked out from
  // this one. Until the width is known to be above 0 no cards are rendered.
  const room = useRef<HTMLDivElement>(null);
  const { width } = useSize(room);
  const count = cards.length;
  // The text differs as soon as there is another deal, another number of cards or another turn.
  // While a card is pending none is playable, so a second press can't send another one.
  const [pending, setPending] = usePending<Card>(`${dealKey} ${count} ${myTurn}`);
  // With 13 cards of 80 in a room of 600, fanStep gets 560 and keeps 16 of it free: (544 - 80) /
  // 12 is about 38.7, less than the usual 0.62 * 80 = 49.6, so the cards move closer together.
  const step = fanStep(count, cardWidth, width - MARGIN);
  const play = (card: Card) => {
    setPending(card);
    onPlay(card);
  };
  // The fan is as wide as all steps and one whole card. Its height is that of a card, 1.4 widths,
  // and the drop of the first one, as the outermost cards hang lowest: with 13 cards 0.42 * 6² =
  // 15.12 pixels. The keys join deal and card, so cards that stay in the hand keep their elements
  // when another is played.
  return (
    <div ref={room} className="hand">
      {width > 0 && (
        <div
          role="group"
          aria-label={translate('Elindeki kartlar')}
          className="fan"
          style={{
            width: step * (count - 1) + cardWidth,
            height: 1.4 * cardWidth + fanPlace(0, count).drop,
          }}
        >
          {cards.map((card, index) => (
            <HandCard
              key={`${dealKey} ${card}`}
              code={card}
              index={index}
              left={step * index}
              {...fanPlace(index, count)}
              cardWidth={cardWidth}
              playable={myTurn && !pending && legal.includes(card)}
              dim={myTurn && !legal.includes(card)}
              pending={card === pending}
              onPlay={() => play(card)}
            />
          ))}
        </div>
      )}
    </div>
  );
}

interface HandCardProps {
  code: Card;
  index: number;
  left: number;
  drop: number;
  tilt: number;
  cardWidth: number;
  /**
   * Legal, on my turn, and with no other card pending. Otherwise the button is disabled.
   */
  playable: boolean;
  /**
   * Only on my turn, for cards that aren't legal. A pending card doesn't dim the others, so this
   * isn't the opposite of playable.
   */
  dim: boolean;
  pending: boolean;
  onPlay(): void;
}

/**
 * Times the index, so the cards set off one after another: the first with 0, the thirteenth with
 * 12 * 38 = 456.
 */
const DEAL_DELAY = 38;

function HandCard({
  code,
  index,
  left,
  drop,
  tilt,
  cardWidth,
  playable,
  dim,
  pending,
  onPlay,
}: HandCardProps) {
  const ref = useRef<HTMLSpanElement>(null);
  // The cards come from the place marked 'trick' in the middle of the table, which TrickCentre
  // renders even when no card lies there.
  useDealIn(ref, (card) => markedOnTable(card, 'trick'), { delay: DEAL_DELAY * index });
  return (
    // It flies straight: only what lies in it is tilted.
    <span ref={ref} style={{ left, top: drop }}>
      <button
        type="button"
        aria-label={translate('{card} oyna', { card: cardName(code) })}
        disabled={!playable}
        className={joinClassNames({ playable, pending })}
        style={{ rotate: `${tilt}deg` }}
        onClick={onPlay}
      >
        <PlayingCard code={code} width={cardWidth} dim={dim} />
      </button>
    </span>
  );
}
