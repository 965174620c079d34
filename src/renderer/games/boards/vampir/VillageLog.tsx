/*
 * Lists the village's events behind a button that opens and closes them. Each entry's kind selects
 * a text from `LOG_TEXTS`, into which the player's name is put, and a role follows if the entry
 * has one. The state keeps the oldest first; the page shows the newest first.
 */
import { BookOpenText } from 'lucide-react';
import { useId, useState } from 'react';
import type { VampirState } from '../../../../domain/games/vampir.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { PlayerName, RoleName } from './names.tsx';
import { LOG_TEXTS } from './roles.ts';

/** What has happened to the village. */
export function VillageLog({ s: { log, seats } }: { s: VampirState }) {
  const [isOpen, setOpen] = useState(false);
  const id = useId();
  // Stands after the hooks, so their order stays the same when the first entry arrives.
  if (!log.length) return null;
  return (
    <section data-below className="card village-log">
      <button type="button" aria-expanded={isOpen} aria-controls={id} onClick={() => setOpen(!isOpen)}>
        <BookOpenText size={16} aria-hidden />
        {translate('Köy defteri')}
        <span>{isOpen ? translate('Gizle') : translate('{n} olay', { n: log.length })}</span>
      </button>
      {isOpen && (
        <ol id={id}>
          {log
            .map(({ day, kind, seat, role }, place) => (
              <li key={place}>
                <small>{translate('{n}. gün', { n: day })}</small>{' '}
                {translateRich(LOG_TEXTS[kind], {
                  name: <PlayerName seat={seat === null ? null : seats[seat]} />,
                })}{' '}
                {role && <RoleName role={role} />}
              </li>
            ))
            .toReversed()}
        </ol>
      )}
    </section>
  );
}
