import { Play, Plus } from 'lucide-react';
import { useEffect, useState } from 'react';
import { SOUNDBOARD_MAX_SOUNDS } from '../../../domain/limits.ts';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { soundboardStore } from '../../core/sounds/index.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { serverExtrasStore } from '../../core/stores/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Button, ChoiceRow, IconButton, Modal, Requested, toast, useAction } from '../../shell/kit/index.ts';
import { AddSoundDialog } from './AddSoundDialog.tsx';
import './soundboard.css';
import { previewSound } from './SoundTile.tsx';

interface EntrySoundPickerProps {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

/** The sound that greets me when I join a voice channel of the server. */
export function EntrySoundPicker({ serverId, open, onClose }: EntrySoundPickerProps) {
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId));
  const sounds = soundboardStore(({ byServer }) => byServer[serverId]);
  const current = serverExtrasStore(({ entrySound }) => entrySound[serverId] ?? null);
  const canManage = hasPermission(useServerPermissions(serverId), PERMISSIONS.MANAGE_SERVER);
  const [adding, setAdding] = useState<object | null>(null);
  const isMissing = !sounds;
  useEffect(() => {
    if (isMissing)
      soundboardStore
        .getState()
        .load(serverId)
        .catch(() => {});
  }, [serverId, isMissing]);

  const { isBusy, run: pick } = useAction(
    async (soundId: Id | null) => {
      if (soundId === current) return;
      const { sound_id } = await restApi.setEntrySound(serverId, soundId);
      serverExtrasStore.setState(({ entrySound }) => ({
        entrySound: { ...entrySound, [serverId]: sound_id },
      }));
    },
    '',
    (why) =>
      why !== undefined && toast.error(translate('Giriş sesi seçilemedi'), { description: why || undefined }),
  );

  return (
    <Modal
      open={open}
      onClose={onClose}
      width={440}
      title={translate('Giriş sesim')}
      description={
        server?.entry_sounds === false
          ? translate('Bu sunucuda giriş sesleri kapalı; seçimin yine saklanır.')
          : translate(
              '{name} sunucusunda bir ses kanalına girince kanaldakiler bu sesi duyar. Arayüz seslerini kapatanlar duymaz.',
              { name: server?.name ?? '' },
            )
      }
      footer={
        <>
          {canManage && sounds && sounds.length < SOUNDBOARD_MAX_SOUNDS && (
            <Button variant="ghost" className="mr-auto -ml-4" onClick={() => setAdding({})}>
              <Plus size={16} aria-hidden />
              {translate('Ses ekle')}
            </Button>
          )}
          <Button variant="secondary" onClick={onClose}>
            {translate('Tamam')}
          </Button>
        </>
      }
    >
      {sounds ? (
        <div
          role="radiogroup"
          aria-label={translateWithContext('katılma', 'Giriş sesi')}
          aria-busy={isBusy}
          className="entry-sounds"
        >
          <ChoiceRow
            kind="radio"
            checked={current === null}
            label={translate('Giriş sesi yok')}
            onSelect={() => void pick(null)}
          />
          {sounds.map((sound) => {
            const label = sound.emoji ? `${sound.emoji} ${sound.name}` : sound.name;
            return (
              <div key={sound.id}>
                <ChoiceRow
                  kind="radio"
                  checked={current === sound.id}
                  label={label}
                  onSelect={() => void pick(sound.id)}
                />
                <IconButton
                  label={translate('{label}: dinle', { label })}
                  onClick={() => previewSound(sound)}
                >
                  <Play size={18} aria-hidden />
                </IconButton>
              </div>
            );
          })}
          {!sounds.length && (
            <p className="kit-hint">
              {canManage
                ? translate(
                    'Bu sunucunun ses tablosunda henüz ses yok. “Ses ekle” ile bir ses yükle; sonra burada seç.',
                  )
                : translate(
                    'Bu sunucunun ses tablosunda henüz ses yok. Sunucuyu yönetenlerden ses eklemesini iste.',
                  )}
            </p>
          )}
        </div>
      ) : (
        <p role="status" className="text-muted">
          {translate('Sesler yükleniyor…')}
        </p>
      )}
      <Requested request={adding}>
        {(_, isOpen) => <AddSoundDialog serverId={serverId} open={isOpen} onClose={() => setAdding(null)} />}
      </Requested>
    </Modal>
  );
}
