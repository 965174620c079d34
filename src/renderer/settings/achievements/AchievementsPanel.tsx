/*
 * Shows a user's achievements: totals, a showcase, filters and a grid of cards. AchievementsPanel
 * picks between loading, error and Collection, which holds the filters, the open detail and the
 * showcase being chosen. One select function serves slots, cards and the dialog: while a showcase
 * is being chosen it toggles a badge, otherwise it opens the detail. A saved choice goes to the
 * server, and emitAchievementsRefresh then has the list asked for again, so the list itself is not
 * changed here.
 */
import { Check, Lock, Orbit, Pencil, X } from 'lucide-react';
import { useState } from 'react';
import { MAX_SHOWN_ACHIEVEMENTS } from '../../../domain/limits.ts';
import type { AchievementItem, AchievementList, Id } from '../../../domain/records.ts';
import {
  achievementProgressText,
  achievementsApi,
  apiErrorText,
  emitAchievementsRefresh,
} from '../../core/api/index.ts';
import { ACHIEVEMENT_CATEGORIES } from '../../core/presence/index.ts';
import { translate, translateRich, translateText } from '../../core/translate.ts';
import { Button, EmptyState, Select, Spinner, toast, useSubmit } from '../../shell/kit/index.ts';
import { ProfileSectionTitle } from '../../shell/profile/index.ts';
import { AchievementBadge } from './AchievementBadge.tsx';
import { AchievementDetailDialog } from './AchievementDetailDialog.tsx';
import './achievements.css';
import { ProgressBar } from './ProgressBar.tsx';
import { useAchievements } from './use-achievements.ts';

interface Props {
  userId: Id;
  /** They are mine: I see how far I am, and choose what others see first. */
  owner: boolean;
}

export function AchievementsPanel({ userId, owner }: Props) {
  const { answer: list, error } = useAchievements(userId);
  // The list is looked at before the error, so a failed refresh leaves the collection on screen,
  // with its filters and unsaved choice.
  if (list) return <Collection userId={userId} owner={owner} list={list} />;
  if (!error) {
    return (
      <div role="status">
        <EmptyState icon={<Spinner size={24} />} title={translate('Başarımlar yükleniyor…')} />
      </div>
    );
  }
  // Reached when there is an error and no earlier list; the button triggers the same refresh as a
  // save does.
  return (
    <div role="alert">
      <EmptyState
        icon={<Orbit size={32} aria-hidden />}
        title={apiErrorText(error, translate('Başarımlar yüklenemedi.'))}
        action={
          <Button variant="secondary" size="sm" onClick={() => emitAchievementsRefresh(userId)}>
            {translate('Tekrar dene')}
          </Button>
        }
      />
    </div>
  );
}

/**
 * While choice is null the showcase is just viewed. An empty array still counts as choosing, as
 * when the last badge has been taken out, so the tests on choice must not become tests on its
 * length.
 */
