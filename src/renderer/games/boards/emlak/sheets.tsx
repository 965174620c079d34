/** The deed of a square, and all that I own. */
import { Crown, HousePlus } from 'lucide-react';
import {
  EMLAK_BOARD,
  groupSquares,
  HOTEL,
  mortgageValue,
  unmortgageCost,
} from '../../../../domain/games/emlak-board.ts';
import type { EmlakManageEntry, EmlakState } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import type { Act } from '../../kit/index.ts';
import { DeedCard, DeedPriceTable, EmlakBigButton, EmlakSheet, SeatText, variables } from './blocks.tsx';
import { BankruptButton } from './EmlakActionPanel.tsx';
import { emlakSquareName, formatLira, groupColor, groupName, PAWN_COLORS } from './names.ts';

interface ManageButtonsProps {
  /** What can be done now; without it nothing. */
  m: EmlakManageEntry | undefined;
  sq: number;
  act: Act;
  small?: boolean;
}

/**
 * Which buttons work is decided by `m` alone, while the prices in the tooltips are worked out here
 * from the board's own table. With `m` undefined the buttons stay in place, prices and all, but
 * disabled. A click sends one act with the op and the square and changes nothing locally; the new
 * look comes with the next state.
 */
function ManageButtons({ m, sq, act, small }: ManageButtonsProps) {
  // `sq` must be a square of the board, since the lookup is asserted. `house` is the price of one
  // house and is shown for cities alone; a sale gives half of it, so a house of 1000 reads 1000 to
  // build and +500 to sell.
  const { kind, house = 0 } = EMLAK_BOARD[sq]!;
  // One button serves both directions. The op here and the label and tooltip below hang on the
  // same flag, so a click sends what the button says.
  const mortgage = m?.unmortgage ? 'unmortgage' : 'mortgage';
  return (
    <span className={joinClassNames('manage', small && 'small')}>
      {kind === 'city' && (
        <>
          <Tooltip label={translate('Ev yap ({n})', { n: formatLira(house) })}>
            <button
              type="button"
              className="build"
              disabled={!m?.build}
              onClick={() => act({ op: 'build', sq })}
            >
              <HousePlus size={14} aria-hidden />
              {translate('Ev')}
            </button>
          </Tooltip>
          <Tooltip label={translate('Bina sat (+{n})', { n: formatLira(house / 2) })}>
            <button type="button" disabled={!m?.sell} onClick={() => act({ op: 'sell', sq })}>
              {translate('Sat')}
            </button>
          </Tooltip>
        </>
      )}
      <Tooltip
        label={
          m?.unmortgage
            ? translate('İpoteği kaldır (−{n})', { n: formatLira(unmortgageCost(sq)) })
            : translate('İpotek et (+{n})', { n: formatLira(mortgageValue(sq)) })
        }
      >
        <button
          type="button"
          disabled={!m?.mortgage && !m?.unmortgage}
          onClick={() => act({ op: mortgage, sq })}
        >
          {m?.unmortgage ? translate('Kurtar') : translate('İpotek')}
        </button>
      </Tooltip>
    </span>
  );
}

interface SquareSheetProps {
  s: EmlakState;
  sq: number;
  act: Act;
  onClose(): void;
}

/**
 * Opens for squares that are owned, free or not for sale at all. The buttons come only to the
 * owner while the game is being played; if `manage` has no entry for the square, they come
 * disabled. Without an owner the index -1 finds no pawn colour, and the stripe turns transparent.
 */
export function SquareSheet({ s, sq, act, onClose }: SquareSheetProps) {
  const { me, phase } = s;
  // A square may have no entry in `board`; the defaults then read as no owner, no mortgage and no
  // rent. `r` is money for most kinds, but for a company it is the number the dice are multiplied
  // by.
  const { o: owner = null, m: isMortgaged = false, r: rent = 0 } = s.board[sq] ?? {};
  // An onlooker's seat is null as well. Without the first test null would equal null, and the
  // onlooker would pass for the owner of each free square.
  const isMine = owner !== null && owner === me.seat;
  return (
    <EmlakSheet label={emlakSquareName(s.map, sq)} onClose={onClose}>
      <DeedCard map={s.map} sq={sq} />
      <DeedPriceTable sq={sq} />
      <p className="owner" style={variables({ '--owner': PAWN_COLORS[owner ?? -1] ?? 'transparent' })}>
        {owner === null ? (
          translate('Sahibi yok')
        ) : (
          <>
            <i />
            <span>
              {isMine
                ? translate('Senin')
                : translateRich('Sahibi: {name}', { name: <SeatText s={s} seat={owner} /> })}
            </span>
            <b>
              {isMortgaged
                ? translate('İpotekli')
                : EMLAK_BOARD[sq]!.kind === 'company'
                  ? translate('Kira: zar × {n}', { n: rent })
                  : translate('Kira: {n}', { n: formatLira(rent) })}
            </b>
          </>
        )}
      </p>
      {isMine && phase === 'playing' && (
        <ManageButtons m={me.manage?.find((entry) => entry.sq === sq)} sq={sq} act={act} />
      )}
    </EmlakSheet>
  );
}

