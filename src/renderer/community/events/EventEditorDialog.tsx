/*
 * The form that creates an event or edits an existing one. The event is turned into form fields
 * once, on mount; inputs change a copy of them, and save checks that copy, makes a draft of it and
 * sends it to the API. The answer goes into the event store, and the list of the server's events
 * opens in place of the editor. The untouched first fields are kept as well, because saving an
 * edit compares against them.
 */
import { useState } from 'react';
import { EVENT_DESCRIPTION_MAX, EVENT_LOCATION_MAX, EVENT_NAME_MAX } from '../../../domain/limits.ts';
import type { Id, ScheduledEvent } from '../../../domain/records.ts';
import { communityApi } from '../../core/api/index.ts';
import type { LocalTime } from '../../core/local-time.ts';
import { ClientStore } from '../../core/store/index.ts';
import { eventDialogStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { serverNow } from '../../core/server-time.ts';
import {
  ChoiceRow,
  Field,
  FormDialog,
  SegmentedControl,
  Select,
  TextArea,
  TextInput,
  toast,
} from '../../shell/kit/index.ts';
import { CoverField, useCover } from './CoverField.tsx';
import { eventDraft, eventFields, eventProblem, rebaseEvent } from './event-draft.ts';
import { upsertEvent, useServerEvents } from './event-store.ts';

interface EventEditorDialogProps {
  serverId: Id;
  /** None: a new one is made. */
  event?: ScheduledEvent;
  open: boolean;
  onClose(): void;
}

export function EventEditorDialog({ serverId, event, open, onClose }: EventEditorDialogProps) {
  // The fallback stands outside the selector: a new array made inside it would differ on each call
  // and look like a change.
  const channels = ClientStore(({ details }) => details[serverId]?.channels) ?? [];
  const voiceChannels = channels
    .filter(({ kind }) => kind === 'voice')
    .toSorted((a, b) => a.position - b.position);
  // The initializer runs only on mount, so neither a later version of the event nor new channels
  // overwrite what is being typed. It must stay unchanged, as save uses it as the base of
  // comparison.
  const [opened] = useState(() => eventFields(event, voiceChannels, serverNow()));
  const [fields, setFields] = useState(opened);
  // The event as the store has it now, which may be newer than the prop. It is undefined for a new
  // event, and also when the event is no longer in the list.
  const stored = useServerEvents(serverId).find(({ id }) => id === event?.id);
  const [error, setError] = useState<string>();
  const picture = useCover(event?.cover ?? null, setError);
  const voicePlaces = voiceChannels.map(({ id, name }) => ({ value: id, label: name }));
  // The event may use a channel that isn't among the loaded ones. It gets an option of its own, so
  // that the Select can show the present value. The test looks at opened and not at fields, so the
  // option remains after another channel is picked.
  if (opened.place === 'voice' && !voicePlaces.some(({ value }) => value === opened.channelId)) {
    voicePlaces.push({ value: opened.channelId, label: translate('Göremediğin bir kanal') });
  }
  // Merges into the fields of this render, so values that change together have to go into one
  // call; a second call would start from the old fields again.
  const set = (change: Partial<typeof fields>) => setFields({ ...fields, ...change });

  // Returns false before any request is made when the fields have a problem.
  const save = async () => {
    // It may have begun while the editor was open.
    const problem = eventProblem(fields, (stored ?? event)?.status === 'active', serverNow());
    // Set without a problem too, which clears the message of an earlier attempt.
    setError(problem);
    if (problem) return false;
    const draft = eventDraft(fields, picture.cover?.id ?? null);
    // An edit passes three versions on: the draft, a draft of the fields as they were at opening,
    // and the stored event. If the name was 'A' at opening and still is in the draft, but 'B' in
    // the store, the three together show that the change was made elsewhere. Without a stored
    // event the draft is sent as it is.
    const saved = await (event
      ? communityApi.updateEvent(
          event.id,
          stored ? rebaseEvent(draft, eventDraft(opened, event.cover), stored) : draft,
        )
      : communityApi.createEvent(serverId, draft));
    // Reached only after the server has accepted the event; a rejected request leaves the store,
    // the toast and the open dialog alone.
    upsertEvent(saved, false);
    toast(event ? translate('Etkinlik güncellendi') : translate('Etkinlik oluşturuldu'));
    eventDialogStore.getState().openList(serverId);
  };

  // Saving is disabled while a picture is uploading, since the draft would otherwise carry the
  // previous cover's id. Switching the place or the end time off and on again loses nothing,
  // because the hidden values stay in fields.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={540}
      title={event ? translate('Etkinliği düzenle') : translate('Etkinlik oluştur')}
      description={!event && translate('İlgilenenlere etkinlik başlarken haber verilir.')}
      action={event ? translate('Kaydet') : translate('Oluştur')}
      underWay={event ? translate('Kaydediliyor…') : translate('Oluşturuluyor…')}
      disabled={picture.isBusy}
      run={save}
      errorText={translate('Etkinlik kaydedilemedi.')}
      onError={setError}
      error={error}
    >
      <Field label={translate('Etkinlik adı')}>
        {(id) => (
          <TextInput
            id={id}
            data-autofocus
            maxLength={EVENT_NAME_MAX}
            placeholder={translate('Cumartesi turnuvası')}
            value={fields.name}
            onChange={({ target }) => set({ name: target.value })}
          />
        )}
      </Field>
      <div className="grid gap-2">
        <Heading>{translate('Başlangıç')}</Heading>
        <TimeFields
          labels={[translate('Başlangıç tarihi'), translate('Başlangıç saati')]}
          value={fields.start}
          onChange={(start) => set({ start })}
        />
      </div>
      <div className="grid gap-2">
        <div className="-mx-3">
          <ChoiceRow
            kind="checkbox"
            checked={fields.hasEnd}
            onSelect={() => set({ hasEnd: !fields.hasEnd })}
            label={
              <>
                {translate('Bitiş zamanı')}{' '}
                <span className="font-normal text-muted">
                  · {translate('yoksa 12 saat sonra kendiliğinden biter')}
                </span>
              </>
            }
          />
        </div>
        {fields.hasEnd && (
          <TimeFields
            labels={[translate('Bitiş tarihi'), translate('Bitiş saati')]}
            value={fields.end}
            onChange={(end) => set({ end })}
          />
        )}
      </div>
      <div className="grid gap-2">
        <Heading>{translate('Nerede?')}</Heading>
        <SegmentedControl
          label={translate('Konum türü')}
          value={fields.place}
          onChange={(place) => set({ place })}
          options={[
            { value: 'voice', label: translate('Ses kanalı') },
            { value: 'place', label: translate('Başka bir yer') },
          ]}
        />
        {fields.place === 'place' ? (
          <TextInput
            aria-label={translate('Yer')}
            maxLength={EVENT_LOCATION_MAX}
            placeholder={translate('ör. Steam, Ankara, oyun içi lobi')}
            value={fields.location}
            onChange={({ target }) => set({ location: target.value })}
          />
        ) : voicePlaces.length ? (
          <Select
            label={translate('Ses kanalı')}
            value={fields.channelId}
            options={voicePlaces}
            onChange={(channelId) => set({ channelId })}
          />
        ) : (
          <p className="kit-hint">{translate('Bu sunucuda ses kanalı yok; bir yer yaz.')}</p>
        )}
      </div>
      <Field
        label={translate('Açıklama')}
        hint={<span className="block text-right">{`${fields.description.length}/1000`}</span>}
      >
        {(id) => (
          <TextArea
            id={id}
            rows={3}
            maxLength={EVENT_DESCRIPTION_MAX}
            placeholder={translate('Kurallar, takımlar, ne getirmeli…')}
            value={fields.description}
            onChange={({ target }) => set({ description: target.value })}
          />
        )}
      </Field>
      <CoverField {...picture} />
    </FormDialog>
  );
}

const Heading = ({ children }: { children: string }) => (
  <h3 className="text-small font-semibold text-fg-2">{children}</h3>
);

interface TimeFieldsProps {
  /** Of the day and of the time. */
  labels: [string, string];
  value: LocalTime;
  onChange(value: LocalTime): void;
}

/**
 * Each input replaces its own half and carries the other along. A native date or time input
 * reports an empty string while it is incomplete, so either half can be empty here.
 */
const TimeFields = ({ labels, value, onChange }: TimeFieldsProps) => (
  <div className="grid grid-cols-2 gap-2">
    <TextInput
      type="date"
      className="block"
      aria-label={labels[0]}
      value={value.date}
      onChange={({ target }) => onChange({ ...value, date: target.value })}
    />
    <TextInput
      type="time"
      className="block"
      aria-label={labels[1]}
      value={value.time}
      onChange={({ target }) => onChange({ ...value, time: target.value })}
    />
  </div>
);
