/*
 * Draws the tools beside my rack: two buttons that arrange the tiles, one to show the indicator's
 * twin, and the buttons to finish and to throw. It keeps no state of its own; the parent hands in
 * the chosen tile, the possible finish and the hint, and carries out what the callbacks report.
 * The same values decide both whether a button is enabled and what its tooltip says, so the two
 * have to change together.
 */
import { Columns2, Columns3 } from 'lucide-react';
import type { OkeyState } from '../../../../domain/games/okey-normal.ts';
import type { FinishOption, Tile } from '../../../../domain/games/okey-tiles.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button, IconButton, Tooltip } from '../../../shell/kit/index.ts';
import { tileLabel } from '../okey/tile-names.ts';

/** Which arrangement would let the hand finish. */
export type ReadyHint = 'runs' | 'pairs' | null;

interface ClassicOkeyActionBarProps {
  state: OkeyState;
  canPlay: boolean;
  /**
   * Undefined while no tile is chosen, which disables the throw button.
   */
  selected: Tile | undefined;
  /** What "Bitir" does. */
  option: FinishOption | undefined;
  /**
   * The parent looks for a hint only when there is no option, so the two are not set together. It
   * marks the arranging button that would help.
   */
  hint: ReadyHint;
  onRuns(): void;
  onPairs(): void;
  onShow(): void;
  onFinish(): void;
  onDiscard(): void;
}

/**
 * The finish and throw buttons exist only while canPlay holds, but arranging is possible at any
 * time. A tile with j can be chosen yet not thrown here; it leaves the hand only through a finish.
 * The multiplier is printed from 2 upwards, so mult 4 reads "Bitir ×4" and mult 1 just "Bitir".
 */
export function ClassicOkeyActionBar({
  state: { me, rules },
  canPlay,
  selected,
  option,
  hint,
  onRuns,
  onPairs,
  onShow,
  onFinish,
  onDiscard,
}: ClassicOkeyActionBarProps) {
  return (
    <div className="game-bar okey-tools">
      <IconButton
        label={translate('Seri diz')}
        className={joinClassNames(hint === 'runs' && 'suggested')}
        onClick={onRuns}
      >
        <Columns3 size={18} aria-hidden />
      </IconButton>
      <IconButton
        label={translate('Çift diz')}
        className={joinClassNames(hint === 'pairs' && 'suggested')}
        onClick={onPairs}
      >
        <Columns2 size={18} aria-hidden />
      </IconButton>
      {me.can_show && (
        <Tooltip
          label={translate('Göstergenin eşi elinde: diğerleri {n} puan düşer', { n: rules.indicator })}
        >
          <Button size="sm" variant="secondary" className="suggested" onClick={onShow}>
            {translate('Göstergeyi göster')}
          </Button>
        </Tooltip>
      )}
      <span className="grow" />
      {canPlay && (
        <>
          {hint && <span className="mine">{translate('Elin bitiyor!')}</span>}
          <Tooltip label={finishTip(option, hint)}>
            <Button
              size="sm"
              variant={option ? 'primary' : 'secondary'}
              disabled={!option}
              onClick={onFinish}
            >
              {option && option.mult > 1
                ? translate('Bitir ×{n}', { n: option.mult })
                : translateWithContext('okey', 'Bitir')}
            </Button>
          </Tooltip>
          <Tooltip label={discardTip(selected)}>
            <Button
              size="sm"
              variant="secondary"
              className="throw"
              disabled={!selected || Boolean(selected.j)}
              onClick={onDiscard}
            >
              {translateWithContext('okey', 'At')}
            </Button>
          </Tooltip>
        </>
      )}
    </div>
  );
}

/**
 * A possible finish comes first and names the tile it would throw, for example "Bitir ×2 · Sarı 5
 * at". Otherwise the hint names the button to press first, and without one the general rule is
 * told.
 */
function finishTip(option: FinishOption | undefined, hint: ReadyHint): string {
  if (option) {
    const tile = tileLabel(option.tile);
    return option.mult > 1
      ? translate('Bitir ×{n} · {tile} at', { n: option.mult, tile })
      : translate('Bitir · {tile} at', { tile });
  }
  if (hint === 'runs') return translate('Elin bitebilir: önce Seri diz');
  if (hint === 'pairs') return translate('Elin bitebilir: önce Çift diz');
  return translate('Bitirmek için 14 taşı seri, per ya da 7 çift olarak diz');
}

/**
 * Follows the disabled rule of the throw button: no tile, then the okey, and only then a tile that
 * can go.
 */
function discardTip(selected: Tile | undefined): string {
  if (!selected) return translate('Atmak için bir taş seç ya da köşeye sürükle');
  return selected.j
    ? translate('Okey ancak bitirirken atılır')
    : translate('{tile} at', { tile: tileLabel(selected) });
}
