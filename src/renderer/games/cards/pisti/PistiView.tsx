import type { ComponentType } from 'react';
import type { PistiState } from '../../../../domain/games/pisti.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const PistiView: ComponentType<GameViewProps<PistiState>> = () => null;
