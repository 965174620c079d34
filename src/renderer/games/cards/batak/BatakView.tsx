import type { ComponentType } from 'react';
import type { BatakState } from '../../../../domain/games/batak.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const BatakView: ComponentType<GameViewProps<BatakState>> = () => null;
