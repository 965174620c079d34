import type { ComponentType } from 'react';
import type { KingState } from '../../../../domain/games/king.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const KingView: ComponentType<GameViewProps<KingState>> = () => null;
