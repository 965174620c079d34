/*
 * Shows the drawing and guessing game from the game state in its props: a lobby before the start,
 * the table in the other phases. CizView binds the act function to the channel and passes it down
 * with the state, so the parts here keep no state and answer clicks by sending ops. The table lays
 * overlays over the canvas by phase and by whether the viewer draws, and the bar below puts the
 * same two facts into words.
 */
import type { CizState } from '../../../../domain/games/ciz.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import {
  type Act,
  actIn,
  FeltTable,
  GameLobby,
  type GameViewProps,
  OptionToggleGroup,
  SeatButton,
  usePlayerInfo,
} from '../../kit/index.ts';
import './ciz.css';
import { CizCanvas } from './CizCanvas.tsx';
import { CizGuessFeed } from './CizGuessFeed.tsx';
import { ChoosingNote, CizPodium, CizReveal, GuessedBurst, WordChoice } from './CizOverlays.tsx';
import { CizPlayerChips } from './CizPlayerChips.tsx';
import { CizTools } from './CizTools.tsx';
import { CizWordHeader } from './CizWordHeader.tsx';
import { useCizSounds } from './use-ciz-sounds.ts';

export function CizView({ channelId, game }: GameViewProps<CizState>) {
  const { state: s, deadlineAt } = game;
  const act = actIn(channelId);
  // Stands before the lobby's early return, because hooks must run in the same order at each
  // render. So the change from lobby to table is compared as well.
  useCizSounds(s);
  if (s.phase === 'lobby') return <CizLobby s={s} act={act} />;
  return <CizTable s={s} deadlineAt={deadlineAt} act={act} />;
}

interface PartProps {
  s: CizState;
  act: Act;
}

interface TimedProps extends PartProps {
  /**
   * Null when no time is running; the word header then leaves its timer out.
   */
  deadlineAt: number | null;
}

/**
 * The tools need both the drawing flag and the drawing phase: whoever is still choosing a word
 * already has the flag, but has nothing to draw yet.
 */
const CizTable = ({ s, deadlineAt, act }: TimedProps) => (
  <>
    <FeltTable className="ciz">
      <div className="drawn">
        <CizWordHeader s={s} deadlineAt={deadlineAt} />
        <div className="easel">
          <CizBoard s={s} deadlineAt={deadlineAt} act={act} />
        </div>
        {s.me.drawing && s.phase === 'drawing' && <CizTools s={s} act={act} />}
      </div>
      <div className="side">
        <CizPlayerChips s={s} deadlineAt={deadlineAt} />
        <CizGuessFeed s={s} act={act} />
      </div>
    </FeltTable>
    <CizStatusBar s={s} act={act} />
  </>
);

/**
 * The canvas stays mounted through the phases, and what belongs to a phase is laid over it. The
 * phases exclude each other, so the word choice, the reveal and the podium can't meet.
 * GuessedBurst gets the state in each phase and isn't picked here.
 */
function CizBoard({ s, deadlineAt, act }: TimedProps) {
  const { phase, me } = s;
  return (
    <div className="board">
      <CizCanvas s={s} act={act} />
      {phase === 'choosing' &&
        (me.drawing ? (
          <WordChoice s={s} deadlineAt={deadlineAt} act={act} />
        ) : (
          <ChoosingNote userId={drawerOf(s)} />
        ))}
      {phase === 'reveal' && <CizReveal s={s} deadlineAt={deadlineAt} />}
      {phase === 'game_end' && <CizPodium s={s} act={act} />}
      <GuessedBurst s={s} />
    </div>
  );
}

/** Nobody's id is empty: it has no name either. */
const drawerOf = ({ drawer, seats }: CizState) => (drawer === null ? '' : (seats[drawer]?.user ?? ''));

/**
 * Round 0 is shown as 1, so with two rounds it reads 1/2 and not 0/2.
 */
function CizStatusBar({ s, act }: PartProps) {
  const { phase, me, round, rounds_total } = s;
  // The flag alone won't do: it can still be set at the reveal, and the line would stay marked as
  // mine after the turn.
  const isDrawing = me.drawing && (phase === 'choosing' || phase === 'drawing');
  return (
    <div className="game-bar">
      <span className={joinClassNames('line', isDrawing && 'mine')}>
        <Status s={s} />
      </span>
      <span className="info">
        {translateWithContext('çizim', 'El {n}/{m}', { n: Math.max(1, round), m: rounds_total })}
      </span>
      <SeatButton state={s} act={act} next={translate('Oyuna katıl')} />
    </div>
  );
}

/**
 * The player is looked up before the branches, as a hook must be, even where no name is shown;
 * without a drawer the id is empty. The last line takes any phase but reveal for the end, which
 * holds because CizView keeps the lobby away from here.
 */
function Status({ s }: { s: CizState }) {
  const { name } = usePlayerInfo(drawerOf(s));
  const { phase, me } = s;
  if (phase === 'choosing') {
    return me.drawing ? translate('Kelimeni seç') : translate('{name} kelime seçiyor', { name });
  }
  if (phase === 'drawing') {
    return me.drawing ? translate('Sen çiziyorsun') : translate('{name} çiziyor', { name });
  }
  return phase === 'reveal' ? translate('Tur bitti') : translate('Oyun bitti');
}

/**
 * Each toggle sends a config op with just its own field, rounds or time, and shows the value of
 * the state rather than one of its own. Whoever has no seat sees the settings but can't change
 * them; the test is for null, since seat 0 is a seat.
 */
const CizLobby = ({ s, act }: PartProps) => (
  <GameLobby
    state={s}
    act={act}
    title={translate('ÇİZ VE TAHMİN ET')}
    subtitle={translate('2–10 kişi · sırayla çiz, diğerleri bilsin')}
    columns={5}
    faces={28}
    peopleOnly
    least={{ count: 2, text: translate('En az iki oyuncu gerekiyor.') }}
    options={
      <>
        <OptionToggleGroup
          label={translateWithContext('çizim', 'El sayısı')}
          value={s.rounds_total}
          options={s.rounds_options.map((value) => ({ value, label: value }))}
          onChange={(rounds) => act({ op: 'config', rounds })}
          disabled={s.me.seat === null}
        />
        <OptionToggleGroup
          label={translate('Çizim süresi')}
          value={s.draw_secs}
          options={s.time_options.map((value) => ({ value, label: translate('{n} sn', { n: value }) }))}
          onChange={(time) => act({ op: 'config', time })}
          disabled={s.me.seat === null}
        />
      </>
    }
    rules={[
      translate('Her elde herkes bir kez çizer; çizen üç kelimeden birini seçer.'),
      translate(
        'Diğerleri yazarak tahmin eder: ne kadar hızlı bilirsen o kadar puan; çizen her bilenden puan alır.',
      ),
      translate(
        'Süre ilerledikçe harfler açılır. Bir harf farkla yazarsan yalnızca sana "Çok yaklaştın" der.',
      ),
      translate('Bilgisayar oyuncu yok: en az iki kişi gerekir.'),
    ]}
  />
);
