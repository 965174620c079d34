/*
 * Puts the whole game on screen: the lobby before play, then the felt with opponents, pile and
 * hand, and a bar below it with the turn and its buttons. Data runs one way: the game state comes
 * in through props and is passed down, and what the player does leaves as an op through act. The
 * table keeps no copy of the rules; whether drawing or passing is possible is read from the state.
 * Locally it holds just what the display needs, such as the measured height and the cards in
 * flight.
 */
import { Layers } from 'lucide-react';
import { useRef } from 'react';
import type { RenkState } from '../../../../domain/games/renk.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import {
  type Act,
  BurstText,
  FeltTable,
  GameLobby,
  gameSoundRecipes,
  type GameTableProps,
  type GameViewProps,
  LobbyOrTable,
  OptionToggleGroup,
  SeatButton,
  seatsInOrder,
  SecondsLeft,
  TurnText,
  useLiveAfterMount,
  useSize,
} from '../../kit/index.ts';
import { DrawFlight, useDrawFlights } from './flights.tsx';
import { cardWidths, OPPONENT_LAYOUTS } from './layout.ts';
import './renk.css';
import { RenkCentre } from './RenkCentre.tsx';
import { RenkHand } from './RenkHand.tsx';
import { RenkPreview } from './RenkPreview.tsx';
import { RenkGameEnd, RenkRoundEnd } from './RenkResults.tsx';
import { CatchButton, RenkSeatPlate } from './RenkSeats.tsx';
import { renkBurst, useRenkSounds } from './use-renk-sounds.ts';

export function RenkView(props: GameViewProps<RenkState>) {
  // Called above the switch between lobby and table, so it stays mounted when one takes the place
  // of the other.
  useRenkSounds(props.game.state);
  return <LobbyOrTable {...props} Lobby={RenkLobby} Table={RenkTable} />;
}

function RenkTable({ game, act, wide }: GameTableProps<RenkState>) {
  const { state, deadlineAt } = game;
  const { phase, seats, me } = state;
  const live = useLiveAfterMount();
  const { flights, endFlight } = useDrawFlights(state);
  const burst = renkBurst(state);
  // Seat numbers, beginning with mine, or with the first taken seat for a spectator. With seats 1,
  // 2, 3 and 5 taken and me on 3 this is 3, then 5, 1 and 2 around the table.
  const [bottom, ...others] = seatsInOrder(state);
  // Layouts exist for 1 to 5 opponents. With none this is undefined, but then there is nobody to
  // look up a place for either.
  const places = OPPONENT_LAYOUTS[others.length];
  // Decides what lies at the bottom: a hand for somebody seated, a plate without a place for a
  // spectator.
  const mine = me.seat === null ? null : seats[me.seat];
  const felt = useRef<HTMLDivElement>(null);
  const { height } = useSize(felt);
  // Card sizes follow the measured felt. A height of 500 gives a hand width of 75 on a wide table
  // and 60 on a narrow one, and the pile takes 0.9 of that.
  const cards = cardWidths(height, wide);
  return (
    <>
      <FeltTable ref={felt} className={joinClassNames('renk', wide && 'wide')}>
        <div className="round-table">
          {others.map((index, place) => (
            <RenkSeatPlate
              key={index}
              index={index}
              seat={seats[index]!}
              place={places![place]!}
              state={state}
              deadlineAt={deadlineAt}
            />
          ))}
          <RenkCentre state={state} width={cards.pile} live={live} act={act} />
          <CatchButton state={state} act={act} />
        </div>
        {mine ? (
          <RenkHand
            state={state}
            seat={mine}
            width={cards.hand}
            deadlineAt={deadlineAt}
            live={live}
            act={act}
          />
        ) : (
          bottom !== undefined && (
            <RenkSeatPlate index={bottom} seat={seats[bottom]!} state={state} deadlineAt={deadlineAt} />
          )
        )}
        <div className="flights" aria-hidden>
          {flights.map((flight) => (
            <DrawFlight key={flight.id} {...flight} onEnd={() => endFlight(flight.id)} />
          ))}
        </div>
        {burst && <BurstText {...burst} />}
        {phase === 'round_end' && <RenkRoundEnd state={state} deadlineAt={deadlineAt} />}
        {phase === 'game_end' && <RenkGameEnd state={state} act={act} />}
      </FeltTable>
      <RenkStatusBar state={state} deadlineAt={deadlineAt} act={act} />
    </>
  );
}

