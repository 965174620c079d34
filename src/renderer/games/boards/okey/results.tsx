/** The cards over the table when a hand or a game is over. */
import type { ReactNode } from 'react';
import type { OkeySeatBase } from '../../../../domain/games/okey-normal.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { useCountdown, usePlayerInfo } from '../../kit/index.ts';
import { TileRow } from './DiscardSlot.tsx';
import { StarIcon } from './OkeyTile.tsx';

/**
 * Both result cards of the classic table, for a hand and for a whole game, put their header and
 * table inside this one frame.
 */
export const ResultCardFrame = ({ children }: { children: ReactNode }) => (
  <div className="glass okey-result">{children}</div>
);

interface HandEndHeaderProps {
  hand: string;
  title: string;
  deadlineAt: number | null;
}

export function HandEndHeader({ hand, title, deadlineAt }: HandEndHeaderProps) {
  // The line below is hidden only when this is null, so a countdown that stands at 0 is still
  // shown.
  const seconds = useCountdown(deadlineAt);
  return (
    <header>
      <div>
        <small>{hand}</small>
        <h3>{title}</h3>
      </div>
      {seconds !== null && <small>{translate('Yeni el {n} sn', { n: seconds })}</small>}
    </header>
  );
}

interface GameEndHeaderProps {
  title: string;
  rule: string;
}

export const GameEndHeader = ({ title, rule }: GameEndHeaderProps) => (
  <header className="game-end">
    <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
    <h3>{title}</h3>
    <small>{rule}</small>
  </header>
);

export interface ResultCell {
  text: string | number;
  /**
   * It may be false so that a caller can write a condition directly, as in total <= 0 && 'warn'.
   */
  tone?: 'gold' | 'warn' | false;
}

/**
 * The cells of a row match heads by position. The heads also serve as React keys, so two columns
 * must not share a text.
 */
interface ResultTableProps {
  heads: readonly string[];
  rows: readonly { seat: OkeySeatBase; mine: boolean; finisher?: boolean; cells: readonly ResultCell[] }[];
  /** What the tiles under a name are. */
  tilesLabel: string;
  tileWidth: number;
}

/**
 * The finisher gets a star in place of tiles. Others show their remaining tiles under the name, if
 * the seat has a hand and it is not empty. Rows are keyed by seat.user, which must be unique in
 * one table.
 */
export const ResultTable = ({ heads, rows, tilesLabel, tileWidth }: ResultTableProps) => (
  <table>
    <thead>
      <tr>
        <th>{translate('Oyuncu')}</th>
        {heads.map((head) => (
          <th key={head}>{head}</th>
        ))}
      </tr>
    </thead>
    <tbody>
      {rows.map(({ seat, mine, finisher, cells }) => (
        <tr key={seat.user} className={joinClassNames(mine && 'mine')}>
          <th scope="row">
            <PlayerName userId={seat.user} />
            {finisher && <StarIcon size={10} fill="#d6a83c" />}
            {!finisher && seat.hand && seat.hand.length > 0 && (
              <TileRow tiles={seat.hand} width={tileWidth} label={tilesLabel} />
            )}
          </th>
          {cells.map(({ text, tone }, column) => (
            <td key={heads[column]} className={joinClassNames(tone)}>
              {text}
            </td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);

/**
 * A component of its own because usePlayerInfo is a hook: called inside the map over rows, the
 * number of hook calls would change with the number of rows.
 */
const PlayerName = ({ userId }: { userId: string }) => (
  <span className="name">{usePlayerInfo(userId).name}</span>
);
