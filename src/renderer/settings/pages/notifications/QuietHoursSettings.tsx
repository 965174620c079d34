/*
 * Edits the hours and days in which notices keep quiet. The whole setting is one `quiet` object in
 * `notifyStore`; the parts below report only the fields they change, and `QuietHoursSettings`
 * merges them into it. Times are minutes after midnight and become clock text only for display and
 * input. Whether it is quiet right now isn't worked out here but read from `focusStore`.
 */
import {
  DEFAULT_QUIET_HOURS,
  focusStore,
  notifyStore,
  type QuietHours,
} from '../../../core/notices/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, Field, TextInput } from '../../../shell/kit/index.ts';
import { SwitchRow } from '../../../shell/settings-frame/index.ts';
import { describeDays, minutesToClock, parseClock, WEEKDAYS } from './quiet-hours-text.ts';

export function QuietHoursSettings() {
  const { quiet, set } = notifyStore();
  // Spreads the old object first, because `set` is given `quiet` as a whole: passing `{ start: 60
  // }` alone would lose the end, the days and the rest.
  const change = (fields: Partial<QuietHours>) => set({ quiet: { ...quiet, ...fields } });
  return (
    <>
      <SwitchRow
        title={translate('Sessiz saatler')}
        hint={translate(
          'Bu saatlerde bildirim sesi ve masaüstü bildirimi kapanır; okunmamışlar yine işaretlenir.',
        )}
        checked={quiet.enabled}
        onChange={(enabled) => change({ enabled })}
      />
      {quiet.enabled && <Hours quiet={quiet} onChange={change} />}
    </>
  );
}

/**
 * Drawn only while quiet hours are on; turning them off hides the times and days but leaves them
 * stored.
 */
function Hours({ quiet, onChange }: { quiet: QuietHours; onChange(fields: Partial<QuietHours>): void }) {
  const isNow = focusStore(({ quietNow }) => quietNow);
  // An `end` below `start` runs past midnight: 1380 to 480 is 23:00 to 08:00 the next day. Equal
  // values mean the whole day, not an empty span.
  const { start, end, days, dnd } = quiet;
  // Builds a new array and leaves the stored one as it is. An added day goes to the end, so with 1
  // and 3 chosen, adding 2 gives 1, 3, 2; the order is that of the clicks, not of the week.
  // Removing the last day is allowed, and the status line then says that quiet hours never start.
  const toggle = (day: number) =>
    onChange({ days: days.includes(day) ? days.filter((other) => other !== day) : [...days, day] });
  const { start: usualStart, end: usualEnd, days: everyDay } = DEFAULT_QUIET_HOURS;
  // Comparing the number of days is enough because the default holds every day and `toggle` adds
  // none twice, so an equal number means the same days. A default with fewer days would need a
  // real comparison. `dnd` isn't compared, and the reset button doesn't touch it.
  const isUsual = start === usualStart && end === usualEnd && days.length === everyDay.length;

  return (
    <>
      <div className="grid gap-4 border-b border-line py-4">
        <div className="flex flex-wrap items-end gap-x-4 gap-y-2">
          <TimeField
            label={translate('Başlangıç')}
            value={start}
            onChange={(next) => onChange({ start: next })}
          />
          <TimeField label={translate('Bitiş')} value={end} onChange={(next) => onChange({ end: next })} />
          <span className="pb-2.5 text-small text-muted">
            {end === start && translate('Bütün gün')}
            {end < start && translate('Ertesi gün biter')}
          </span>
        </div>
        <div role="group" aria-label={translate('Günler')} className="flex flex-wrap gap-2">
          {WEEKDAYS.map(({ day, short, long }) => (
            <button
              key={day}
              type="button"
              className="kit-pill"
              aria-label={long}
              aria-pressed={days.includes(day)}
              onClick={() => toggle(day)}
            >
              {short}
            </button>
          ))}
        </div>
        <p role="status" className="text-small text-muted">
          {days.length
            ? `${describeDays(days)}, ${minutesToClock(start)}–${minutesToClock(end)}`
            : translate('Gün seçmedin: sessiz saatler hiç başlamaz.')}
          {isNow && ` ${translate('· şu an sessiz saattesin')}`}
        </p>
        {!isUsual && (
          <Button
            variant="ghost"
            size="sm"
            className="-ml-3 justify-self-start"
            onClick={() => onChange({ start: usualStart, end: usualEnd, days: everyDay })}
          >
            {translate('Varsayılana dön (her gün 23:00–08:00)')}
          </Button>
        )}
      </div>
      <SwitchRow
        title={translate('Durumumu da Rahatsız Etmeyin göster')}
        hint={translate('Aralık bitince önceki durumuna döner.')}
        checked={dnd}
        onChange={(next) => onChange({ dnd: next })}
      />
    </>
  );
}

interface TimeFieldProps {
  label: string;
  /** Minutes after midnight. */
  value: number;
  /**
   * Called only with a complete time, so the receiver needn't check for undefined.
   */
  onChange(minutes: number): void;
}

/** What isn't a whole time yet changes nothing. */
const TimeField = ({ label, value, onChange }: TimeFieldProps) => (
  <Field label={label}>
    {(id) => (
      <TextInput
        id={id}
        type="time"
        className="w-32"
        value={minutesToClock(value)}
        onChange={(event) => {
          // A time input gives an empty text while a part of it is missing, so the result has to
          // be checked before it is used.
          const minutes = parseClock(event.target.value);
          // Compares with undefined and not by truth, because midnight is 0 and a valid choice.
          if (minutes !== undefined) onChange(minutes);
        }}
      />
    )}
  </Field>
);
