/*
 * Shows a form that makes a channel of a chosen kind, with templates that fill in kind, name and
 * sometimes a bitrate. The name is normalized twice: for the field whenever a template or a kind
 * is chosen, and once more for what is sent. The categories come live from the client store, so
 * the one that the dialog was opened for may vanish meanwhile; then a list appears to choose
 * another place, and submitting waits until the chosen one exists. Making the channel and going to
 * it is left to createChannel.
 */
import { useState } from 'react';
import type { Category, Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { normalizeChannelName } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/index.ts';
import { ChoiceRow, Field, FormDialog, isNarrowLayout, Select } from '../../shell/kit/index.ts';
import { ChannelNameInput } from '../names/ChannelNameInput.tsx';
import { normalizeChannelNameInput } from '../names/name-typing.ts';
import { createChannel } from './create-channel.ts';
import { CHANNEL_KIND_CHOICES, CHANNEL_PRESETS, type ChannelPreset, type NewChannelKind } from './presets.ts';
import { PresetPicker } from './PresetPicker.tsx';

interface CreateChannelDialogProps {
  serverId: Id;
  /**
   * Null puts the channel outside of the categories.
   */
  categoryId: Id | null;
  open: boolean;
  onClose(): void;
}

/**
 * One shared array, because the selector has to give the same reference while nothing changes. A
 * new [] at each run would look like a change to the store's hook and make it render again and
 * again.
 */
const NO_CATEGORIES: Category[] = [];

export function CreateChannelDialog({ serverId, categoryId, open, onClose }: CreateChannelDialogProps) {
  const categories = ClientStore(({ details }) => details[serverId]?.categories ?? NO_CATEGORIES);
  // No category is a place too, so null is there even when the list is empty.
  const isThere = (id: Id | null) => id === null || categories.some((one) => one.id === id);
  // Starts with the category that the dialog was opened for and from then on changes only through
  // the list below. The list shows by categoryId, not by this, so it stays in sight after a
  // choice. If "a" is gone, submitting is blocked; choosing no category sets null here and frees
  // it.
  const [chosen, setChosen] = useState(categoryId);
  const category = categories.find(({ id }) => id === chosen);
  const [kind, setKind] = useState<NewChannelKind>('text');
  const [name, setName] = useState('');
  // Kept when another kind is chosen. After the 96 kbit/s template, switching to text drops its
  // hint and bitrate, and switching back to voice brings both back.
  const [lastPreset, setLastPreset] = useState<ChannelPreset>();
  const [error, setError] = useState<string>();

  // It counts while its own kind is chosen.
  const preset = lastPreset?.kind === kind ? lastPreset : undefined;
  const finalName = normalizeChannelName(name, kind);

  // Picking the selected template again only lets go of it: kind and name stay as they are, while
  // its hint and bitrate no longer apply.
  const choosePreset = (next: ChannelPreset) => {
    if (next.id === preset?.id) return setLastPreset(undefined);
    setLastPreset(next);
    setKind(next.kind);
    // Uses the kind of the new template, since the kind in this render is still the one before.
    setName(normalizeChannelNameInput(next.name, next.kind));
    setError(undefined);
  };
  const chooseKind = (next: NewChannelKind) => {
    setKind(next);
    // Each kind has its own rules for names, so what is already typed is fitted to the new one. It
    // starts from the text as it stands, not from what was first typed.
    setName(normalizeChannelNameInput(name, next));
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={480}
      title={translate('Kanal oluştur')}
      description={
        category && translate('{name} kategorisinde; kategorinin izinlerini alır.', { name: category.name })
      }
      action={translate('Kanal oluştur')}
      underWay={translate('Oluşturuluyor…')}
      disabled={!finalName || !isThere(chosen)}
      run={() =>
        createChannel(serverId, { name: finalName, kind, categoryId: chosen, bitrate: preset?.bitrate })
      }
      errorText={translate('Kanal oluşturulamadı.')}
      onError={setError}
    >
      {!isThere(categoryId) && (
        <div className="kit-field">
          <p role="alert" className="text-small">
            {translate('Bu kategori artık yok. Kanalın yerini seç:')}
          </p>
          <Select
            label={translate('Kategori')}
            value={chosen ?? ''}
            options={[
              ...(chosen && !category ? [{ value: chosen, label: translate('Seç…') }] : []),
              { value: '', label: translate('Kategorisiz') },
              ...categories
                .toSorted((a, b) => a.position - b.position)
                .map(({ id, name: label }) => ({ value: id, label })),
            ]}
            onChange={(id) => {
              // The list stands for no category with an empty string, which has to become null
              // again: isThere would look for a category with an empty id and block the form.
              setChosen(id || null);
              setError(undefined);
            }}
          />
        </div>
      )}
      <PresetPicker
        label={translate('Oda şablonları')}
        presets={CHANNEL_PRESETS}
        selected={preset?.id}
        onPick={choosePreset}
      />
      <div role="radiogroup" aria-label={translate('Kanal türü')} className="-mx-3 grid">
        <h3 className="mx-3 mb-1 text-small font-semibold text-fg-2">{translate('Kanal türü')}</h3>
        {CHANNEL_KIND_CHOICES.map((choice) => (
          <ChoiceRow
            key={choice.kind}
            kind="radio"
            checked={choice.kind === kind}
            onSelect={() => chooseKind(choice.kind)}
            label={
              <span className="flex items-center gap-2">
                <ChannelKindIcon kind={choice.kind} size={16} />
                {choice.label}
              </span>
            }
            hint={choice.hint}
          />
        ))}
      </div>
      <Field
        label={translate('Kanal adı')}
        error={error}
        hint={
          preset?.hint ??
          (kind === 'voice'
            ? translate('Yazdığın gibi görünür: büyük harf ve emoji serbest.')
            : translate('Küçük harf ve tireyle yazılır; emoji ve ・ ┃ │ gibi ayraçlar korunur.'))
        }
      >
        {(id) => (
          <ChannelNameInput
            id={id}
            kind={kind}
            value={name}
            onChange={setName}
            // In a small window the first step would be out of sight.
            autoFocus={!isNarrowLayout()}
            placeholder={CHANNEL_KIND_CHOICES.find((choice) => choice.kind === kind)!.placeholder}
          />
        )}
      </Field>
    </FormDialog>
  );
}
