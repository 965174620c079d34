/*
 * Chooses what a battleship table shows by its phase: the lobby, the editor for placing ships, or
 * the two seas with the shots. Under the table a bar tells what is going on and holds the clock
 * and the seat button. State comes in as `game`, and moves go out through one `act` bound to the
 * channel, which is passed down.
 */
import type { AmiralState } from '../../../../domain/games/amiral.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  actIn,
  FeltTable,
  GameLobby,
  type GameViewProps,
  SeatButton,
  SecondsLeft,
  usePlayerInfo,
} from '../../kit/index.ts';
import './amiral.css';
import { FiringView } from './FiringView.tsx';
import { FleetPlacementEditor } from './FleetPlacementEditor.tsx';
import { ShipIcon } from './ships.tsx';
import { useBattleshipSounds } from './use-battleship-sounds.ts';

export function BattleshipView({ channelId, game, wide }: GameViewProps<AmiralState>) {
  const { state: s, deadlineAt } = game;
  const { phase, me } = s;
  const act = actIn(channelId);
  // It stands above the return for the lobby because hooks must run in the same order on every
  // render.
  useBattleshipSounds(s);
  if (phase === 'lobby') return <BattleshipLobby s={s} act={act} />;
  // Only somebody with a seat gets the editor. A spectator sees both seas while the ships are
  // being placed, and the end of the game stays in the same view as the firing.
  return (
    <>
      <FeltTable className="water sea-table">
        {phase === 'placing' && me.seat !== null ? (
          <FleetPlacementEditor s={s} me={me.seat} act={act} wide={wide} deadlineAt={deadlineAt} />
        ) : (
          <FiringView s={s} act={act} wide={wide} deadlineAt={deadlineAt} />
        )}
      </FeltTable>
      <BattleshipStatusBar s={s} deadlineAt={deadlineAt} act={act} />
    </>
  );
}

interface BattleshipStatusBarProps {
  s: AmiralState;
  deadlineAt: number | null;
  act: Act;
}

function BattleshipStatusBar({ s, deadlineAt, act }: BattleshipStatusBarProps) {
  const { phase } = s;
  // The seconds are hidden once the game is over, while the seat button stays.
  const isOver = phase === 'game_end';
  return (
    <div className="game-bar">
      <StatusText s={s} />
      {!isOver && <SecondsLeft deadlineAt={deadlineAt} />}
      <span className="grow" />
      <SeatButton state={s} act={act} leaveLabel={translate('Masadan kalk (koltuk bilgisayara geçer)')} />
    </div>
  );
}

function StatusText({ s: { phase, seats, turn, me, last } }: { s: AmiralState }) {
  // The name is looked up before the returns below, as a hook may not be skipped, even where the
  // text does not use it.
  const { name } = usePlayerInfo((turn !== null && seats[turn]?.user) || '');
  if (phase === 'placing') return <span className="line">{translate('Gemiler diziliyor')}</span>;
  if (phase === 'game_end') return <span className="line">{translate('Oyun bitti')}</span>;
  // Null is tested first: with no turn and no seat the two would be equal, and a spectator would
  // be asked to fire.
  if (turn === null || turn !== me.seat) {
    return <span className="line">{translate('{name} nişan alıyor', { name })}</span>;
  }
  // `last.seat` is who fired. If that was me, it was a hit and it is still my turn, the text asks
  // for another shot.
  return (
    <span className="line mine">
      {last?.hit && last.seat === me.seat
        ? translate('İsabet! Yeniden ateş et')
        : translate('Sıra sende: ateş et')}
    </span>
  );
}

/**
 * The texts spell out the size of the sea and the fleet, five ships with 5 + 4 + 3 + 3 + 2 = 17
 * cells. They are not derived from the state, so a change of the rules has to be made here too.
 */
const BattleshipLobby = ({ s, act }: { s: AmiralState; act: Act }) => (
  <GameLobby
    state={s}
    act={act}
    className="water"
    art={<ShipIcon len={5} height={22} />}
    title={translate('AMİRAL BATTI')}
    subtitle={translate('2 kişi · 10×10 deniz, 5 gemi')}
    least={{ count: 2, text: translate('İki oyuncu gerekiyor.') }}
    rules={[
      translate(
        'Gemilerini diz: 1 uçak gemisi (5), 1 savaş gemisi (4), 2 kruvazör (3), 1 muhrip (2). Gemiler birbirine değemez.',
      ),
      translate('Sırayla rakibin denizine ateş et. İsabet ettiren yeniden atar, ıskalayınca sıra geçer.'),
      translate('Batan geminin çevresi kendiliğinden boş işaretlenir. Bütün gemileri ilk batıran kazanır.'),
    ]}
  />
);
