/*
 * Draws the village as a circle of tokens under a sky that follows the phase, with a header for
 * the title and countdown. State comes in as a prop and isn't changed here; a tap on a token
 * leaves through `act`. `circleOf` places the taken seats, and its `share` together with the
 * measured width gives the tokens' pixel size. `phaseBackdrop` decides which backdrop, sky and
 * skyline are lit. The children come last, after the header.
 */
import { type ReactNode, useRef } from 'react';
import type { VampirPhase, VampirState } from '../../../../domain/games/vampir.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, FeltTable, TimeBar, useCountdown, useFocusOnTurn, useSize } from '../../kit/index.ts';
import { VampirEmblem, VampirSky, VillageSkyline } from './village.tsx';
import { VampirSeatToken } from './VampirSeatToken.tsx';

/**
 * All four stay mounted, and the class 'on' marks the current one, so a phase change swaps classes
 * instead of elements.
 */
const BACKDROPS = ['night', 'dawn', 'day', 'vote'] as const;

/**
 * Phases not named here, such as 'end', share the backdrop of 'day'.
 */
function phaseBackdrop(phase: VampirPhase): (typeof BACKDROPS)[number] {
  if (phase === 'night' || phase === 'reveal') return 'night';
  if (phase === 'vote' || phase === 'verdict' || phase === 'hunter') return 'vote';
  return phase === 'dawn' ? 'dawn' : 'day';
}

/**
 * In percent around the middle at 50, so positions run from 11 to 89.
 */
const RADIUS = 39;
/**
 * Stands in while the measured width is 0; otherwise the pictures would be asked for at size 0.
 * With a share of 19 it gives 59 pixels.
 */
const UNMEASURED = 400;

const MOST_AT_EASE = 9;

/** Where the taken seats are on the circle, in percent of the scene, and the tokens' share of its width. */
export function circleOf(seats: VampirState['seats']) {
  // Keeps the original seat numbers, because targets, votes and `act` refer to those and not to
  // the place on the circle.
  const taken = [...seats.keys()].filter((index) => seats[index]);
  const places = taken.map((index, place) => {
    // The quarter turn taken off puts place 0 at the top. Of 12 places, number 3 gets angle 0,
    // which is x 89 and y 50. With no taken seats this never runs, so nothing is divided by zero.
    const angle = (place / taken.length) * 2 * Math.PI - Math.PI / 2;
    return { index, x: 50 + RADIUS * Math.cos(angle), y: 50 + RADIUS * Math.sin(angle) };
  });
  return { places, share: taken.length > MOST_AT_EASE ? 17 : 19 };
}

interface VampirSceneProps {
  s: VampirState;
  act: Act;
  deadlineAt: number | null;
  /** What lies over the phase. */
  children: ReactNode;
}

/** The village around its fire. */
export function VampirScene({ s, act, deadlineAt, children }: VampirSceneProps) {
  const ref = useRef<HTMLDivElement>(null);
  const width = useSize(ref).width || UNMEASURED;
  // False without targets; otherwise a key such as 'night 2', which differs for each new phase or
  // day.
  useFocusOnTurn(ref, Boolean(s.me.targets?.length) && `${s.phase} ${s.day}`);
  const backdrop = phaseBackdrop(s.phase);
  const { places, share } = circleOf(s.seats);
  return (
    <FeltTable ref={ref} className={joinClassNames('scene', places.length > MOST_AT_EASE && 'crowded')}>
      {BACKDROPS.map((name) => (
        <span key={name} className={joinClassNames('backdrop', name, name === backdrop && 'on')} />
      ))}
      <VampirSky on={backdrop === 'night'} />
      <span className={joinClassNames('moon', backdrop === 'night' && 'on')} />
      <VillageSkyline night={backdrop === 'night'} />
      <TimeBar deadlineAt={deadlineAt} total={s.phase_ms} />
      {places.map(({ index, x, y }) => (
        <VampirSeatToken
          key={index}
          s={s}
          seat={s.seats[index]!}
          i={index}
          act={act}
          size={Math.round((width * share * 0.78) / 100)}
          place={{ left: `${x}%`, width: `${share}%` }}
          y={y}
        />
      ))}
      <VampirPhaseHeader s={s} deadlineAt={deadlineAt} />
      {children}
    </FeltTable>
  );
}

function phaseTitle({ phase, day }: VampirState): string {
  switch (phase) {
    case 'reveal':
      return translate('ROLLER DAĞITILDI');
    case 'night':
      return translate('GECE {n}', { n: day });
    case 'dawn':
      return translate('ŞAFAK');
    case 'day':
      return translate('GÜNDÜZ {n}', { n: day });
    case 'vote':
      return translate('OYLAMA');
    case 'verdict':
      return translate('HÜKÜM');
    case 'hunter':
      return translate('AVCININ ATIŞI');
    // The lobby has its own view, so within the scene this is the title of 'end'.
    default:
      return translate('OYUN BİTTİ');
  }
}

function VampirPhaseHeader({ s, deadlineAt }: { s: VampirState; deadlineAt: number | null }) {
  const { phase, pending_night } = s;
  // A finished game passes null even if a deadline is still set; a null result hides the number.
  const seconds = useCountdown(phase === 'end' ? null : deadlineAt);
  return (
    <div className="phase">
      <VampirEmblem dim={phase === 'night' || phase === 'reveal'} />
      <span className="felt-caps" role="status">
        {phaseTitle(s)}
      </span>
      {seconds !== null && <b>{seconds}</b>}
      {phase === 'night' && pending_night > 0 && (
        <small>{translate('{n} kişi uyanık', { n: pending_night })}</small>
      )}
    </div>
  );
}
