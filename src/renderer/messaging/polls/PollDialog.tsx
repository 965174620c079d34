/*
 * Collects a question, options, a duration and the choice of one or several answers, and sends
 * them as a message with a poll. The raw inputs are kept as state; with each render the poll to be
 * sent is derived from them, and the same derived values decide whether the form can be sent. Rows
 * report edits, removal and Enter by their place, and the dialog replaces the list and moves the
 * focus. Slow mode is checked when sending, and the answer goes straight to the client store.
 */
import { Plus } from 'lucide-react';
import { useRef, useState } from 'react';
import { foldForSearch } from '../../../domain/fold.ts';
import { MAX_POLL_OPTIONS, POLL_HOURS, POLL_QUESTION_MAX } from '../../../domain/limits.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import {
  Button,
  Field,
  FormDialog,
  radioGroupKeys,
  Switch,
  TextInput,
  toast,
} from '../../shell/kit/index.ts';
import { dropLabel } from '../composer/composer-texts.ts';
import { formatCountdown, recordSlowModeSend, slowModeRemaining } from '../composer/slow-mode.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { type DraftOption, PollOptionRow } from './PollOptionRow.tsx';
import './polls.css';

interface PollDialogProps {
  channel: ChatChannel;
  /** Seconds between two messages; 0 when there is no slow mode for me. */
  slowmode: number;
  open: boolean;
  onClose(): void;
}

