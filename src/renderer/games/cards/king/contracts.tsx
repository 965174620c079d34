/** The seven games of king. */
import { Crown } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import type { Suit } from '../../../../domain/games/cards.ts';
import type { KingContract } from '../../../../domain/games/king.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { SuitIcon } from '../trick/index.ts';

/**
 * Typed as a full Record, so a new contract does not compile until it has a name here and a score
 * text below.
 */
const NAMES: Record<KingContract, TextKey> = {
  koz: 'Koz',
  el_almaz: 'El almaz',
  kupa: 'Kupa almaz',
  erkek: 'Erkek almaz',
  kiz: 'Kız almaz',
  rifki: 'Rıfkı',
  son_iki: 'Son iki',
};

/**
 * These texts are for display and calculate nothing; they have to be kept in step with the scoring
 * rules by hand.
 */
const SCORES: Record<KingContract, TextKey> = {
  koz: 'Her el +50',
  el_almaz: 'Her el −50',
  kupa: 'Her kupa −30',
  erkek: 'Her papaz ve vale −60',
  kiz: 'Her kız −100',
  rifki: 'Kupa papazı −320',
  son_iki: 'Son iki elin her biri −180',
};

/**
 * Translation happens at each call, not once on loading, so the tables above hold just the keys.
 */
export const contractName = (game: KingContract): string => translate(NAMES[game]);
export const contractScoreText = (game: KingContract): string => translate(SCORES[game]);

interface ContractChipProps {
  g: KingContract;
  trump?: Suit | null;
  size?: number;
}

/**
 * Hidden from screen readers, so the contract's name has to be given beside it or in a title.
 */
export const ContractChip = ({ g, trump = null, size = 24 }: ContractChipProps) => (
  <span
    aria-hidden
    className={joinClassNames('contract-chip', g === 'koz' && 'koz')}
    style={{ '--size': `${size}px` } as CSSProperties}
  >
    {markOf(g, trump, size)}
  </span>
);

/**
 * Marks scale with the chip: a trump suit at size 28 is drawn at 17.36. A trump game without a
 * suit yet, as in the choice panel, gets a crown.
 */
function markOf(game: KingContract, trump: Suit | null, size: number): ReactNode {
  switch (game) {
    case 'koz':
      return trump ? <SuitIcon suit={trump} size={0.62 * size} /> : <Crown size={0.58 * size} />;
    case 'el_almaz':
      return translate('EL');
    case 'kupa':
      return <SuitIcon suit="h" size={0.6 * size} />;
    case 'erkek':
      // The letters are those of the kings and jacks that cost points in this contract.
      return 'KJ';
    case 'kiz':
      return 'Q';
    case 'rifki':
      return (
        <>
          K<SuitIcon suit="h" size={0.4 * size} />
        </>
      );
    case 'son_iki':
      return '2';
  }
}
