import { PhoneOff } from 'lucide-react';
import { useShallow } from 'zustand/react/shallow';
import { notesStore, showConversation } from '../../core/people/index.ts';
import { ClientStore, dmDisplayName, goToPlace } from '../../core/store/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { channelIndex } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { isEffectivelyMuted, voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { SignalIcon } from '../../shell/channels/index.ts';
import { IconButton, Tooltip } from '../../shell/kit/index.ts';
import { MicLevelMeter } from '../MicLevelMeter.tsx';
import { MyStreamWatchers } from '../watchers.tsx';
import { connectionColor, connectionText } from './connection-state.ts';
import { ConnectionStatsTooltip } from './ConnectionStatsTooltip.tsx';
import { NoiseToggle } from './NoiseToggle.tsx';
import { ShareToggle } from './ShareToggle.tsx';
import './voice-panel.css';

/** The running voice connection: how it is, where it leads, and what goes out through it. */
export function VoiceConnectionPanel() {
  // Reduced to a boolean, so a change inside the share, such as another preset, doesn't draw the
  // panel again.
  const isSharing = voiceSessionStore((session) => session.sharing !== null);
  return (
    <section aria-label={translate('Ses bağlantısı')} className="voice-panel">
      <div className="top">
        <div className="min-w-0 flex-1">
          <ConnectionState />
          <PlaceLink />
        </div>
        <IconButton
          label={translate('Bağlantıyı kes')}
          className="leave"
          onClick={() => voiceFacade.leave().catch(() => {})}
        >
          <PhoneOff size={18} aria-hidden />
        </IconButton>
      </div>
      <MicLevelMeter height={4} className="my-2.5" />
      <MicLine />
      <div className="toggles">
        <ShareToggle />
        <NoiseToggle />
      </div>
      {isSharing && <MyStreamWatchers />}
    </section>
  );
}

function ConnectionState() {
  const myId = ClientStore(({ me }) => me?.id);
  // The selector builds a new object at each call. useShallow compares its two fields instead,
  // without which any change of the session would count as a change here.
  const { text, color } = voiceSessionStore(
    useShallow(({ status, stats, netWarn, quality }) => {
      const isLost = quality[myId ?? ''] === 'lost';
      // A network warning only turns 'speak' into 'warn' and never softens 'danger': connected
      // with 300 ms and netWarn set, the colour stays 'danger' while the text speaks of an
      // unsteady connection.
      const found = connectionColor(status, stats, isLost);
      return {
        text: connectionText(status, netWarn, isLost),
        color: netWarn && found === 'speak' ? 'warn' : found,
      };
    }),
  );
  return (
    <div className="state" data-color={color}>
      <Tooltip label={<ConnectionStatsTooltip />}>
        <span
          role="img"
          aria-label={translate('Bağlantı ayrıntıları')}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard reaches its tooltip too
          tabIndex={0}
          className="flex rounded-sm"
        >
          <SignalIcon size={16} weak={color !== 'speak'} />
        </span>
      </Tooltip>
      <span role="status" className="truncate">
        {text}
      </span>
    </div>
  );
}

/** What to know about my microphone before I speak. */
function MicLine() {
  // Null unless the input mode is push to talk; the line then has only the AFK and game notices to
  // give.
  const key = audioStore(({ inputMode, pttLabel }) => (inputMode === 'ptt' ? pttLabel : null));
  const text = voiceSessionStore((session) => {
    if (session.afk) return translate('AFK kanalındasın');
    if (session.gameMuted) return translate('Oyun sırasında mikrofon kapalı');
    if (key === null) return null;
    if (isEffectivelyMuted(session) || !session.canSpeak) return translate('Mikrofonun kapalı');
    return session.pttActive ? translate('Konuşuyorsun') : translate('Konuşmak için {key}', { key });
  });
  return text && <p className="mic-line">{text}</p>;
}

/** Where I am connected, and the way there. */
function PlaceLink() {
  const serverId = voiceSessionStore((session) => session.serverId);
  const channelId = voiceSessionStore((session) => session.channelId);
  const dm = ClientStore(({ dms }) => dms[channelId ?? '']);
  // The selector ignores the store's state; going through the store works the name out again
  // whenever the notes change.
  const people = notesStore(() => dm && dmDisplayName(dm));
  // A server gives "channel / server", with '…' for a name that isn't found yet. Without a server
  // it is a call in a conversation: its kind, then the people's names if there are any.
  const place = ClientStore(({ details, servers }) => {
    if (!channelId) return '';
    if (serverId) {
      const channel = channelIndex(details).get(channelId)?.channel.name ?? '…';
      return `${channel} / ${servers.find(({ id }) => id === serverId)?.name ?? '…'}`;
    }
    const kind = dm?.kind === 'group' ? translate('Grup araması') : translate('Özel arama');
    return people ? `${kind} · ${people}` : kind;
  });
  // The server id tells the two kinds of place apart: with it the channel is opened in its server,
  // without it the channel id is that of a conversation.
  const go = () => {
    if (!channelId) return;
    if (serverId) goToPlace(serverId, channelId);
    else void showConversation(channelId);
  };
  return (
    <button type="button" className="place" onClick={go}>
      {place}
    </button>
  );
}
