import type { ComponentType } from 'react';
import type { OkeyState } from '../../../../domain/games/okey.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const Okey101View: ComponentType<GameViewProps<OkeyState>> = () => null;
