import type { ComponentType } from 'react';
import type { RenkState } from '../../../../domain/games/renk.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const RenkView: ComponentType<GameViewProps<RenkState>> = () => null;
