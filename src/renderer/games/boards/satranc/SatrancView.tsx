import type { ComponentType } from 'react';
import type { SatrancState } from '../../../../domain/games/satranc.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const SatrancView: ComponentType<GameViewProps<SatrancState>> = () => null;
