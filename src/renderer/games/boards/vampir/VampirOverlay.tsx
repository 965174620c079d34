/*
 * Lays a card over the scene in the phases that have something to announce: the own role, the
 * night's deaths, the vote and the end. The phase alone picks the card, and no timer or closing
 * button is involved, so it goes away when the next state has another phase. The cards share one
 * frame, whose tone follows the news, and the two that report deaths share the card for a dead
 * player. Apart from the end card's buttons they only display the state.
 */
import { Skull, Sunrise } from 'lucide-react';
import type { ReactNode } from 'react';
import {
  teamOf,
  type VampirDeath,
  type VampirRole,
  type VampirSeat,
  type VampirState,
  type VampirTeam,
} from '../../../../domain/games/vampir.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, PlayAgainButton, useSeating } from '../../kit/index.ts';
import { PlayerName, RoleName } from './names.tsx';
import { DEATH_CAUSE_TEXTS, roleName, VAMPIR_ROLES } from './roles.ts';
import { fellowsOf } from './VampirRoleCard.tsx';
import { VampirRolePortrait } from './VampirRolePortrait.tsx';

/** What a phase tells everybody, over the scene and for as long as it lasts. */
export function VampirOverlay({ s, act }: { s: VampirState; act: Act }) {
  switch (s.phase) {
    case 'reveal':
      // A watcher has no role, so nothing covers the scene for them.
      return s.me.role ? <RoleRevealOverlay s={s} role={s.me.role} /> : null;
    case 'dawn':
      return <DawnOverlay s={s} />;
    case 'verdict':
      return <VerdictOverlay s={s} />;
    case 'end':
      return <VampirEndOverlay s={s} act={act} />;
    default:
      return null;
  }
}

const VampirOverlayCard = ({
  tone = 'dark',
  children,
}: {
  /**
   * Becomes a class of the card: blood for deaths and vampires, gold for the other wins, dark for
   * the rest.
   */
  tone?: 'dark' | 'blood' | 'gold';
  children: ReactNode;
}) => (
  <div className="overlay">
    <div className={joinClassNames('told', tone)} role="status">
      {children}
    </div>
  </div>
);

function RoleRevealOverlay({ s, role }: { s: VampirState; role: VampirRole }) {
  // Empty for anybody who is not a vampire and for a lone vampire, and the line about friends is
  // then left out.
  const fellows = fellowsOf(s);
  return (
    <VampirOverlayCard tone={role === 'vampir' ? 'blood' : 'dark'}>
      <span className="felt-caps">{translate('ROLÜN')}</span>
      <span className="turn-in">
        <VampirRolePortrait role={role} size={92} />
      </span>
      <h3>
        <RoleName role={role} />
      </h3>
      <p>{translate(VAMPIR_ROLES[role].goal)}</p>
      {fellows.length > 0 && (
        <p>
          {translate('Vampir arkadaşların:')}{' '}
          {fellows.map((seat, place) => (
            <b key={seat!.user}>
              {place > 0 && ', '}
              <PlayerName seat={seat} />
            </b>
          ))}
        </p>
      )}
      <small>{translate('Kimseye gösterme. Gece birazdan çöküyor…')}</small>
    </VampirOverlayCard>
  );
}

/**
 * A death may come without a role, and the card then says that it stayed hidden. It relies on the
 * death itself and does not look the role up in the seat.
 */
const DeadPlayerCard = ({ s, d }: { s: VampirState; d: VampirDeath }) => (
  <div className="death-card">
    <h3>
      <PlayerName seat={s.seats[d.seat]} />
    </h3>
    <p>{translate(DEATH_CAUSE_TEXTS[d.cause])}</p>
    {d.role ? (
      <p className="was">
        <VampirRolePortrait role={d.role} size={22} />
        <RoleName role={d.role} />
      </p>
    ) : (
      <small>{translate('Rolü gizli kaldı')}</small>
    )}
  </div>
);

function DawnOverlay({ s }: { s: VampirState }) {
  // A rescue is mentioned only when nobody died. If there are deaths and saved is set as well, the
  // deaths are shown and the rescue is not told.
  const { deaths, saved } = s.dawn;
  return (
    <VampirOverlayCard tone={deaths.length ? 'blood' : 'dark'}>
      <Sunrise size={32} aria-hidden />
      <span className="felt-caps">{translate('ŞAFAK SÖKTÜ')}</span>
      {deaths.map((death) => (
        <DeadPlayerCard key={death.seat} s={s} d={death} />
      ))}
      {!deaths.length && <h3>{translate('Bu gece kimse ölmedi')}</h3>}
      {!deaths.length && saved && <p className="good">{translate('Doktor birini ölümden döndürdü!')}</p>}
    </VampirOverlayCard>
  );
}

