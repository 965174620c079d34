/*
 * Chooses between the lobby and the village, and hands both the same state and `act`. In the
 * village the overlay is passed into the scene as its child, while the action bar, role card,
 * whispers and log stand beside it.
 */
import type { VampirState } from '../../../../domain/games/vampir.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { actIn, type GameTableProps, type GameViewProps } from '../../kit/index.ts';
import { useVampirSounds } from './use-vampir-sounds.ts';
import './vampir.css';
import { VampirActionBar } from './VampirActionBar.tsx';
import { VampirLobby } from './VampirLobby.tsx';
import { VampirOverlay } from './VampirOverlay.tsx';
import { VampirRoleCard } from './VampirRoleCard.tsx';
import { VampirScene } from './VampirScene.tsx';
import { VampirWhisperChat } from './VampirWhisperChat.tsx';
import { VillageLog } from './VillageLog.tsx';

export function VampirView({ channelId, game }: GameViewProps<VampirState>) {
  const { state } = game;
  const act = actIn(channelId);
  // Has to come before the early return: hooks must run in every render, and the sounds need to
  // see the change out of the lobby too.
  useVampirSounds(state);
  if (state.phase === 'lobby') return <VampirLobby s={state} act={act} />;
  return <Village game={game} act={act} />;
}

/**
 * Watchers have no seat and so get no role card. The whispers are for vampires and go away at the
 * end.
 */
function Village({ game: { state, deadlineAt }, act }: Pick<GameTableProps<VampirState>, 'game' | 'act'>) {
  const { phase, me } = state;
  return (
    <div className={joinClassNames('vampir', me.role === 'vampir' && 'whispering')}>
      <VampirScene s={state} act={act} deadlineAt={deadlineAt}>
        <VampirOverlay s={state} act={act} />
      </VampirScene>
      <div className="side">
        <VampirActionBar s={state} act={act} />
        {me.seat !== null && me.role && <VampirRoleCard s={state} role={me.role} />}
        {me.role === 'vampir' && phase !== 'end' && <VampirWhisperChat s={state} act={act} />}
        <VillageLog s={state} />
      </div>
    </div>
  );
}
