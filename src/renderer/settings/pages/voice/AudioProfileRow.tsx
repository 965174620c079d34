/*
 * Shows one saved sound profile as a row, with a button that applies it and a menu to rename,
 * overwrite, bind to a device or delete it. The row itself only remembers whether the name form or
 * the menu is open. Changes go through the store's functions by the profile's id, and the changed
 * profile comes back in through the props. The menu is mounted only while it is open, and looks up
 * the devices in use each time.
 */
import { Ellipsis, Mic, Volume2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import {
  applyAudioProfile,
  type AudioDevice,
  type AudioDeviceKind,
  type AudioProfile,
  deleteAudioProfile,
  effectiveAudioDevice,
  profileDisplayName,
  profileValues,
  uiStore,
  updateAudioProfile,
} from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, IconButton, Menu, menuOfGroups, toast } from '../../../shell/kit/index.ts';
import { SettingRow } from '../../../shell/settings-frame/index.ts';
import { audioSummary } from './audio-summary.ts';
import { ProfileNameForm } from './ProfileNameForm.tsx';

interface Props {
  profile: AudioProfile;
  /** The settings are as it says. */
  active: boolean;
}

/** A saved set of sound settings: what it does, and what can be done with it. */
export function AudioProfileRow({ profile, active }: Props) {
  const [isRenaming, setRenaming] = useState(false);
  // Both the place of the menu and its open state: null means closed, and a second click on the
  // button sets it back to null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const more = useRef<HTMLButtonElement>(null);
  const name = profileDisplayName(profile);
  const { device } = profile;

  if (isRenaming) {
    return (
      <ProfileNameForm
        initial={name}
        submit={translate('Kaydet')}
        onCancel={() => setRenaming(false)}
        onSubmit={(next) => {
          // The name is already trimmed and not empty, since the form doesn't submit it otherwise.
          updateAudioProfile(profile.id, { name: next });
          setRenaming(false);
        }}
      />
    );
  }
  // Once the profile is active, the button just pressed is unmounted and would take the keyboard
  // focus with it. The menu button stays in the row, so the focus moves there.
  const apply = () => {
    applyAudioProfile(profile.id);
    // This button goes.
    more.current?.focus();
  };
  return (
    <SettingRow
      title={
        <>
          {name} {active && <span className="kit-tag">{translate('Etkin')}</span>}
        </>
      }
      hint={
        <>
          {audioSummary(profile.values)}
          {device && (
            <span className="flex items-center gap-1 text-meta">
              {device.kind === 'input' ? <Mic size={14} aria-hidden /> : <Volume2 size={14} aria-hidden />}
              {device.label}
            </span>
          )}
        </>
      }
      control={
        <div className="flex items-center gap-2">
          {!active && (
            <Button variant="secondary" size="sm" onClick={apply}>
              {translate('Uygula')}
            </Button>
          )}
          <IconButton
            ref={more}
            label={translate('{name}: diğer', { name })}
            aria-haspopup="menu"
            aria-expanded={anchor !== null}
            onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
          >
            <Ellipsis size={18} aria-hidden />
          </IconButton>
          {anchor && (
            <ProfileMenu
              profile={profile}
              active={active}
              anchor={anchor}
              onClose={() => setAnchor(null)}
              onRename={() => setRenaming(true)}
            />
          )}
        </div>
      }
    />
  );
}

interface ProfileMenuProps extends Props {
  anchor: HTMLElement;
  onClose(): void;
  onRename(): void;
}

function ProfileMenu({ profile, active, anchor, onClose, onRename }: ProfileMenuProps) {
  const devices = useDevicesInUse();
  const name = profileDisplayName(profile);

  // Overwrites the saved values with the current sound settings; the name and the device aren't
  // part of this change. The item is disabled for an active profile, whose values are the same
  // already.
  const update = () => {
    updateAudioProfile(profile.id, { values: profileValues() });
    toast.success(translate('“{name}” güncellendi', { name }));
  };
  // Builds the menu item that binds the profile to the input or output device in use. Until the
  // device is known, or if there is none, the item is disabled and says that the name couldn't be
  // read.
  const bindingItem = (kind: AudioDeviceKind, label: string) => {
    const device = devices[kind];
    // A profile has one device at most, so binding an output replaces a bound input, and only the
    // item of the bound kind can be selected. The id or the label is enough for a match: a device
    // bound as id a1 with the label USB Mic still counts when it turns up as b2 with that label.
    const bound = profile.device?.kind === kind ? profile.device : undefined;
    return {
      label,
      description: device?.label ?? translate('Cihaz adı okunamadı'),
      disabled: !device,
      selected: Boolean(device && bound && (bound.id === device.id || bound.label === device.label)),
      onSelect() {
        if (!device) return;
        updateAudioProfile(profile.id, { device: { kind, ...device } });
        toast.success(translate('“{name}” eşlendi', { name }), {
          description: translate('{device} seçilince bu profile geçilir.', { device: device.label }),
        });
      },
    };
  };
  const remove = () =>
    uiStore.getState().ask({
      title: translate('“{name}” silinsin mi?', { name }),
      body: translate('Profil listeden kalkar. Şu anki ses ayarların değişmez.'),
      action: translate('Sil'),
      danger: true,
      // Runs only once the question is confirmed. Being async, it gives a promise and turns a
      // thrown error into a rejection.
      run: async () => deleteAudioProfile(profile.id),
    });

  return (
    <Menu
      anchor={anchor}
      align="end"
      width={260}
      onClose={onClose}
      items={menuOfGroups(
        [
          { label: translate('Yeniden adlandır'), onSelect: onRename },
          {
            label: translate('Şu anki ayarlarla güncelle'),
            description: active ? translate('Ayarlar zaten bu profille aynı.') : undefined,
            disabled: active,
            onSelect: update,
          },
        ],
        [
          { kind: 'label', label: translate('Cihazla eşle') },
          bindingItem('output', translate('Çıkış cihazı')),
          bindingItem('input', translate('Giriş cihazı')),
          profile.device && {
            label: translate('Eşlemeyi kaldır'),
            // The key is passed on purpose with undefined as its value, to clear the binding. This
            // item is in the menu only while there is one.
            onSelect: () => updateAudioProfile(profile.id, { device: undefined }),
          },
        ],
        [{ label: translate('Sil'), danger: true, onSelect: remove }],
      )}
    />
  );
}

type DevicesInUse = Record<AudioDeviceKind, AudioDevice | null>;

/**
 * Null for both kinds until both lookups are done, so the two binding items become usable
 * together.
 */
function useDevicesInUse(): DevicesInUse {
  const [devices, setDevices] = useState<DevicesInUse>({ input: null, output: null });
  useEffect(() => {
    // The menu can close before the devices are known; the cleanup then clears this flag and the
    // late result is dropped.
    let isOpen = true;
    void Promise.all([effectiveAudioDevice('input'), effectiveAudioDevice('output')]).then(
      ([input, output]) => isOpen && setDevices({ input, output }),
    );
    return () => {
      isOpen = false;
    };
  }, []);
  return devices;
}