export function PollDialog({ channel, slowmode, open, onClose }: PollDialogProps) {
  const { id: channelId } = channel;
  const [question, setQuestion] = useState('');
  // Two rows are the least: none can be removed until there is a third. Their keys 0 and 1 also
  // keep them from taking the focus, which only rows with a higher key do.
  const [options, setOptions] = useState<DraftOption[]>([newOption(0), newOption(1)]);
  // Has to be one of POLL_HOURS, or no duration would be checked and none could be reached with
  // Tab.
  const [duration, setDuration] = useState(24);
  const [multi, setMulti] = useState(false);
  const rows = useRef<HTMLDivElement>(null);

  // Rows without text are left out, even if they have an emoji. "a ", "" and "b" give two options,
  // enough to send.
  const filled = options.map(({ text, emoji }) => ({ text: text.trim(), emoji })).filter(({ text }) => text);
  // Compares folded texts, so options that differ only in what folding removes count as the same.
  // Empty rows are gone by now and can't be duplicates of each other.
  const hasDuplicates = new Set(filled.map(({ text }) => foldForSearch(text))).size < filled.length;
  const poll = { question: question.trim(), options: filled, multi, duration };

  // Gives false when slow mode held the poll back and nothing was sent. A failed request isn't
  // caught here but rejects to FormDialog, which has the error text.
  const send = async () => {
    // Asked at the time of sending, since the wait may have begun or run out while the dialog was
    // open.
    const seconds = slowModeRemaining(channelId, slowmode);
    if (seconds > 0) {
      toast(translate('Yavaş mod açık: {time} sonra yazabilirsin.', { time: formatCountdown(seconds) }));
      return false;
    }
    // Goes past the outbox, whose messages have no place for a poll: no row shows before the
    // answer is there.
    const message = await restApi.sendMessage(channelId, '', { poll });
    // Only after the answer, so that a failed request starts no new wait.
    if (slowmode) recordSlowModeSend(channelId);
    ClientStore.getState().handle({ t: 'message_create', d: message });
  };

  // Counts inputs, not rows: a place is right only as long as each row has exactly one input. A
  // place that doesn't exist does nothing.
  const focusRow = (place: number) => rows.current?.querySelectorAll('input')[place]?.focus();
  // One above the highest key, not the length: after the middle of 0, 1, 2 is removed, the length
  // would give 2 a second time. With two rows or more the new key is at least 2, so the new row
  // takes the focus.
  const add = () => setOptions([...options, newOption(Math.max(...options.map(({ key }) => key)) + 1)]);
  const remove = (place: number) => {
    // Before the row goes, or the focus would be lost with it. Places still count the old rows:
    // removing 2 focuses 1, and removing 0 focuses 1, which then becomes the first.
    focusRow(place ? place - 1 : 1);
    setOptions(options.toSpliced(place, 1));
  };
  // Enter goes to the next row, and in the last one adds another; when the list is full it does
  // nothing there.
  const enter = (place: number) => {
    if (place < options.length - 1) focusRow(place + 1);
    else if (options.length < MAX_POLL_OPTIONS) add();
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={520}
      title={translate('Anket oluştur')}
      // One can go elsewhere while it is open.
      description={dropLabel(channel)}
      action={translate('Anketi gönder')}
      underWay={translate('Gönderiliyor…')}
      disabled={!poll.question || filled.length < 2 || hasDuplicates}
      run={send}
      errorText={translate('Anket gönderilemedi.')}
    >
      <Field
        label={
          <span className="flex justify-between">
            {translate('Soru')}
            <small className={question.length > 270 ? 'text-fg' : 'font-normal text-muted'}>
              {question.length}/{POLL_QUESTION_MAX}
            </small>
          </span>
        }
      >
        {(id) => (
          <TextInput
            id={id}
            data-autofocus
            maxLength={POLL_QUESTION_MAX}
            placeholder={translate('Bu akşam ne oynuyoruz?')}
            value={question}
            onChange={({ target }) => setQuestion(target.value)}
          />
        )}
      </Field>
      <div className="grid gap-2">
        <h3 className="text-small font-semibold text-fg-2">{translate('Seçenekler')}</h3>
        <div ref={rows} className="poll-options">
          {options.map((option, place) => (
            <PollOptionRow
              key={option.key}
              index={place}
              option={option}
              removable={options.length > 2}
              autoFocus={option.key > 1}
              onChange={(changed) => setOptions(options.with(place, changed))}
              onRemove={() => remove(place)}
              onEnter={() => enter(place)}
            />
          ))}
        </div>
        <Button variant="secondary" size="sm" disabled={options.length >= MAX_POLL_OPTIONS} onClick={add}>
          <Plus size={16} aria-hidden />
          {translate('Seçenek ekle')}
          <small>
            {options.length}/{MAX_POLL_OPTIONS}
          </small>
        </Button>
        {hasDuplicates && (
          <p role="alert" className="text-small text-danger-text">
            {translate('Seçenekler birbirinden farklı olmalı.')}
          </p>
        )}
      </div>
      <div className="grid gap-2">
        <h3 className="text-small font-semibold text-fg-2">{translate('Süre')}</h3>
        <div role="radiogroup" aria-label={translate('Süre')} className="poll-durations">
          {durations().map(([hours, label]) => (
            <span key={hours} className="kit-chip">
              <button
                type="button"
                role="radio"
                aria-checked={hours === duration}
                tabIndex={hours === duration ? 0 : -1}
                onClick={() => setDuration(hours)}
                onKeyDown={radioGroupKeys}
              >
                {label}
              </button>
            </span>
          ))}
        </div>
      </div>
      <div className="flex items-center gap-6">
        <div className="min-w-0 flex-1">
          <strong className="font-medium text-fg">{translate('Birden çok yanıt')}</strong>
          <p className="kit-hint">{translate('Herkes birden fazla seçeneği işaretleyebilir.')}</p>
        </div>
        <Switch label={translate('Birden çok yanıt')} checked={multi} onChange={setMulti} />
      </div>
    </FormDialog>
  );
}

const newOption = (key: number): DraftOption => ({ key, text: '', emoji: null });

/**
 * A function and not a constant, so that the labels are translated at each render and not once
 * when the module loads.
 */
const durations = (): [hours: number, label: string][] =>
  POLL_HOURS.map((hours) => [hours, durationText(hours)]);

/**
 * Hours up to 24, days below 168, then weeks: 72 gives 3 days and 168 gives 1 week. Nothing is
 * rounded, so a duration of 36 would give 1.5 days.
 */
function durationText(hours: number): string {
  if (hours <= 24) return translate('{n} saat', { n: hours });
  return hours < 168 ? translate('{n} gün', { n: hours / 24 }) : translate('{n} hafta', { n: hours / 168 });
}
