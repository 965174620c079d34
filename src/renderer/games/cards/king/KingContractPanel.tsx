/*
 * Lets the player whose choice it is pick the contract of the coming hand. A penalty is sent at
 * once, while a trump game first swaps the panel for the suit picker and is sent together with the
 * suit. That step lives only in local state, so going back sends nothing.
 */
import { ArrowLeft } from 'lucide-react';
import { useState } from 'react';
import { KING_CONTRACTS, type KingState } from '../../../../domain/games/king.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton } from '../../../shell/kit/index.ts';
import type { Act } from '../../kit/index.ts';
import { TrumpPicker } from '../trick/index.ts';
import { ContractChip, contractName, contractScoreText } from './contracts.tsx';

/** The games that I may choose, then the suit of a trump game. */
export function KingContractPanel({ state, act }: { state: KingState; act: Act }) {
  const [isPickingTrump, setPickingTrump] = useState(false);
  const { seats, me, limits, used } = state;
  // The assertions presuppose a viewer who has a seat.
  const { koz_left: kozLeft, ceza_left: penaltiesLeft } = seats[me.seat!]!;
  if (isPickingTrump) {
    return (
      <TrumpPicker
        title={translate('Koz rengini seç')}
        back={
          <IconButton label={translate('Geri')} onClick={() => setPickingTrump(false)}>
            <ArrowLeft size={18} aria-hidden />
          </IconButton>
        }
        onPick={(trump) => act({ op: 'choose', game: 'koz', trump })}
      />
    );
  }
  return (
    <div className="glass choose">
      <header>
        <h3>{translate('Oyununu seç')}</h3>
        <small>{translate('Koz hakkın {k} · Ceza hakkın {c}', { k: kozLeft, c: penaltiesLeft })}</small>
      </header>
      <div>
        {KING_CONTRACTS.map((game) => {
          // Trump games are limited per player, penalties by a count shared by the whole table.
          // With a limit of 2 and one use, 1 is left; a game missing from `used` counts as unused.
          // The number is just shown: whether the button works depends on `me.choices`.
          const left = game === 'koz' ? kozLeft : Math.max(0, limits.per_game - (used[game] ?? 0));
          return (
            <button
              key={game}
              type="button"
              disabled={!me.choices?.includes(game)}
              className={joinClassNames(game === 'koz' && 'koz')}
              onClick={() => (game === 'koz' ? setPickingTrump(true) : act({ op: 'choose', game }))}
            >
              <b>
                <ContractChip g={game} size={26} />
                {contractName(game)}
              </b>
              <small>
                {contractScoreText(game)} · {translate('{n} kaldı', { n: left })}
              </small>
            </button>
          );
        })}
      </div>
    </div>
  );
}
