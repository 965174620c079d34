import { Drum, Plus, Volume2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { SOUNDBOARD_MAX_SOUNDS } from '../../../domain/limits.ts';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, Sound } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import {
  favoriteSounds,
  sendSoundPlay,
  SOUNDBOARD_PLAY_COOLDOWN_MS,
  soundboardStore,
} from '../../core/sounds/index.ts';
import { useServerPermissions } from '../../core/store/index.ts';
import { prefsStore, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { toastApiError } from '../../messaging/shared/toast-api-error.ts';
import { ButtonPopover } from '../../shell/kit/ButtonPopover.tsx';
import { EmptyState, Requested, Slider, Tooltip, useZIndex, ZLayer } from '../../shell/kit/index.ts';
import { AddSoundDialog } from './AddSoundDialog.tsx';
import './soundboard.css';
import { SoundTile } from './SoundTile.tsx';

interface SoundboardPopoverProps {
  serverId: Id;
  anchor: HTMLElement;
  onClose(): void;
}

/** The sounds of the server, to play to everybody in my voice channel. */
export function SoundboardPopover({ serverId, anchor, onClose }: SoundboardPopoverProps) {
  // Under the dialogs that are opened from it.
  const z = useZIndex(45);
  const [adding, setAdding] = useState<object | null>(null);
  useEffect(() => {
    soundboardStore
      .getState()
      .load(serverId)
      .catch(toastApiError(translate('Ses efektleri alınamadı.')));
  }, [serverId]);

  return (
    <ZLayer z={z}>
      <ButtonPopover
        anchor={anchor}
        label={translate('Ses efektleri')}
        z={z}
        side="top"
        sideOffset={10}
        className="soundboard"
        isBusy={() => adding !== null || uiStore.getState().confirm !== null}
        onClose={onClose}
      >
        <header>
          <strong>{translate('Ses efektleri')}</strong>
          <VolumeSlider />
        </header>
        <Sounds serverId={serverId} onAdd={() => setAdding({})} />
      </ButtonPopover>
      <Requested request={adding}>
        {(_, open) => <AddSoundDialog serverId={serverId} open={open} onClose={() => setAdding(null)} />}
      </Requested>
    </ZLayer>
  );
}

function VolumeSlider() {
  const volume = prefsStore(({ soundboardVolume }) => soundboardVolume);
  return (
    <Tooltip label={translate('Ses efektlerinin düzeyi (yalnızca sende)')}>
      <span className="volume">
        <Volume2 size={16} aria-hidden />
        <Slider
          label={translate('Ses efekti düzeyi')}
          value={volume}
          format={(v) => translate('%{v}', { v })}
          onChange={(soundboardVolume) => prefsStore.getState().set({ soundboardVolume })}
        />
      </span>
    </Tooltip>
  );
}

function Sounds({ serverId, onAdd }: { serverId: Id; onAdd(): void }) {
  const sounds = soundboardStore(({ byServer }) => byServer[serverId]);
  const favoriteIds = prefsStore(({ soundFavorites }) => soundFavorites);
  const canManage = hasPermission(useServerPermissions(serverId), PERMISSIONS.MANAGE_SERVER);
  const { cooling, play } = useCoolingPlay();
  if (!sounds) return <p role="status">{translate('Yükleniyor…')}</p>;

  const favorites = favoriteSounds(sounds, favoriteIds);
  const others = sounds.filter((sound) => !favorites.includes(sound));
  const tile = (sound: Sound, slot?: number) => (
    <SoundTile
      key={sound.id}
      sound={sound}
      slot={slot}
      cooling={cooling}
      canManage={canManage}
      onPlay={play}
      onRemove={confirmRemove}
    />
  );
  return (
    <>
      {!sounds.length && (
        <EmptyState icon={<Drum size={32} aria-hidden />} title={translate('Henüz ses efekti yok')}>
          {canManage
            ? translate('Kısa bir ses yükle (en çok 15 saniye): kanaldaki herkes tek tıkla duyar.')
            : translate('Sunucuyu yönetenler ses efekti ekleyebilir.')}
        </EmptyState>
      )}
      <div className="sounds">
        {/* One list: whoever makes a favourite by the keyboard stays on its star. */}
        {[
          favorites.length > 0 && <h3 key="favorites">{translate('Favoriler')}</h3>,
          ...favorites.map((sound, place) => tile(sound, place + 1)),
          favorites.length > 0 && others.length > 0 && <h3 key="others">{translate('Tüm sesler')}</h3>,
          ...others.map((sound) => tile(sound)),
        ]}
        {canManage && sounds.length < SOUNDBOARD_MAX_SOUNDS && (
          <div className="sound">
            <button type="button" className="play" onClick={onAdd}>
              <Plus size={20} aria-hidden />
              <span>{translate('Ses ekle')}</span>
            </button>
          </div>
        )}
      </div>
    </>
  );
}

/** The server plays it to everybody, me included; then the next one has to wait a little. */
function useCoolingPlay() {
  const [cooling, setCooling] = useState<Id | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const play = ({ id }: Sound) => {
    sendSoundPlay(id);
    setCooling(id);
    timer.current = setTimeout(() => setCooling(null), SOUNDBOARD_PLAY_COOLDOWN_MS);
  };
  return { cooling, play };
}

const confirmRemove = ({ id, name }: Sound): void =>
  uiStore.getState().ask({
    title: translate('“{title}” silinsin mi?', { title: name }),
    body: translate('Ses efekti sunucudan kaldırılır; geri alınamaz.'),
    action: translate('Sil'),
    danger: true,
    run: () => restApi.deleteSound(id),
  });
