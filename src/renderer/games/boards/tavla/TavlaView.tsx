import type { ComponentType } from 'react';
import type { TavlaState } from '../../../../domain/games/tavla.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const TavlaView: ComponentType<GameViewProps<TavlaState>> = () => null;
