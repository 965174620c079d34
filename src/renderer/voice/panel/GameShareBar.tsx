/*
 * Shows the game that focusStore names, how long it has been played, and a button to stream it.
 * The button goes by the voice session: it opens the settings of a running share, explains why
 * streaming isn't possible, or calls shareGame. That looks for the game's window through
 * window.korva and starts with the saved preferences, or leaves the choice to the share picker if
 * it finds none.
 */
import { Gamepad2, MonitorUp } from 'lucide-react';
import { apiErrorText } from '../../core/api/index.ts';
import { useNow } from '../../core/now.ts';
import { focusStore } from '../../core/notices/index.ts';
import { ClientStore, useActivity } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { formatElapsed } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { IconButton, toast, useSubmit } from '../../shell/kit/index.ts';
import { MediaImage } from '../../shell/members/index.ts';
import { adviceOn } from '../engine/message-of.ts';
import { loadSharePrefs } from '../share-settings.ts';
import './voice-panel.css';

/** Offers to stream the game that I play. */
export function GameShareBar() {
  const game = focusStore((focus) => focus.game);
  return game && <Bar game={game} />;
}

function Bar({ game }: { game: string }) {
  const myId = ClientStore(({ me }) => me?.id);
  const found = useActivity(myId);
  // My activity may be about another program than the focused game. Its icon and start time would
  // then be wrong, so the bar does without both.
  const activity = found?.name === game ? found : null;
  // The clock is needed only for the elapsed time, and so runs only with an activity, every 30
  // seconds.
  const now = useNow(30_000, activity !== null);
  return (
    <div className="game-share">
      {activity?.icon ? (
        <MediaImage id={activity.icon} size={32} kind="icon" />
      ) : (
        <Gamepad2 size={20} aria-hidden />
      )}
      <span className="min-w-0 flex-1">
        <strong>{game}</strong>
        <small>
          {activity
            ? translate('Oynuyor · {time}', { time: formatElapsed(activity.started_at, now) })
            : translate('Oynuyor')}
        </small>
      </span>
      <ShareGameButton game={game} />
    </div>
  );
}

function ShareGameButton({ game }: { game: string }) {
  const isIn = voiceSessionStore((session) => session.status !== 'idle');
  const isSharing = voiceSessionStore((session) => session.sharing !== null);
  const canStream = voiceSessionStore((session) => session.canStream);
  // The order matters: whoever is already sharing gets to the settings even if canStream is false.
  // The handler below asks in the same order, and reuses this text for its error.
  const label = !isIn
    ? translate('Yayınlamak için bir ses kanalına katıl')
    : isSharing
      ? translate('Yayındasın · ayarlar')
      : canStream
        ? translate('{game} oyununu yayınla', { game })
        : translate('Bu kanalda yayın açma iznin yok');

  // aria-disabled only announces the state and doesn't stop clicks, hence the check of isIn here.
  // The promise of shareGame is returned for useSubmit to wait on.
  const { isBusy, submit } = useSubmit(() => {
    if (!isIn) return;
    if (isSharing) return uiStore.getState().openSharePicker();
    if (!canStream) return void toast.error(label);
    return shareGame(game);
  });
  return (
    <IconButton label={label} active={isSharing} aria-disabled={!isIn || isBusy} onClick={submit}>
      <MonitorUp size={18} aria-hidden />
    </IconButton>
  );
}

async function shareGame(game: string): Promise<void> {
  const host = window.korva;
  // In a browser there is no host, which gives undefined, and a failed search gives null. Both
  // lead to the picker.
  const sourceId = await host?.gameShareSource(game).catch(() => null);
  if (!sourceId) {
    toast(translate('{game} penceresi bulunamadı', { game }), {
      description: translate('Yayınlanacak pencereyi seç.'),
    });
    return uiStore.getState().openSharePicker();
  }
  const { preset, mode, layers, audio } = loadSharePrefs();
  // The host is there for certain, since the source came from it. If asking about sound fails, the
  // share starts without it.
  const hasAudio = audio && (await host!.screenAudioSupported().catch(() => false));
  // Failures end here as a toast, so the caller sees none.
  await voiceFacade
    .startShare({ sourceId, preset, mode, layers, audio: hasAudio })
    .catch((error: unknown) =>
      toast.error(translate('Yayın başlatılamadı'), { description: apiErrorText(error, adviceOn(error)) }),
    );
}