function Collection({ userId, owner, list }: Props & { list: AchievementList }) {
  const { items, points, unlocked, total } = list;
  /** What I am choosing for the showcase, in its order. */
  const [choice, setChoice] = useState<Id[] | null>(null);
  // Closing keeps the id and turns isOpen off, so the dialog stays mounted with open false rather
  // than vanishing with its item.
  const [detail, setDetail] = useState<{ id: Id; isOpen: boolean } | null>(null);
  const [category, setCategory] = useState<(typeof ACHIEVEMENT_CATEGORIES)[number]['value']>('all');
  const [state, setState] = useState<'all' | 'earned' | 'locked'>('all');

  // The choice is dropped after the server has accepted it: a throw from showcase skips the rest,
  // and the badges chosen so far are still there for another try. An empty choice is sent as [].
  const save = async () => {
    await achievementsApi.showcase(choice ?? []);
    setChoice(null);
    emitAchievementsRefresh(userId);
    toast.success(translate('Rozet vitrini güncellendi.'));
  };
  // isBusy disables the slots, the cards and the cancel button, so the choice cannot be changed by
  // them while it is being sent.
  const { isBusy, submit } = useSubmit(save, translate('Vitrin kaydedilemedi.'));

  // Removing closes the gap and adding goes to the end, so the array is the order of the slots: b,
  // a, d without a, and then with it again, is b, d, a. The limit is not checked here; the cards
  // are disabled once it is reached. A new array is made each time, which leaves list.showcase,
  // the starting value, untouched.
  const toggle = (id: Id) =>
    setChoice((chosen) =>
      chosen?.includes(id) ? chosen.filter((one) => one !== id) : [...(chosen ?? []), id],
    );
  const select = (id: Id) => (choice ? toggle(id) : setDetail({ id, isOpen: true }));
  // Both filters must let an item through. For 'earned' the comparison on the left is true and
  // asks for an unlocked_at; for 'locked' it is false and asks for null.
  const shown = items.filter(
    (item) =>
      (category === 'all' || item.category === category) &&
      (state === 'all' || (state === 'earned') === (item.unlocked_at !== null)),
  );
  // Looked up in all items, not in the filtered ones, so a filter that leaves the item out does
  // not take its dialog away, and a refresh brings new values into it.
  const selected = items.find(({ id }) => id === detail?.id);

  return (
    <div className="achievements">
      <header>
        <Orbit size={24} strokeWidth={1.6} aria-hidden />
        <div className="grow">
          {translate('Kozmik koleksiyon')}
          <strong>{translateRich('{points} puan', { points })}</strong>
        </div>
        {translate('{unlocked} / {total} kazanım', { unlocked, total })}
      </header>

      <section aria-label={translate('Rozet Vitrini')}>
        <div className="heading">
          <ProfileSectionTitle>{translate('Rozet Vitrini')}</ProfileSectionTitle>
          {choice ? (
            <span>
              {choice.length}/{MAX_SHOWN_ACHIEVEMENTS}
            </span>
          ) : (
            owner && (
              <Button variant="ghost" size="sm" onClick={() => setChoice(list.showcase)}>
                <Pencil size={16} aria-hidden />
                {translate('Düzenle')}
              </Button>
            )
          )}
        </div>
        <div className="showcase">
          {Array.from({ length: MAX_SHOWN_ACHIEVEMENTS }, (_, place) => {
            // A place past the end reads undefined and finds no item: with two badges chosen,
            // places 0 and 1 are filled and place 2 is an empty slot.
            const item = items.find(({ id }) => id === (choice ?? list.showcase)[place]);
            return (
              <Slot
                key={item?.id ?? place}
                item={item}
                isEditing={choice !== null}
                disabled={isBusy}
                onClick={select}
              />
            );
          })}
        </div>
        {choice && (
          <div className="editing">
            <p className="kit-hint">
              {translate('Aşağıdan kazandığın en fazla 3 rozeti seç. Seçim sıran vitrindeki sıradır.')}
            </p>
            <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => setChoice(null)}>
              {translate('Vazgeç')}
            </Button>
            <Button size="sm" busy={isBusy && translate('Kaydediliyor…')} onClick={submit}>
              {translate('Kaydet')}
            </Button>
          </div>
        )}
      </section>

      <div className="filters">
        <div role="group" aria-label={translate('Başarım kategorisi')}>
          {ACHIEVEMENT_CATEGORIES.map(({ value, label }) => (
            <button
              key={value}
              type="button"
              aria-pressed={value === category}
              className="kit-pill"
              onClick={() => setCategory(value)}
            >
              {label}
            </button>
          ))}
        </div>
        <Select
          label={translate('Başarım durumu')}
          value={state}
          onChange={setState}
          options={[
            { value: 'all', label: translate('Tüm durumlar') },
            { value: 'earned', label: translate('Kazanılanlar') },
            { value: 'locked', label: translate('Kilitli olanlar') },
          ]}
        />
      </div>

      {shown.length ? (
        <div className="grid">
          {shown.map((item) => {
            // A chosen card stays enabled at the limit so that it can be taken out again; the
            // others have to wait until a place is free. Locked items cannot be chosen at all.
            const isChosen = choice?.includes(item.id);
            return (
              <Card
                key={item.id}
                item={item}
                owner={owner}
                pressed={choice ? isChosen : detail?.isOpen && detail.id === item.id}
                disabled={
                  choice !== null &&
                  (!item.unlocked_at || isBusy || (!isChosen && choice.length >= MAX_SHOWN_ACHIEVEMENTS))
                }
                onClick={() => select(item.id)}
              />
            );
          })}
        </div>
      ) : (
        <EmptyState title={translate('Bu filtrede henüz bir başarım yok.')} />
      )}
      <p className="kit-hint">
        {translate(
          'Kazanımlar sunucuda doğrulanır. Gün hesabında Türkiye saati kullanılır. Rozetler oyun avantajı sağlamaz.',
        )}
      </p>

      {selected && (
        <AchievementDetailDialog
          item={selected}
          data={list}
          owner={owner}
          open={detail?.isOpen === true && !choice}
          onClose={() => setDetail({ id: selected.id, isOpen: false })}
          onSelect={select}
        />
      )}
    </div>
  );
}

