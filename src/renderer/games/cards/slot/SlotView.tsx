import type { ComponentType } from 'react';
import type { SlotState } from '../../../../domain/games/slot.ts';
import type { GameViewProps } from '../../kit/game.ts';

export const SlotView: ComponentType<GameViewProps<SlotState>> = () => null;
