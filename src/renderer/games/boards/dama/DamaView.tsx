import type { ComponentType } from 'react';
import type { DamaState } from '../../../../domain/games/dama.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const DamaView: ComponentType<GameViewProps<DamaState>> = () => null;
