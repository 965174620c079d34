import type { ComponentType } from 'react';
import type { EmlakState } from '../../../../domain/games/emlak.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const EmlakView: ComponentType<GameViewProps<EmlakState>> = () => null;
