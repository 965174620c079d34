/*
 * Edits the rules of one server, after fetching them if the store doesn't have them yet. The form
 * never writes into the stored rules: it works on a draft and remembers the base this draft was
 * made from. Saving sends a tidied copy and puts the answer into the store, from where it comes
 * back as a new source. A save by somebody else takes the same way in once it reaches the store,
 * so a single rebase step handles both.
 */
import { Plus } from 'lucide-react';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { RULES_MAX, RULES_MESSAGE_MAX } from '../../../domain/limits.ts';
import type { Id, ServerRules } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { serverExtrasStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { useLoaded } from '../../core/use-loaded.ts';
import { Button, Field, TextArea, toast, useHeldRow, useSubmit } from '../../shell/kit/index.ts';
import { SettingsHeader, SwitchRow, UnsavedBar } from '../../shell/settings-frame/index.ts';
import { ListSkeleton, LoadFailure } from '../server-settings/loading.tsx';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { RuleRow } from './RuleRow.tsx';
import {
  isSameRules,
  isTooLong,
  rebaseRules,
  type RulesDraft,
  rulesDraftFrom,
  tidyRules,
} from './rules-draft.ts';

/** What new members read, and perhaps have to accept. */
export function RulesPage({ server: { id } }: ServerPageProps) {
  // Three cases: undefined means not known yet, null means known and without rules, anything else
  // is the rules. Only undefined leads to loading; null opens an empty form.
  const rules = serverExtrasStore((state) => state.rules[id]);
  // Serves as the key of Loading. A new number unmounts the failed one and mounts a fresh one,
  // which starts the request over.
  const [attempt, setAttempt] = useState(0);
  return (
    <>
      <SettingsHeader
        hint={translate(
          'Yeni üyeler sunucuya ilk girdiklerinde karşılama metnini ve kuralları görür, “Okudum, kabul ediyorum” der. Kurallar kanal listesinden sonradan da açılabilir.',
        )}
      >
        {translate('Kurallar')}
      </SettingsHeader>
      {/* Nothing can be written over rules that nobody has seen yet. */}
      {rules === undefined ? (
        <Loading key={attempt} serverId={id} onRetry={() => setAttempt(attempt + 1)} />
      ) : (
        <RulesForm serverId={id} stored={rules} />
      )}
    </>
  );
}

/** Rules usually come with their server. */
function Loading({ serverId, onRetry }: { serverId: Id; onRetry(): void }) {
  // Success needs no branch of its own: the store write below makes the entry for this server
  // defined, and the page then puts the form in the place of this component.
  const loaded = useLoaded(async () => {
    const answer = await restApi.rules(serverId);
    // Both parts of the answer go in together, since the question to new members depends on the
    // rules and on whether they were accepted. The spreads keep the entries of other servers.
    serverExtrasStore.setState(({ rules, accepted }) => ({
      rules: { ...rules, [serverId]: answer.rules },
      accepted: { ...accepted, [serverId]: answer.accepted_at },
    }));
  });
  return loaded.state === 'failed' ? (
    <LoadFailure error={apiErrorText(loaded.error, translate('Kurallar yüklenemedi.'))} onRetry={onRetry} />
  ) : (
    <ListSkeleton />
  );
}

/**
 * Stays mounted while the stored rules change, so a draft survives new values of `stored`. Null
 * gives one empty line to write into.
 */
function RulesForm({ serverId, stored }: { serverId: Id; stored: ServerRules | null }) {
  // Made anew in each render, so it is compared by content with isSameRules and never by identity.
  const source = rulesDraftFrom(stored);
  // Draft and base live in one state because they must change together. When the source differs
  // from the base, the state is set during rendering, and React renders again before it shows
  // anything. Setting the base to the source makes the next comparison equal; without that the
  // rendering would never settle.
  const [{ draft, base }, setState] = useState({ draft: source, base: source });
  // Neither a new connection nor what others save takes anything away from who is writing.
  if (!isSameRules(source, base)) setState({ draft: rebaseRules(draft, base, source), base: source });
  const list = useRef<HTMLOListElement>(null);
  const { heldAt, hold, whileHeld } = useHeldRow<number>();
  const { message, rules, required } = draft;
  // Counts the trimmed text, as isTooLong does, so that the number shown and the locked save
  // button agree. Blanks at the ends cost nothing.
  const count = `${message.trim().length}/${RULES_MESSAGE_MAX}`;
  // Replaces the given fields and leaves the base alone, so the form still knows which state of
  // the rules the draft began from.
  const change = (fields: Partial<RulesDraft>) =>
    setState((now) => ({ ...now, draft: { ...now.draft, ...fields } }));
  // Goes back to what is stored now, which may already hold changes by others, not to what was
  // there when the form opened.
  const reset = () => setState({ draft: source, base: source });

  // The draft isn't reset here. The store write gives a new source, rebaseRules finds the draft
  // equal to it once tidied, and takes the stored version. That is when blanks and empty lines
  // vanish from the inputs.
  const save = async () => {
    const saved = await restApi.putRules(serverId, tidyRules(draft));
    // An answer without rules is kept as null. Undefined would count as not loaded and replace the
    // form with the skeleton.
    serverExtrasStore.setState((state) => ({ rules: { ...state.rules, [serverId]: saved ?? null } }));
    toast.success(saved ? translate('Kurallar kaydedildi') : translate('Kurallar kaldırıldı'));
  };
  const { isBusy, submit } = useSubmit(save, translate('Kurallar kaydedilemedi.'));

  const add = () => {
    // The new row has to be in the document before it is looked up. Without flushSync the last
    // input would still be that of the rule before it, and the focus would land there.
    flushSync(() => change({ rules: [...rules, ''] }));
    list.current?.querySelector<HTMLElement>('li:last-child input')?.focus();
  };
  // The last remaining row is emptied instead of removed, so there is always one input. Saving
  // then drops the empty line.
  const remove = (place: number) => change({ rules: rules.length > 1 ? rules.toSpliced(place, 1) : [''] });
  // Both values are read from the untouched list, so the first replacement can't spoil the second:
  // with A, B, C, places 1 and 0 give A, A, C and then B, A, C. Both places must be within the
  // list, as `with` throws outside it.
  const swap = (place: number, other: number) =>
    change({ rules: rules.with(place, rules[other]!).with(other, rules[place]!) });

  return (
    <div className="mt-6 grid gap-6">
      {/* What is changed while it is being saved would be taken for somebody else's. */}
      <fieldset disabled={isBusy} className="grid min-w-0 gap-6">
        <Field
          label={translate('Karşılama metni')}
          error={message.trim().length > RULES_MESSAGE_MAX && count}
          hint={`${translate('İsteğe bağlı; markdown ve bağlantılar kullanılabilir.')} ${count}`}
        >
          {(fieldId) => (
            <TextArea
              id={fieldId}
              rows={4}
              // A little more than may be stored, so that a long text can be pasted and then cut.
              maxLength={RULES_MESSAGE_MAX + 100}
              className="resize-y"
              placeholder={translate(
                'Örn. Hoş geldin! Burada her akşam oyun oynuyoruz. Kendini #tanışma kanalında tanıtabilirsin.',
              )}
              value={message}
              onChange={({ target }) => change({ message: target.value })}
            />
          )}
        </Field>
        <section>
          <h3 className="flex justify-between text-small font-semibold text-fg-2">
            {translate('Kurallar')}
            <span className="font-normal text-muted tabular-nums">
              {rules.filter((rule) => rule.trim()).length}/{RULES_MAX}
            </span>
          </h3>
          <ol ref={list} className="my-2 grid gap-2" {...whileHeld}>
            {rules.map((rule, place) => {
              // The place the buttons of this row act on. It differs from the row's own place
              // while a rule that was moved from here is held: if row 2 holds place 1, the next
              // step up swaps 1 and 0, not 2 and 1.
              const moved = heldAt(place) ?? place;
              return (
                <RuleRow
                  key={place}
                  place={place}
                  moved={moved}
                  count={rules.length}
                  rule={rule}
                  onChange={(text) => change({ rules: rules.with(place, text) })}
                  onMove={(by, event) => {
                    swap(moved, moved + by);
                    // Takes the rule's new place and the row it was moved from, so that repeated
                    // presses go on with the same rule.
                    hold(moved + by, place, event);
                  }}
                  onRemove={() => remove(place)}
                />
              );
            })}
          </ol>
          <Button variant="secondary" size="sm" disabled={rules.length >= RULES_MAX} onClick={add}>
            <Plus size={16} aria-hidden />
            {translate('Kural ekle')}
          </Button>
        </section>
        <SwitchRow
          title={translate('Kuralları kabul etmeden yazamaz')}
          hint={translate(
            'Açıksa kuralları kabul etmeyen üye mesaj gönderemez. Kanalları ya da mesajları yönetebilenler etkilenmez.',
          )}
          checked={required}
          onChange={(next) => change({ required: next })}
        />
      </fieldset>
      <UnsavedBar
        className=""
        dirty={!isSameRules(draft, source)}
        busy={isBusy}
        disabled={isTooLong(draft)}
        onReset={reset}
        onSave={submit}
      />
    </div>
  );
}
