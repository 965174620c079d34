import type { ComponentType } from 'react';
import type { BlackjackState } from '../../../../domain/games/blackjack.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const BlackjackView: ComponentType<GameViewProps<BlackjackState>> = () => null;
