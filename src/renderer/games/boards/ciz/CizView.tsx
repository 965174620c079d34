import type { ComponentType } from 'react';
import type { CizState } from '../../../../domain/games/ciz.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const CizView: ComponentType<GameViewProps<CizState>> = () => null;
