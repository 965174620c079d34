import { ArrowDownRight, Columns2, Columns3 } from 'lucide-react';
import type { Okey101State } from '../../../../domain/games/okey.ts';
import { isPair, meldValue, type Tile } from '../../../../domain/games/okey-tiles.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button, IconButton, Tooltip } from '../../../shell/kit/index.ts';
import { tileLabel } from './tile-names.ts';

interface Okey101ActionBarProps {
  state: Okey101State;
  hand: readonly Tile[];
  /** As they lie on the rack. */
  groups: readonly Tile[][];
  canPlay: boolean;
  selected: Tile | undefined;
  onRuns(): void;
  onPairs(): void;
  onOpen(melds: readonly Tile[][]): void;
  onOpenPairs(pairs: readonly Tile[][]): void;
  onMeld(groups: readonly Tile[][]): void;
  onDiscard(tile: Tile): void;
}

export function Okey101ActionBar({
  state: { me, rules },
  hand,
  groups,
  canPlay,
  selected,
  onRuns,
  onPairs,
  onOpen,
  onOpenPairs,
  onMeld,
  onDiscard,
}: Okey101ActionBarProps) {
  const melds = groups.filter((group) => meldValue(group) !== null);
  const pairs = groups.filter(isPair);
  const sum = melds.reduce((points, meld) => points + meldValue(meld)!, 0);
  // One tile stays to be thrown, and one from the side has to lie on the table.
  const keepsOne = (laid: readonly Tile[][]) => hand.length > laid.flat().length;
  const usesTaken = (laid: readonly Tile[][]) =>
    typeof me.taken !== 'number' || laid.flat().some(({ i }) => i === me.taken);
  const canLay = (laid: readonly Tile[][]) => keepsOne(laid) && usesTaken(laid);
  const usable = me.opened === 'pairs' ? pairs : melds;
  const isOkeyTooEarly = Boolean(selected?.j) && hand.some((tile) => !tile.j);
  return (
    <div className="game-bar okey-tools">
      <IconButton label={translate('Seri diz')} onClick={onRuns}>
        <Columns3 size={18} aria-hidden />
      </IconButton>
      <IconButton label={translate('Çift diz')} onClick={onPairs}>
        <Columns2 size={18} aria-hidden />
      </IconButton>
      <span className="grow" />
      {canPlay && !me.opened && pairs.length >= 2 && (
        <Button
          size="sm"
          variant="secondary"
          disabled={pairs.length < rules.pairs_min || !canLay(pairs)}
          onClick={() => onOpenPairs(pairs)}
        >
          {translate('Çift aç · {n}/{m}', { n: pairs.length, m: rules.pairs_min })}
        </Button>
      )}
      {canPlay && !me.opened && (
        <Button size="sm" disabled={sum < rules.open_min || !canLay(melds)} onClick={() => onOpen(melds)}>
          {translate('Elini aç · {n}/{m}', { n: sum, m: rules.open_min })}
        </Button>
      )}
      {canPlay && me.opened && usable.length > 0 && (
        <Button size="sm" variant="secondary" disabled={!keepsOne(usable)} onClick={() => onMeld(usable)}>
          {translate('İndir ({n})', { n: usable.length })}
        </Button>
      )}
      {canPlay && (
        <Tooltip label={discardTip(selected, isOkeyTooEarly)}>
          <Button
            size="sm"
            className="throw"
            disabled={!selected || isOkeyTooEarly || typeof me.taken === 'number'}
            onClick={() => selected && onDiscard(selected)}
          >
            <ArrowDownRight size={16} aria-hidden />
            {translateWithContext('okey', 'At')}
          </Button>
        </Tooltip>
      )}
    </div>
  );
}

function discardTip(selected: Tile | undefined, isOkeyTooEarly: boolean): string {
  if (isOkeyTooEarly) return translate('Okey ancak son taş olarak atılır');
  return selected
    ? translate('{tile} at', { tile: tileLabel(selected) })
    : translate('Atmak için bir taş seç ya da köşeye sürükle');
}
