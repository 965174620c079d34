/*
 * Edits the general settings of a channel: name, topic, slow mode and, for voice, bitrate. Each
 * field has a draft next to its stored value, and the differences make up one patch, which decides
 * whether there is something to save and is also what gets sent. After a save the new channel is
 * passed to showChanged before the drafts are dropped. The sections for certain kinds and the
 * delete row stand outside the form and aren't part of the patch.
 */
import { type FormEvent, useState } from 'react';
import { BITRATE, CHANNEL_TOPIC_MAX, SLOWMODE_OPTIONS } from '../../../domain/limits.ts';
import type { Channel } from '../../../domain/records.ts';
import { type ChannelPatch, restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { normalizeChannelName } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { slowModeDescription, slowModeLabel } from '../../messaging/composer/slow-mode.ts';
import { askToDeleteChannel, isLastTextChannel } from '../../shell/channels/ask-to-delete.ts';
import { Field, Select, TextArea, toast, useSubmit } from '../../shell/kit/index.ts';
import { SettingsHeader, UnsavedBar } from '../../shell/settings-frame/index.ts';
import { FollowedSection } from '../announcements/FollowedSection.tsx';
import { FollowersSection } from '../announcements/FollowersSection.tsx';
import { useDraft } from '../general/use-draft.ts';
import { ChannelNameInput } from '../names/ChannelNameInput.tsx';
import { BitrateSection } from './BitrateSection.tsx';
import { DeleteRow } from './DeleteRow.tsx';
import { ForumTagEditor } from './ForumTagEditor.tsx';
import { showChanged } from './places.ts';

/** So many characters from the end, the rest is counted. */
const COUNT_FROM = 100;

/**
 * Called with a key of the channel's id by the settings screen, so another channel starts with
 * fresh drafts.
 */
export function ChannelGeneralTab({ channel }: { channel: Channel }) {
  const { id, kind, overwrites } = channel;
  // Missing values are replaced by what the controls show for them, so drafts can be compared with
  // !== and a channel without a topic isn't taken as changed from null to ''.
  const stored = {
    name: channel.name,
    bitrate: channel.bitrate ?? BITRATE.default,
    topic: channel.topic ?? '',
    slowmode: channel.slowmode ?? 0,
  };
  const [name, setName, followName] = useDraft(stored.name);
  const [bitrate, setBitrate, followBitrate] = useDraft(stored.bitrate);
  const [topic, setTopic, followTopic] = useDraft(stored.topic);
  const [slowmode, setSlowmode, followSlowmode] = useDraft(stored.slowmode);
  const [error, setError] = useState<string>();

  const finalName = normalizeChannelName(name, kind);
  const finalTopic = topic.trim();
  // Counted on the trimmed topic, as that is what gets sent; spaces at the ends cost nothing.
  // Three characters too many make this -3, which shows the error and blocks saving.
  const left = CHANNEL_TOPIC_MAX - finalTopic.length;
  // Holds only the fields that changed: spreading false or '' adds no key. An emptied name is
  // therefore left out while other changes can still be saved. A topic of only spaces trims to ''
  // and is sent as null when one was stored. Slow mode is compared and not tested for truth, so
  // turning it off sends 0.
  const patch: ChannelPatch = {
    ...(name !== stored.name && finalName && finalName !== stored.name && { name: finalName }),
    ...(kind === 'voice' && bitrate !== stored.bitrate && { bitrate }),
    ...(finalTopic !== stored.topic && { topic: finalTopic || null }),
    ...(slowmode !== stored.slowmode && { slowmode }),
  };
  const isDirty = Object.keys(patch).length > 0;

  // Serves both the bar's reset and the end of a successful save; the error goes too, as it
  // belongs to the dropped name.
  const reset = () => {
    followName();
    followBitrate();
    followTopic();
    followSlowmode();
    setError(undefined);
  };
  const save = async () => {
    // The overwrites known here come first and the server's answer is spread over them, so
    // whatever it contains wins.
    await showChanged(channel, { overwrites, ...(await restApi.updateChannel(id, patch)) });
    // Comes after showChanged has finished; if the request fails, this isn't reached and what was
    // typed stays.
    reset();
    toast.success(translate('Kanal güncellendi'));
  };
  const { isBusy, submit } = useSubmit(save, translate('Kanal güncellenemedi.'), setError);
  const submitChanged = (event: FormEvent) => {
    event.preventDefault();
    // Enter in a field gets here without the bar's button, so the length limit that disables the
    // button has to be tested again.
    if (isDirty && left >= 0) submit();
  };

  return (
    <>
      <SettingsHeader>{translate('Genel')}</SettingsHeader>
      <form className="mt-5 grid gap-5" onSubmit={submitChanged}>
        <Field label={translate('Kanal adı')} error={error}>
          {(fieldId) => <ChannelNameInput id={fieldId} kind={kind} value={name} onChange={setName} />}
        </Field>
        <Field
          label={translate('Kanal konusu')}
          error={left < 0 && translate('En çok {n} karakter.', { n: CHANNEL_TOPIC_MAX })}
          hint={
            left < COUNT_FROM
              ? translate('{n} karakter kaldı', { n: left })
              : translate('Kanal başlığında görünür; tıklayan tamamını okur. Markdown kullanılabilir.')
          }
        >
          {(fieldId) => (
            <TextArea
              id={fieldId}
              // A little more than may be stored, so that a long text can be pasted and then cut.
              maxLength={CHANNEL_TOPIC_MAX + 200}
              className="resize-y"
              placeholder={
                kind === 'voice'
                  ? translate('Bu kanal ne için? Ör. Akşam oyunları, herkes gelebilir.')
                  : translate('Bu kanal ne için? Ör. Duyurular ve haberler.')
              }
              value={topic}
              onChange={({ target }) => setTopic(target.value)}
            />
          )}
        </Field>
        <div className="kit-field">
          <span aria-hidden className="text-small font-semibold text-fg-2">
            {translate('Yavaş mod')}
          </span>
          <Select
            label={translate('Yavaş mod')}
            value={slowmode}
            options={SLOWMODE_OPTIONS.map((value) => ({ value, label: slowModeLabel(value) }))}
            onChange={setSlowmode}
          />
          <p className="kit-hint">{slowModeDescription(slowmode)}</p>
        </div>
        {kind === 'voice' && <BitrateSection value={bitrate} onChange={setBitrate} />}
      </form>
      <MoreSettings channel={channel} />
      <DeleteChannelRow channel={channel} />
      <UnsavedBar dirty={isDirty} busy={isBusy} disabled={left < 0} onReset={reset} onSave={submit} />
    </>
  );
}

/** What only some kinds have; each is saved by itself. */
function MoreSettings({ channel }: { channel: Channel }) {
  // Making all three elements is cheap: React renders only the one that is returned below.
  const sections = {
    text: <FollowedSection channel={channel} />,
    announcement: <FollowersSection channel={channel} />,
    forum: <ForumTagEditor channel={channel} />,
  };
  // The cast claims that every kind has an entry, but voice has none and gives undefined, so the
  // test below is needed.
  const section = sections[channel.kind as keyof typeof sections];
  // A section may render nothing; empty:hidden then removes the wrapper along with its margin.
  return section ? <div className="mt-7 empty:hidden">{section}</div> : null;
}

/**
 * Shared, so that the selector's result keeps its identity while the details aren't loaded.
 */
const NO_CHANNELS: Channel[] = [];

function DeleteChannelRow({ channel }: { channel: Channel }) {
  const { kind, server_id } = channel;
  const channels = ClientStore(({ details }) => details[server_id]?.channels ?? NO_CHANNELS);
  // The last text channel gets no delete row at all. This return has to stay below the ClientStore
  // hook, which must run on every render.
  if (isLastTextChannel(channel, channels)) return null;
  return (
    <DeleteRow
      title={translate('Kanalı sil')}
      hint={
        kind === 'voice'
          ? translate('Kanaldakilerin bağlantısı kesilir.')
          : kind === 'forum'
            ? translate('Gönderileriyle birlikte kalıcı olarak silinir.')
            : translate('Mesajlarıyla birlikte kalıcı olarak silinir.')
      }
      onDelete={() =>
        askToDeleteChannel(channel, translate('Kanaldaki herkesin bağlantısı kesilir. Bu geri alınamaz.'))
      }
    />
  );
}