interface SlotProps {
  item: AchievementItem | undefined;
  isEditing: boolean;
  disabled: boolean;
  onClick(id: Id): void;
}

/**
 * A place without a badge is a disabled button, so the row keeps its number of places. With a
 * badge, the label tells what a click does while editing, and is otherwise just the name.
 */
function Slot({ item, isEditing, disabled, onClick }: SlotProps) {
  if (!item) {
    return (
      <button type="button" disabled aria-label={translate('Boş rozet yuvası')}>
        <span className="hole">
          <Orbit size={24} strokeWidth={1.6} aria-hidden />
        </span>
        {translate('Boş yuva')}
      </button>
    );
  }
  const name = translateText(item.name);
  return (
    <button
      type="button"
      disabled={disabled}
      aria-label={isEditing ? translate('{name} rozetini vitrinden kaldır', { name }) : name}
      onClick={() => onClick(item.id)}
    >
      {isEditing && <X size={14} className="corner" aria-hidden />}
      <AchievementBadge item={item} size={88} />
      {name}
    </button>
  );
}

interface CardProps {
  item: AchievementItem;
  owner: boolean;
  /**
   * Undefined as long as no detail has been opened; Card then takes it as false.
   */
  pressed: boolean | undefined;
  disabled: boolean;
  onClick(): void;
}

/**
 * The small line at the end keeps a hidden item's points back until it is earned, and an earned or
 * visible item with 0 points gets a text of its own instead of +0.
 */
function Card({ item, owner, pressed = false, disabled, onClick }: CardProps) {
  const isEarned = item.unlocked_at !== null;
  return (
    <button type="button" aria-pressed={pressed} disabled={disabled} onClick={onClick}>
      {!isEarned && <Lock size={14} className="corner" aria-hidden />}
      <AchievementBadge item={item} size={64} locked={!isEarned} />
      <strong>{translateText(item.name)}</strong>
      <CardState item={item} owner={owner} />
      <small>
        {item.hidden && !isEarned
          ? translate('Keşfedilmeyi bekliyor.')
          : item.points
            ? translate('+{n} puan', { n: item.points })
            : translate('Hatıra rozeti')}
      </small>
    </button>
  );
}

/**
 * The order of the checks matters. Earned comes before hidden, so a secret achievement that has
 * been won shows as won; hidden comes before owner, so even its owner sees no progress for it.
 */
function CardState({ item, owner }: Pick<CardProps, 'item' | 'owner'>) {
  if (item.unlocked_at) {
    return (
      <span className="achievement-won">
        <Check size={14} aria-hidden />
        {translate('Kazanıldı')}
      </span>
    );
  }
  if (item.hidden) {
    return (
      <span>
        <Lock size={14} aria-hidden />
        {translate('Gizli')}
      </span>
    );
  }
  if (!owner) return <span>{translate('Kilitli')}</span>;
  // The bar gets no label, as the text before it already gives the progress.
  return (
    <>
      <span>{achievementProgressText(item)}</span>
      <ProgressBar item={item} />
    </>
  );
}
