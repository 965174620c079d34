/*
 * Shows the line of text and the buttons that fit the viewer's situation in the current phase.
 * Watchers, the hunter with a last shot and the dead are sorted out first, and the remaining
 * players get what the phase asks of them. Buttons send an operation through act and change
 * nothing locally; the next state brings the new labels. Choosing a person is not done here: the
 * texts send the player to the seats for that.
 */
import { MicOff } from 'lucide-react';
import type { ReactNode } from 'react';
import type { VampirState } from '../../../../domain/games/vampir.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { isEffectivelyMuted, voiceSessionStore } from '../../../core/voice/index.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, TakeSeatButton } from '../../kit/index.ts';
import { PlayerName } from './names.tsx';
import { NIGHT_PROMPTS } from './roles.ts';

/** What there is to do for me now. */
export const VampirActionBar = ({ s, act }: { s: VampirState; act: Act }) => (
  <div className="game-bar action">
    <Action s={s} act={act} />
  </div>
);

function Action({ s, act }: { s: VampirState; act: Act }) {
  const { phase, seats, me, hunter } = s;
  // Null for a watcher, and an empty seat is treated the same way. A watcher may take over a
  // living bot until the game ends.
  const mine = me.seat === null ? null : seats[me.seat];
  if (!mine) {
    return (
      <>
        <p>{translate('Oyunu izliyorsun.')}</p>
        {phase !== 'end' && (
          <TakeSeatButton seats={seats.filter((seat) => seat?.bot && seat.alive)} act={act} />
        )}
      </>
    );
  }
  // Has to come before the check for the dead, or a hunter who is no longer alive would be told to
  // watch and never get the button to hold fire.
  if (phase === 'hunter' && hunter === me.seat) {
    return (
      <>
        <p>{translate('Son atışın: götüreceğin kişiye dokun.')}</p>
        <Button size="sm" variant="secondary" onClick={() => act({ op: 'hold_fire' })}>
          {translate('Ateş etme')}
        </Button>
      </>
    );
  }
  // The end is left out so that dead players also read that the roles are open.
  if (!mine.alive && phase !== 'end') {
    return <p>{translate('Öldün. Konuşmadan izle; roller oyun sonunda açılır.')}</p>;
  }
  switch (phase) {
    case 'reveal':
      return <p>{translate('Rolünü ezberle; kimseye gösterme.')}</p>;
    case 'night':
      return <NightLines s={s} />;
    case 'dawn':
      return <p>{translate('Köy uyanıyor…')}</p>;
    case 'day': {
      // The dead and empty seats do not count: with seven living players of whom three are ready,
      // the button shows 3/7. The same operation is sent for getting ready and for going back.
      const living = seats.filter((seat) => seat?.alive);
      return (
        <>
          <p>{translate('Konuşun: vampir kim? Hazır olunca oylamaya geçin.')}</p>
          <Button size="sm" variant={me.ready ? 'secondary' : 'primary'} onClick={() => act({ op: 'ready' })}>
            {me.ready ? translate('Beklemeye dön') : translate('Oylamaya geç')}
            <span className="count">
              {living.filter((seat) => seat!.ready).length}/{living.length}
            </span>
          </Button>
        </>
      );
    }
    // A vote is null until it is cast, then a person or 'skip'. Passing therefore counts as having
    // voted and changes the text too, and the button stays pressed to show it.
    case 'vote':
      return (
        <>
          <p>
            {mine.vote === null
              ? translate('Asılacak kişiye dokun ya da pas geç.')
              : translate('Oyunu verdin; süre bitene dek değiştirebilirsin.')}
          </p>
          <Button
            size="sm"
            variant={mine.vote === 'skip' ? 'primary' : 'secondary'}
            aria-pressed={mine.vote === 'skip'}
            onClick={() => act({ op: 'skip' })}
          >
            {translate('Pas')}
          </Button>
        </>
      );
    case 'verdict':
      return <p>{translate('Oylar sayıldı.')}</p>;
    // Reached by everybody but the hunter, whose own case has returned above.
    case 'hunter':
      return (
        <p>{translateRich('{name} son atışını yapıyor…', { name: <PlayerName seat={seats[hunter!]} /> })}</p>
      );
    default:
      return <p>{translate('Bütün roller açıldı.')}</p>;
  }
}

function NightLines({ s }: { s: VampirState }) {
  const { seats, me, config } = s;
  const isMuted = voiceSessionStore(isEffectivelyMuted);
  // Empty for a role without a night task and for a missing role; both read that the village
  // sleeps.
  const prompt = me.role && NIGHT_PROMPTS[me.role];
  // Seat 0 is a valid pick, so it is compared with null below and not tested for truth.
  const pick = me.pick ?? null;
  // The latest answer is shown only while its seat is also the current pick. With an answer about
  // seat 4 and no pick, nothing appears, so an old answer does not pass for a new one. The gozcu
  // keeps the prompt above it, since the answer already names the person.
  const look = me.seen?.at(-1);
  const nameOf = (seat: number): ReactNode => <PlayerName seat={seats[seat]} />;
  return (
    <div role="status">
      <p>
        {!prompt
          ? translate('Gözlerini kapat; köy uyuyor. Vampirler, doktor ve gözcü seçim yapıyor.')
          : pick !== null && me.role !== 'gozcu'
            ? translateRich('Seçimin: {name}. Gece bitene dek değiştirebilirsin.', { name: nameOf(pick) })
            : translate(prompt)}
      </p>
      {look && look.seat === pick && (
        <p className={joinClassNames('answer', look.vampir && 'vampire')}>
          {look.vampir
            ? translateRich('{name} bir VAMPİR!', { name: nameOf(pick) })
            : translateRich('{name} vampir değil.', { name: nameOf(pick) })}
        </p>
      )}
      {config.night_mute && isMuted && (
        <small>
          <MicOff size={14} aria-hidden />
          {translate('Gece mikrofonun kapalı; gündüz açılır.')}
        </small>
      )}
    </div>
  );
}
