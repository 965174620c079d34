/*
 * Gives the tests of one game a mocked gateway, a list of the sounds played and a function that
 * draws the game's view at a chosen size. Call it at the top level of a test file, since it
 * registers hooks there. The mocks are set once and stay; between tests only their records are
 * emptied.
 */
import { cleanup } from '@testing-library/react';
import type { ComponentType } from 'react';
import { afterEach, beforeEach, vi } from 'vitest';
import type { AnyGameState } from '../../domain/games/common.ts';
import type { GameKind, GameOp } from '../../domain/records.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable } from '../core/store/records-for-tests.ts';
import '../shell/theme/theme.css';
import './games.css';
import type { GameViewProps } from './kit/game.ts';
import { panelSizeOf } from './kit/panel-size.ts';
import { gameSoundRecipes } from './kit/sounds.ts';

type SoundName = keyof typeof gameSoundRecipes;

interface Panel {
  width?: number;
  height?: number;
  wide?: boolean;
}

/** A table for the tests of one game. It sends nothing and makes no sound, but notes both anew for each test. */
export function tableForTests<State extends AnyGameState>(
  kind: GameKind,
  View: ComponentType<GameViewProps<State>>,
  panel: Panel = {},
) {
  const send = vi.spyOn(gateway, 'send').mockImplementation(() => {});
  const sounds: SoundName[] = [];
  for (const name of Object.keys(gameSoundRecipes) as SoundName[]) {
    vi.spyOn(gameSoundRecipes, name).mockImplementation(() => void sounds.push(name));
  }
  beforeEach(() => ClientStore.setState(atTheTable()));
  afterEach(() => {
    cleanup();
    vi.clearAllMocks();
    // Emptied in place: the tests hold this very array, and a new one would never reach them.
    sounds.length = 0;
  });

  return {
    send,
    sounds,
    /** The moves that were sent. */
    sent: () => send.mock.calls.map(([, fields]) => (fields as unknown as { a: GameOp }).a),
    view(state: State, seq = 1, other: Panel = {}) {
      // The call's sizes win over those of the file, and these over the defaults: { width: 300 }
      // for the file and { wide: true } for the call give 300 × 800, wide.
      const { width = 440, height = 800, wide = false } = { ...panel, ...other };
      return (
        <div
          data-size={panelSizeOf({ width, height }, wide)}
          style={{ display: 'flex', flexDirection: 'column', height, width }}
        >
          <View
            channelId="oda"
            game={{ id: 'masa', kind, created_by: 'ali', seq, state, deadlineAt: null }}
            wide={wide}
          />
        </div>
      );
    },
  };
}
