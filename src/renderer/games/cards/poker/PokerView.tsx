import type { ComponentType } from 'react';
import type { PokerState } from '../../../../domain/games/poker.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const PokerView: ComponentType<GameViewProps<PokerState>> = () => null;
