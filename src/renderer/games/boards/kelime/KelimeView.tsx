import type { ComponentType } from 'react';
import type { KelimeState } from '../../../../domain/games/kelime.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const KelimeView: ComponentType<GameViewProps<KelimeState>> = () => null;
