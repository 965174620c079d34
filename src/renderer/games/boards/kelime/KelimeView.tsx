/*
 * Shows the lobby or the board, depending on the phase, and hands both the same way to act in the
 * channel.
 */
import type { KelimeState } from '../../../../domain/games/kelime.ts';
import { actIn, type GameViewProps } from '../../kit/index.ts';
import { useKelimeContrast } from './contrast.ts';
import './kelime.css';
import { KelimeBoard } from './KelimeBoard.tsx';
import { KelimeLobby } from './KelimeLobby.tsx';
import { useKelimeSounds } from './use-kelime-sounds.ts';

export function KelimeView({ channelId, game, wide }: GameViewProps<KelimeState>) {
  const act = actIn(channelId);
  const [isContrast, toggleContrast] = useKelimeContrast();
  // Called before the early return below, because React needs the same hooks in every render.
  useKelimeSounds(game.state);
  if (game.state.phase === 'lobby') return <KelimeLobby state={game.state} act={act} />;
  return (
    <KelimeBoard game={game} wide={wide} act={act} isContrast={isContrast} toggleContrast={toggleContrast} />
  );
}
