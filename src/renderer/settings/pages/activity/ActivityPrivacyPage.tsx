/*
 * Here the user decides whether games and music are shared, and sees what is being noticed right
 * now. GameSharing and MusicSharing work alike: each reads its preference, looks up the user's own
 * entry by id, and checks through window.korva whether this device can notice anything. The card's
 * text is then chosen in a fixed order: not possible here, sharing turned off, something found,
 * nothing found. MyGamesSection stands between them and handles single games.
 */
import type { ReactNode } from 'react';
import { ClientStore, useActivity, useListening } from '../../../core/store/index.ts';
import { formatElapsed, listeningLabel } from '../../../core/tokens/index.ts';
import { translate } from '../../../core/translate.ts';
import { SettingsGroup, SettingsHeader, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { MyGamesSection } from './MyGamesSection.tsx';

/** Whether others see what I play and listen to. Only the desktop program can know either. */
export const ActivityPrivacyPage = () => (
  <>
    <SettingsHeader>{translate('Etkinlik gizliliği')}</SettingsHeader>
    <GameSharing />
    <MyGamesSection />
    <MusicSharing />
  </>
);

/**
 * With a name and a start time the card joins both, as in 'VALORANT · 42 dk'. Without started_at
 * the empty part is filtered out and the name stands alone, with no dangling separator.
 */
function GameSharing() {
  const { shareActivity, set } = usePrefsFields('shareActivity');
  // The id is undefined while no user is loaded; the hook is still called, as hooks may not be
  // skipped.
  const activity = useActivity(ClientStore(({ me }) => me?.id));
  // Tests for the function itself, not just for the bridge: without window.korva, or with a bridge
  // that lacks onActivity, this is false. The switch is then disabled but goes on showing the
  // stored choice.
  const canDetect = window.korva?.onActivity !== undefined;
  return (
    <SettingsGroup
      title={translate('Oyun etkinliği')}
      hint={translate(
        'Arkadaşların ve sunucudaki üyeler ne oynadığını ve ne kadar süredir oynadığını görür (“VALORANT oynuyor · 42 dk”).',
      )}
    >
      <SwitchRow
        title={translate('Oynadığın oyunu göster')}
        hint={translate(
          'Açıkken KORVA yarım dakikada bir açık programlara bakar ve bilinen bir oyun bulursa yalnızca adını paylaşır. Kapalıyken hiçbir program taranmaz.',
        )}
        disabled={!canDetect}
        checked={shareActivity}
        onChange={(next) => set({ shareActivity: next })}
      />
      <NowCard caption={translate('Şu an algılanan')}>
        {!canDetect
          ? translate('Yalnızca masaüstü uygulamasında')
          : !shareActivity
            ? translate('Paylaşım kapalı')
            : activity?.name
              ? [activity.name, activity.started_at && formatElapsed(activity.started_at)]
                  .filter(Boolean)
                  .join(' · ')
              : translate('Algılanan oyun yok')}
      </NowCard>
    </SettingsGroup>
  );
}

/**
 * Unlike the game switch, this one shows as off wherever music can't be read, even if the stored
 * preference is on. The preference itself is left alone.
 */
function MusicSharing() {
  const { shareListening, set } = usePrefsFields('shareListening');
  const listening = useListening(ClientStore(({ me }) => me?.id));
  // Stricter than the test for games: the platform must be Windows as well. A desktop bridge on
  // another system can thus offer game sharing while this section stays disabled.
  const canRead = window.korva?.platform === 'win32' && window.korva.onActivity !== undefined;
  // An entry may still be in the store when sharing is off, so it is dropped here. Both the card's
  // text and its note read `track`, which keeps the app's label from showing beside the text that
  // says sharing is off.
  const track = canRead && shareListening ? listening : null;
  return (
    <SettingsGroup
      title={translate('Müzik')}
      hint={translate(
        'Spotify, Apple Music ya da tarayıcıda çalan müzik (Spotify Web, YouTube Music) arkadaşlarına “Spotify dinliyor · Şarkı · Sanatçı” olarak görünür. Bilgi Windows’un “şu an çalan” özelliğinden okunur; hesap bağlamak gerekmez. Tarayıcıdaki sıradan videolar gösterilmez.',
      )}
    >
      <SwitchRow
        title={translate('Dinlediğin müziği göster')}
        hint={
          canRead
            ? translate('Kapalıyken çalan medya hiç okunmaz.')
            : translate('Şimdilik yalnızca Windows’ta.')
        }
        disabled={!canRead}
        checked={shareListening && canRead}
        onChange={(next) => set({ shareListening: next })}
      />
      <NowCard caption={translate('Şu an çalan')} note={track && listeningLabel(track.app)}>
        {!canRead
          ? translate('Yalnızca Windows masaüstü uygulamasında')
          : !shareListening
            ? translate('Paylaşım kapalı')
            : track
              ? [track.title, track.artist].filter(Boolean).join(' · ')
              : translate('Çalan müzik yok')}
      </NowCard>
    </SettingsGroup>
  );
}

interface NowCardProps {
  caption: string;
  /**
   * Left out of the card when null or undefined, as with music when there is no track.
   */
  note?: ReactNode;
  children: ReactNode;
}

/** What is noticed at this moment. */
const NowCard = ({ caption, note, children }: NowCardProps) => (
  <div className="mt-3 rounded-lg bg-sheet-2 px-4 py-3">
    <p className="text-meta font-semibold text-muted">{caption}</p>
    <p className="truncate font-medium">{children}</p>
    {note && <p className="truncate text-small text-muted">{note}</p>}
  </div>
);
