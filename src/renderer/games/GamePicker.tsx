/*
 * Lists the games that can be opened, in groups, and hands the chosen kind to `onPick`. Groups,
 * order and entries all come from the registry, so a game is added there and not here.
 */
import type { GameKind } from '../../domain/records.ts';
import { joinClassNames } from '../core/classes.ts';
import { translate } from '../core/translate.ts';
import { FeltTable } from './kit/FeltTable.tsx';
import { gameCatalog, type GameCatalogEntry, gameKindOrder, PICKER_GROUPS } from './registry.ts';

interface GamePickerProps {
  onPick(kind: GameKind): void;
  wide: boolean;
}

/** Opens a table for everybody in the channel. */
export const GamePicker = ({ onPick, wide }: GamePickerProps) => (
  <div className={joinClassNames('game-picker', wide && 'wide')}>
    <p>{translate('Kanaldakilerle bir masa aç. Yayını izlerken oynanır; fişler sanaldır.')}</p>
    {PICKER_GROUPS.map(({ id, label }) => {
      // The outer loop goes over the order, so that decides the place inside a group. A kind
      // without a catalog entry adds nothing, and an entry whose kind is not in the order is not
      // shown.
      const games = gameKindOrder.flatMap((kind) =>
        gameCatalog.filter((game) => game.kind === kind && game.group === id),
      );
      return (
        <section key={id} aria-label={translate(label)}>
          <h3>{translate(label)}</h3>
          <div>
            {games.map((game) => (
              <Entry key={game.kind} game={game} onPick={() => onPick(game.kind)} />
            ))}
          </div>
        </section>
      );
    })}
  </div>
);

/**
 * The `aria-label` replaces the whole content as the button's name, so the preview is not read
 * out.
 */
const Entry = ({ game, onPick }: { game: GameCatalogEntry; onPick(): void }) => (
  <button
    type="button"
    aria-label={translate('{name} masası aç', { name: translate(game.title) })}
    title={translate(game.blurb)}
    onClick={onPick}
  >
    <FeltTable>
      <game.Preview />
    </FeltTable>
    <span className="about">
      <strong>{translate(game.title)}</strong>
      <small>{translate(game.players)}</small>
      <span>{translate(game.blurb)}</span>
    </span>
  </button>
);