interface PortfolioSheetProps {
  s: EmlakState;
  act: Act;
  onClose(): void;
  /** Opens a square's deed. */
  onDeed(sq: number): void;
}

/**
 * The list is built from `me.manage`, one row for each entry, gathered into a section per group.
 * The debt bar comes only when the step is 'debt' and the turn is this player's; paying stays
 * disabled until `me.can.pay_debt` allows it. A click on a name goes to `onDeed`, and the rows
 * carry the same buttons as the deed.
 */
export function PortfolioSheet({ s, act, onClose, onDeed }: PortfolioSheetProps) {
  const { me, board, seats, debt, step, turn, phase } = s;
  // An onlooker has no seat: index -1 finds nothing, and both sums fall back to zero.
  const { cash = 0, worth = 0 } = seats[me.seat ?? -1] ?? {};
  const manage = me.manage ?? [];
  // The Set keeps one of each group, and squares without a group gather under 0. The comparison is
  // needed because a bare sort orders numbers as text, 10 before 2. Squares of groups 3, 1 and 3
  // give the sections 1 and 3.
  const groups = [...new Set(manage.map(({ sq }) => EMLAK_BOARD[sq]!.group ?? 0))].toSorted((a, b) => a - b);
  // Looks at the owners on the board and not at `manage`. One square of the group with another
  // owner, or with no entry, is enough to withhold the crown.
  const isWhole = (group: number) => groupSquares(group).every((sq) => board[sq]?.o === me.seat);
  return (
    <EmlakSheet label={translate('Mülklerim')} onClose={onClose}>
      <header>
        <h3>{translate('Mülklerim')}</h3>
        <b>{formatLira(cash)}</b>
        <small>{translate('servet {n}', { n: formatLira(worth) })}</small>
      </header>
      {step === 'debt' && turn === me.seat && debt && (
        <div className="owed">
          <b>{translate('Borç: {n}', { n: formatLira(debt.amount) })}</b>
          <BankruptButton act={act} />
          <EmlakBigButton disabled={!me.can?.pay_debt} onClick={() => act({ op: 'pay_debt' })}>
            {translate('Öde')}
          </EmlakBigButton>
        </div>
      )}
      {!manage.length && (
        <p className="note">
          {translate('Henüz mülkün yok. Sahipsiz bir kareye gelince satın alabilirsin.')}
        </p>
      )}
      {groups.map((group) => (
        <section key={group} style={variables({ '--group': groupColor(group) })}>
          <h4>
            {groupName(group)}
            {group < 8 && isWhole(group) && (
              <Crown size={14} role="img" aria-label={translate('Grubun hepsi sende')} />
            )}
          </h4>
          {manage
            .filter(({ sq }) => (EMLAK_BOARD[sq]!.group ?? 0) === group)
            .map((m) => (
              <div key={m.sq} className="row">
                <button
                  type="button"
                  className={joinClassNames('name', board[m.sq]?.m && 'off')}
                  onClick={() => onDeed(m.sq)}
                >
                  <b>{emlakSquareName(s.map, m.sq)}</b>
                  <small>{holdingLine(s, m.sq)}</small>
                </button>
                <ManageButtons m={m} sq={m.sq} act={act} small />
              </div>
            ))}
        </section>
      ))}
      {phase === 'playing' && turn !== me.seat && (
        <p className="note">{translate('Bina ve ipotek işlemleri kendi sıranda yapılır.')}</p>
      )}
    </EmlakSheet>
  );
}

/**
 * The small line under a name. A mortgaged square ends early with what it costs to redeem, so
 * neither buildings nor rent are told for it. Otherwise it joins buildings and earnings: level 3
 * on a city gives "3 ev", a dot, and the rent.
 */
function holdingLine({ board }: EmlakState, sq: number): string {
  const { l: level = 0, m: isMortgaged = false, r: rent = 0 } = board[sq] ?? {};
  if (isMortgaged) return translate('İpotekli · kurtarma {n}', { n: formatLira(unmortgageCost(sq)) });
  const buildings =
    level >= HOTEL ? translate('Otel') : level ? translate('{n} ev', { n: level }) : translate('Bina yok');
  // A company's `r` multiplies the dice and is no sum of money, so it is printed bare: 4 gives
  // "zar × 4".
  const earns =
    EMLAK_BOARD[sq]!.kind === 'company'
      ? translate('zar × {n}', { n: rent })
      : translate('kira {n}', { n: formatLira(rent) });
  return `${buildings} · ${earns}`;
}
