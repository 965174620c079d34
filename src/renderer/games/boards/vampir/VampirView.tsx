import type { ComponentType } from 'react';
import type { VampirState } from '../../../../domain/games/vampir.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const VampirView: ComponentType<GameViewProps<VampirState>> = () => null;