interface RenkStatusBarProps {
  state: RenkState;
  deadlineAt: number | null;
  act: Act;
}

function RenkStatusBar({ state, deadlineAt, act }: RenkStatusBarProps) {
  const { phase, turn, me, round, target, stack, paused } = state;
  // The null check matters for spectators: their seat is null, and a null turn would otherwise
  // count as theirs.
  const isMyTurn = phase === 'playing' && turn !== null && turn === me.seat;
  // The sound comes with the click and doesn't wait for the next state.
  const draw = () => {
    gameSoundRecipes.card();
    act({ op: 'draw' });
  };
  return (
    <div className="game-bar renk-bar">
      <RenkTurn state={state} isMine={isMyTurn} />
      {phase === 'playing' && <SecondsLeft deadlineAt={deadlineAt} total={state.turn_ms} />}
      {isMyTurn ? (
        <span className="info">
          {me.can_draw && (
            <Button size="sm" variant="secondary" disabled={paused} onClick={draw}>
              <Layers size={16} aria-hidden />
              {stack > 0 ? translate('{n} çek', { n: stack }) : translate('Çek')}
            </Button>
          )}
          {me.can_pass && (
            <Button size="sm" variant="secondary" onClick={() => act({ op: 'pass' })}>
              {translateWithContext('renk', 'Geç')}
            </Button>
          )}
        </span>
      ) : (
        <span className="info">
          {target > 0 ? translate('{n}. el · hedef {target}', { n: round, target }) : translate('Tek el')}
        </span>
      )}
      <SeatButton state={state} act={act} />
    </div>
  );
}

function RenkTurn({ state, isMine }: { state: RenkState; isMine: boolean }) {
  const { phase, seats, turn, stack, me } = state;
  // Null outside of play, even if turn still holds a number, so the line below speaks of the end.
  const onTurn = phase === 'playing' && turn !== null ? seats[turn] : null;
  if (!onTurn) {
    return (
      <span className="line">{phase === 'round_end' ? translate('El bitti') : translate('Oyun bitti')}</span>
    );
  }
  // The order of these cases counts: piled-up draw cards come before the hint about a drawn card,
  // and the plain turn text is left for when neither applies.
  if (isMine && stack > 0) {
    return <span className="line mine">{translate('+{n} birikti: üstüne koy ya da çek', { n: stack })}</span>;
  }
  if (isMine && me.drawn) {
    return <span className="line mine">{translate('Çektiğin kartı at ya da geç')}</span>;
  }
  return <TurnText userId={onTurn.user} isMine={isMine} />;
}

/**
 * Any target above 0 shows as the 500 option, and 0 as a single round. Each toggle sends just the
 * setting it changes. Spectators see the rules without the toggles.
 */
const RenkLobby = ({ state, act }: { state: RenkState; act: Act }) => (
  <GameLobby
    state={state}
    act={act}
    art={<RenkPreview />}
    title={translate('RENK EŞLE')}
    subtitle={
      state.target > 0
        ? translate('2–6 kişi · {n} puana ulaşan kazanır', { n: state.target })
        : translate('2–6 kişi · tek el: elini ilk bitiren kazanır')
    }
    columns={3}
    least={{ count: 2, text: translate('En az iki oyuncu gerekiyor.') }}
    options={
      state.me.seat !== null && (
        <>
          <OptionToggleGroup
            label={translateWithContext('masa', 'Oyun')}
            value={state.target > 0 ? 500 : 0}
            options={[
              { value: 500, label: translate('{n} puan', { n: 500 }) },
              { value: 0, label: translate('Tek el') },
            ]}
            onChange={(target) => act({ op: 'config', target })}
          />
          <OptionToggleGroup
            label={translate('+2 / +4 üst üste')}
            value={state.stacking}
            options={[
              { value: false, label: translate('Kapalı') },
              { value: true, label: translate('Açık') },
            ]}
            onChange={(stacking) => act({ op: 'config', stacking })}
          />
        </>
      )
    }
    rules={[
      translate('Yerdeki kartla aynı renkte ya da aynı sayı / simgede bir kart at; atamazsan desteden çek.'),
      translate('Atla, yön değiştir, +2; renk seç her zaman atılır, +4 yalnızca o renkten kartın yokken.'),
      translate('İki kartın kalınca “Son kart!” de; demezsen yakalanırsın: 2 ceza kartı.'),
      translate('Elini ilk bitiren, rakiplerin elinde kalan kartların puanını alır.'),
    ]}
  />
);
