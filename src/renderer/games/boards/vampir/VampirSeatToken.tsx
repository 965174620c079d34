import { Check, Hand, Shield, Skull } from 'lucide-react';
import type { CSSProperties } from 'react';
import type { VampirRole, VampirSeat, VampirState } from '../../../../domain/games/vampir.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayerAvatar, SeatStatusBadge, usePlayerInfo } from '../../kit/index.ts';
import { roleCaps, VAMPIR_ROLES } from './roles.ts';
import { VampirRolePortrait } from './VampirRolePortrait.tsx';

/** What a tap on somebody means. */
const OPS: Partial<Record<VampirState['phase'], string>> = { night: 'pick', vote: 'vote', hunter: 'shoot' };

/**
 * The hunter's phase has one colour for all viewers. At night the tone is the colour of my own
 * role if it has something to choose, and a neutral one otherwise.
 */
function toneOf({ phase, me }: VampirState): string {
  if (phase === 'hunter') return '#ffa04d';
  if (phase !== 'night') return '#ffb347';
  const hasChoice = me.role === 'vampir' || me.role === 'doktor' || me.role === 'gozcu';
  // The assertion holds because `hasChoice` is true just for three known roles.
  return hasChoice ? VAMPIR_ROLES[me.role!].color : '#f3d27a';
}

interface VampirSeatTokenProps {
  s: VampirState;
  seat: VampirSeat;
  /** Its index. */
  i: number;
  act: Act;
  /** Of the picture, in pixels. */
  size: number;
  /**
   * Carries `left` and `width`; the height goes separately through `y` into the custom property
   * '--y'.
   */
  place: CSSProperties;
  /** Percent of the scene's height. */
  y: number;
}

/** Somebody at the fire, with all that I may know of them. */
export function VampirSeatToken({ s, seat, i, act, size, place, y }: VampirSeatTokenProps) {
  const { phase, me, seats, verdict } = s;
  const { name } = usePlayerInfo(seat.user);
  const isMine = i === me.seat;
  const isNight = phase === 'night';
  const op = OPS[phase];
  // The list in the state decides who can be tapped. Requiring `op` as well is what makes `op!` in
  // the click handler hold, since a button that isn't a target is disabled.
  const isTarget = op !== undefined && Boolean(me.targets?.includes(i));
  const isCounted = phase === 'vote' || phase === 'verdict';
  // Empty seats are passed over, and a vote of 'skip' equals no seat number. If seats 0, 1, 2 and
  // 4 vote 5, seat 5 shows 4.
  const votes = isCounted ? seats.filter((other) => other?.vote === i).length : 0;
  // At night the choice is in `me.pick`, in the vote it is on my own seat. Watchers have no seat,
  // hence the null check before the lookup.
  const isChosen =
    (isNight && me.pick === i) || (phase === 'vote' && me.seat !== null && seats[me.seat]?.vote === i);
  const isHanged = phase === 'verdict' && verdict?.hanged === i;
  // Read out in place of the button's contents, for example 'tuna · 4 oy'.
  const label = [
    isMine ? translate('Sen') : name,
    ...(seat.alive ? [] : [translate('öldü')]),
    ...(votes ? [translate('{n} oy', { n: votes })] : []),
  ].join(' · ');
  return (
    <button
      type="button"
      className={joinClassNames(
        'token',
        isMine && 'mine',
        isTarget && 'target',
        isChosen && 'chosen',
        !seat.alive && 'dead',
        isHanged && 'hanged',
      )}
      style={
        { ...place, '--tone': toneOf(s), '--y': `${y}%`, '--half': `${size / 2 + 16}px` } as CSSProperties
      }
      aria-label={label}
      aria-pressed={isChosen}
      disabled={!isTarget}
      onClick={() => act({ op: op!, seat: i })}
    >
      <span className="picture">
        <PlayerAvatar userId={seat.user} size={size} />
        {!seat.alive && <Skull className="death" size={Math.round(0.45 * size)} aria-hidden />}
        <TokenMarks s={s} seat={seat} i={i} votes={votes} />
      </span>
      <span className="name">{isMine ? translate('Sen') : name}</span>
      {seat.role && (!isMine || !seat.alive || phase === 'end') ? (
        <RolePill role={seat.role} />
      ) : (
        <SeatStatusBadge away={seat.away} />
      )}
    </button>
  );
}

const RolePill = ({ role }: { role: VampirRole }) => (
  <span className="role-pill" style={{ background: VAMPIR_ROLES[role].color }}>
    {roleCaps(role)}
  </span>
);

/**
 * The vote count is also the element's key, so a changed number mounts a new element instead of
 * updating the old one.
 */
function TokenMarks({
  s,
  seat,
  i,
  votes,
}: Pick<VampirSeatTokenProps, 's' | 'seat' | 'i'> & { votes: number }) {
  const { phase, me } = s;
  const isNight = phase === 'night';
  // My own pick is left out, as the token already shows it as chosen.
  const isFellowsPick = isNight && me.vamp_picks?.some(({ from, to }) => to === i && from !== me.seat);
  // Not tied to the night: the mark stays in later phases for as long as the state lists the look.
  const seen = me.seen?.find((look) => look.seat === i);
  return (
    <>
      {votes > 0 && (
        <span key={votes} className="mark votes">
          {votes}
        </span>
      )}
      {isFellowsPick && (
        <span className="mark fellow" title={translate('Vampir arkadaşın bunu seçti')}>
          <VampirRolePortrait role="vampir" size={24} />
        </span>
      )}
      {seen && (
        <span
          className={joinClassNames('mark seen', seen.vampir && 'vampire')}
          title={seen.vampir ? translate('Gözcü: vampir') : translate('Gözcü: vampir değil')}
        >
          {seen.vampir ? 'V' : <Check size={14} aria-hidden />}
        </span>
      )}
      {isNight && me.last_protect === i && (
        <span className="mark protected" title={translate('Dün gece korudun')}>
          <Shield size={14} aria-hidden />
        </span>
      )}
      {phase === 'day' && seat.alive && seat.ready && (
        <span className="mark ready" title={translate('Oylamaya hazır')}>
          <Hand size={14} aria-hidden />
        </span>
      )}
    </>
  );
}
