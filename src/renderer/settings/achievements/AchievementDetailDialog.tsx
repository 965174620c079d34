/*
 * Shows one achievement in a modal: its badge, when it was earned or how far along it is, its
 * points, and buttons for the tiers of its family. It holds no state: the item, the list and
 * whether it is open come from the owner, and closing or choosing a tier goes back through the
 * callbacks. A hidden item that is not earned gives away neither progress nor reward.
 */
import { Check, Lock, Orbit, X } from 'lucide-react';
import type { AchievementItem, AchievementList, Id } from '../../../domain/records.ts';
import { achievementProgressText } from '../../core/api/index.ts';
import { translate, translateText, uiLocale } from '../../core/translate.ts';
import { IconButton, Modal } from '../../shell/kit/index.ts';
import { AchievementBadge, TIER_NUMERALS } from './AchievementBadge.tsx';
import './achievements.css';
import { ProgressBar } from './ProgressBar.tsx';

interface Props {
  item: AchievementItem;
  /**
   * The whole list, needed to find the other tiers of the item's family.
   */
  data: AchievementList;
  /**
   * Progress towards a locked item is drawn just for its owner.
   */
  owner: boolean;
  open: boolean;
  onClose(): void;
  /** Another tier of the same achievement. */
  onSelect(id: Id): void;
}

export function AchievementDetailDialog({ item, data, owner, open, onClose, onSelect }: Props) {
  // The timestamp doubles as the earned flag: null means locked.
  const { points, unlocked_at: earned, hidden } = item;
  const name = translateText(item.name);
  // Includes the item itself, whose button is then the pressed one. With a single tier this stays
  // empty and the row of buttons is left out. The buttons keep the order of data.items, which is
  // not sorted here.
  const tiers = item.tiers > 1 ? data.items.filter(({ family }) => family === item.family) : [];
  return (
    <Modal bare open={open} title={translate('Başarım detayı')} width={380} onClose={onClose}>
      <div className="achievement-detail">
        <header>
          <h2>{translate('Başarım detayı')}</h2>
          <IconButton data-modal-close label={translate('Detayı kapat')} onClick={onClose}>
            <X size={18} aria-hidden />
          </IconButton>
        </header>
        <AchievementBadge item={item} size={144} locked={!earned} />
        <strong>{name}</strong>
        <p>{translateText(item.description)}</p>
        {earned ? (
          <p className="achievement-won">
            <Check size={16} aria-hidden />
            {translate('Kazanıldı')} · {new Date(earned).toLocaleDateString(uiLocale)}
          </p>
        ) : (
          !hidden &&
          owner && (
            <div className="goal">
              <b>{achievementProgressText(item)}</b>
              <ProgressBar item={item} label={translate('{name} ilerlemesi', { name })} />
            </div>
          )
        )}
        {(!hidden || earned) && (
          <p className="reward">
            <Orbit size={16} aria-hidden />
            {points ? translate('+{n} puan', { n: points }) : translate('Puansız hatıra rozeti')}
          </p>
        )}
        {tiers.length > 0 && (
          <div className="tiers">
            {tiers.map((one) => (
              <button
                key={one.id}
                type="button"
                aria-pressed={one.id === item.id}
                onClick={() => onSelect(one.id)}
              >
                {TIER_NUMERALS[one.tier - 1]}
                {one.unlocked_at ? (
                  <Check size={14} aria-label={translate('Kazanıldı')} />
                ) : (
                  <Lock size={14} aria-label={translate('Kilitli')} />
                )}
              </button>
            ))}
          </div>
        )}
      </div>
    </Modal>
  );
}
