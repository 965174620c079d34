/*
 * Shows when notices should hold back: the game mode choice, a line on what is detected now, and
 * the quiet hours below it. The choice is kept in `notifyStore`, while the detected game and the
 * switch-off for this session come from `focusStore`. `GameModeStatus` reads the same stores
 * itself and turns them into one sentence, testing the cases in a fixed order. Only `canDetect` is
 * handed to it.
 */
import { Gamepad2 } from 'lucide-react';
import {
  focusStore,
  type NotifySettings,
  notifyStore,
  setGameModeSessionOff,
  useGameModeActive,
} from '../../../core/notices/index.ts';
import { prefsStore } from '../../../core/stores/index.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button, SegmentedControl } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { QuietHoursSettings } from './QuietHoursSettings.tsx';

/**
 * Taken from the settings type, so the options below can't name a mode that the store doesn't
 * know.
 */
type GameMode = NotifySettings['gameMode'];

/**
 * Ordered from no effect to the strongest; the labels are translated once, when the module loads.
 */
const GAME_MODE_OPTIONS: readonly { value: GameMode; label: string; hint: string }[] = [
  { value: 'off', label: translate('Kapalı'), hint: translate('Oyunda her şey aynı.') },
  { value: 'quiet', label: translate('Sesleri kıs'), hint: translate('Bildirim sesi çalmaz.') },
  { value: 'dnd', label: translate('Rahatsız Etmeyin'), hint: translate('Ses ve bildirim yok.') },
];

/** When to leave me alone: while I play, and at certain hours. */
export function GameModeSettings() {
  const { gameMode, set } = notifyStore();
  // `sessionOff` is apart from the stored mode: the button flips it for this session and leaves
  // `gameMode` as chosen.
  const { game, sessionOff } = focusStore();
  // Decides only the colour of the icon; the words beside it come from `GameModeStatus`.
  const isActive = useGameModeActive() !== null;
  // Only the desktop program sees which programs run.
  const canDetect = window.korva?.onActivity !== undefined;
  return (
    <SettingsGroup title={translate('Odak')}>
      <SettingRow
        title={translate('Oyun modu')}
        hint={translate(
          'Bilinen bir oyun açılınca devreye girer, oyun kapanınca önceki durumun geri gelir. Durumunu kendin seçtiysen ona dokunulmaz.',
        )}
        disabled={!canDetect}
        control={
          <SegmentedControl
            label={translate('Oyun modu')}
            options={GAME_MODE_OPTIONS}
            value={gameMode}
            onChange={(next) => canDetect && set({ gameMode: next })}
          />
        }
      />
      <div className="flex min-h-12 flex-wrap items-center gap-2 border-b border-line py-2 text-small text-muted">
        <Gamepad2 size={16} aria-hidden className={isActive ? 'text-ember' : undefined} />
        <p role="status" className="min-w-0 flex-1">
          <GameModeStatus canDetect={canDetect} />
        </p>
        {game !== null && gameMode !== 'off' && (
          <Button variant="secondary" size="sm" onClick={() => setGameModeSessionOff(!sessionOff)}>
            {sessionOff ? translateWithContext('oyun modu', 'Yeniden aç') : translate('Bu oturum için kapat')}
          </Button>
        )}
      </div>
      <QuietHoursSettings />
    </SettingsGroup>
  );
}

/**
 * The order of the returns matters, as several conditions can hold together and the first one
 * wins.
 */
function GameModeStatus({ canDetect }: { canDetect: boolean }) {
  // Selects only whether the mode is off, since 'quiet' and 'dnd' read the same here.
  const isOff = notifyStore(({ gameMode }) => gameMode === 'off');
  const isShared = prefsStore(({ shareActivity }) => shareActivity);
  const { game, sessionOff } = focusStore();
  // Comes first because a stored mode such as 'quiet' means nothing where no game can be seen.
  if (!canDetect) return translate('Oyun algılama yalnızca masaüstü uygulamasında.');
  // Comes before the game, so a game detected for sharing isn't announced as game mode being on.
  // With the mode off and sharing on, the text says that detection still runs.
  if (isOff) {
    return isShared
      ? translate('Oyun algılama açık (paylaşım için).')
      : translate('Kapalıyken programlar taranmaz.');
  }
  // Tests for null, the store's sign for no game. By now the mode isn't off, so this text goes
  // with the button that ends or resumes game mode for the session.
  if (game !== null) {
    return sessionOff
      ? translate('{game} açık, ama oyun modunu bu oturum için kapattın.', { game })
      : translate('{game} açık: oyun modu etkin.', { game });
  }
  // The mode is on but no game is detected. Without sharing, the text adds that detection stays on
  // this device.
  return isShared
    ? translate('Şu an algılanan oyun yok.')
    : translate('Şu an algılanan oyun yok. Oyun yalnızca bu cihazda algılanır, kimseyle paylaşılmaz.');
}
