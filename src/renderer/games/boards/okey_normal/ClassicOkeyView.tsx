import type { ComponentType } from 'react';
import type { OkeyState } from '../../../../domain/games/okey-normal.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const ClassicOkeyView: ComponentType<GameViewProps<OkeyState>> = () => null;
