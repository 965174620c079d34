import type { ComponentType } from 'react';
import type { Okey101State } from '../../../../domain/games/okey.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const Okey101View: ComponentType<GameViewProps<Okey101State>> = () => null;
