/*
 * Shows the state of a chess game in words beside the buttons for draws, resigning and the seat.
 * ChessActionBar works out from the state whose draw offer is open and passes that to ChessStatus,
 * which picks the one line to show. Button clicks only send an `op` through `act`; what is shown
 * changes when a new state comes in. The one thing kept here is whether ResignControl is asking
 * its question.
 */
import { Flag, Handshake } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { SatrancState } from '../../../../domain/games/satranc.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button, IconButton } from '../../../shell/kit/index.ts';
import { type Act, SeatButton, TurnText } from '../../kit/index.ts';

export function ChessActionBar({ state, act }: { state: SatrancState; act: Act }) {
  const { phase, seats, me, draw_offer, draw_declined, moves } = state;
  const isPlaying = phase === 'playing';
  // Null for a watcher and once play is over, which hides all the draw and resign controls below.
  const color = isPlaying ? me.color : null;
  // True only for the side that has to answer. While it is, accept and decline take the place of
  // the offer button.
  const isOffered = Boolean(color && draw_offer && draw_offer !== color);
  // Chooses the wording of a declined offer: a bot on any seat that isn't my colour counts.
  const hasComputer = seats.some((seat) => seat?.bot && seat.color !== color);
  return (
    <div className="game-bar">
      <ChessStatus state={state} isOffered={isOffered} />
      {color && draw_offer === color && (
        <span className="clock">{translate('Beraberlik teklifin bekliyor')}</span>
      )}
      {color && draw_declined === color && (
        <span className="clock">
          {hasComputer
            ? translate('Bilgisayar beraberliği kabul etmedi.')
            : translate('Beraberlik teklifin reddedildi')}
        </span>
      )}
      <span className="buttons">
        {isOffered && (
          <>
            <Button size="sm" variant="secondary" onClick={() => act({ op: 'decline_draw' })}>
              {translate('Reddet')}
            </Button>
            <Button size="sm" onClick={() => act({ op: 'accept_draw' })}>
              {translate('Kabul et')}
            </Button>
          </>
        )}
        {color && (
          <>
            {!isOffered && (
              <IconButton
                label={translate('Beraberlik teklif et')}
                disabled={!me.can_offer}
                onClick={() => act({ op: 'offer_draw' })}
              >
                <Handshake size={18} aria-hidden />
              </IconButton>
            )}
            <ResignControl isEarly={moves.length < 2} act={act} />
          </>
        )}
        <SeatButton
          state={state}
          act={act}
          leaveLabel={translate('Masadan kalk (koltuk bilgisayara geçer)')}
        />
      </span>
    </div>
  );
}

function ChessStatus({ state, isOffered }: { state: SatrancState; isOffered: boolean }) {
  const { phase, seats, turn_seat, me, check } = state;
  // Compared with null because seat 0 is a valid turn.
  const onTurn = phase === 'playing' && turn_seat !== null ? seats[turn_seat] : null;
  const isMine = onTurn !== null && turn_seat === me.seat;
  // The usual case. An open offer or a check against me needs its own line instead; a check
  // against the opponent still shows the plain turn. When both hold, the offer is shown before the
  // check.
  if (onTurn && !isOffered && !(isMine && check)) return <TurnText userId={onTurn.user} isMine={isMine} />;
  return (
    <span className={joinClassNames('line', onTurn && 'mine')}>
      {!onTurn
        ? translate('Oyun bitti')
        : isOffered
          ? translate('Rakibin beraberlik teklif ediyor')
          : translate('Şah! Sıra sende')}
    </span>
  );
}

const QUESTION_MS = 3000;

/** Asks once, and takes the question back when nobody answers. */
function ResignControl({ isEarly, act }: { isEarly: boolean; act: Act }) {
  // The first click only asks. The second one, on the button that replaces the flag, sends the
  // resignation.
  const [isAsking, setAsking] = useState(false);
  useEffect(() => {
    if (!isAsking) return;
    const timer = setTimeout(() => setAsking(false), QUESTION_MS);
    // Runs when the question is answered or the control goes away, so an old timer can't close a
    // later question early.
    return () => clearTimeout(timer);
  }, [isAsking]);
  if (!isAsking) {
    return (
      <IconButton
        label={isEarly ? translate('Oyunu iptal et') : translate('Terk et')}
        onClick={() => setAsking(true)}
      >
        <Flag size={18} aria-hidden />
      </IconButton>
    );
  }
  const resign = () => {
    // Closes the question at once, without waiting for the next state.
    setAsking(false);
    act({ op: 'resign' });
  };
  return (
    <Button size="sm" variant="danger" onClick={resign}>
      {isEarly ? translate('İptal edilsin mi?') : translate('Terk edilsin mi?')}
    </Button>
  );
}