function VerdictOverlay({ s }: { s: VampirState }) {
  // The hanging is looked up among the same deaths that the dawn card lists, and chosen by its
  // cause. Deaths with another cause are not shown here, and without a hanging the card says that
  // nobody was hanged.
  const hanged = s.dawn.deaths.find(({ cause }) => cause === 'hanged');
  // Without a verdict the list is empty and left out. An entry whose seat is null counts those who
  // passed.
  const counts = s.verdict?.counts ?? [];
  return (
    <VampirOverlayCard tone={hanged ? 'blood' : 'dark'}>
      <span className="felt-caps">{translate('KÖYÜN KARARI')}</span>
      {hanged ? <DeadPlayerCard s={s} d={hanged} /> : <h3>{translate('Kimse asılmadı')}</h3>}
      {counts.length > 0 && (
        <ul className="counts">
          {counts.map(({ seat, n }) => (
            <li key={seat}>
              {seat === null ? translate('Pas') : <PlayerName seat={s.seats[seat]} />} · {n}
            </li>
          ))}
        </ul>
      )}
    </VampirOverlayCard>
  );
}

/**
 * Maps the winning team to the portrait, title and text of the end card. The record type demands
 * an entry for each team, so a new team does not compile until it has one.
 */
const ENDS: Record<VampirTeam, { role: VampirRole; title: TextKey; text: TextKey }> = {
  koy: { role: 'koylu', title: 'KÖY KAZANDI', text: 'Bütün vampirler yok edildi.' },
  vampir: { role: 'vampir', title: 'VAMPİRLER KAZANDI', text: 'Vampirler köyü ele geçirdi.' },
  soytari: {
    role: 'soytari',
    title: 'SOYTARI KAZANDI',
    text: 'Köy soytarıyı astı; son gülen o oldu.',
  },
};

function VampirEndOverlay({ s, act }: { s: VampirState; act: Act }) {
  const { seats, me } = s;
  // Decides about the buttons through the seating hook, while the row marked as mine and the
  // result below use me from the state.
  const isSeated = useSeating(s).me.seat !== null;
  const winner = s.winner ?? 'koy';
  const { role, title, text } = ENDS[winner];
  // Goes by team and not by survival, so a dead player whose side has won also reads that they
  // won. Without a role there is no such line.
  const hasWon = me.role && teamOf(me.role) === winner;
  return (
    <VampirOverlayCard tone={winner === 'vampir' ? 'blood' : 'gold'}>
      <VampirRolePortrait role={role} size={64} />
      <h3 className="winner">{translate(title)}</h3>
      <p>{translate(text)}</p>
      {me.role && (
        <p className={hasWon ? 'good' : 'bad'}>{hasWon ? translate('Kazandın!') : translate('Kaybettin')}</p>
      )}
      <ul className="players">
        {seats.map(
          (seat, index) => seat && <VampirPlayerRow key={seat.user} seat={seat} me={index === me.seat} />,
        )}
      </ul>
      {isSeated && (
        <div className="buttons">
          <Button size="sm" variant="secondary" onClick={() => act({ op: 'lobby' })}>
            {translate('Bekleme odası')}
          </Button>
          <PlayAgainButton state={s} act={act} least={5} />
        </div>
      )}
    </VampirOverlayCard>
  );
}

/**
 * The role stands in front of the name if the seat has one. Dead players stay in the list, with a
 * class and a skull whose label tells screen readers the same.
 */
const VampirPlayerRow = ({ seat, me }: { seat: VampirSeat; me: boolean }) => (
  <li className={joinClassNames(me && 'mine', !seat.alive && 'dead')}>
    {seat.role && (
      <span role="img" aria-label={roleName(seat.role)} title={roleName(seat.role)}>
        <VampirRolePortrait role={seat.role} size={18} />
      </span>
    )}
    <span>{me ? translate('Sen') : <PlayerName seat={seat} />}</span>
    {!seat.alive && <Skull size={14} role="img" aria-label={translate('öldü')} />}
  </li>
);
