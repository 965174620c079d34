import type { ComponentType } from 'react';
import type { AmiralState } from '../../../../domain/games/amiral.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const BattleshipView: ComponentType<GameViewProps<AmiralState>> = () => null;
