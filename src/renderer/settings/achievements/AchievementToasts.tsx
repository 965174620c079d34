/*
 * Asks the server for newly earned achievements, shows them as toasts and then acknowledges them;
 * the component itself draws nothing. It asks at the start, on a timer while the page is visible,
 * and on two gateway frames. A window that is not in use waits and asks again before it tells, and
 * a set of announced ids keeps a failed acknowledgement from causing a second toast.
 */
import { useEffect } from 'react';
import type { AchievementItem, Id } from '../../../domain/records.ts';
import { pause } from '../../core/api/account-session.ts';
import { achievementsApi, emitAchievementsRefresh } from '../../core/api/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { ClientStore, isWindowActive } from '../../core/store/index.ts';
import { openProfile } from '../../core/stores/index.ts';
import { translate, translateText } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { AchievementBadge } from './AchievementBadge.tsx';
import './achievements.css';

const ASK_MS = 15_000;
/** Whoever has touched nothing for so long is at another device, or away. */
const IN_USE_MS = 60_000;
/** Time for the window in use to ask too. */
const LATER_MS = 3000;
const INPUTS = ['pointerdown', 'keydown'] as const;
const SHOWN_MS = 6000;
/**
 * Three new ones get a toast each; four share a single one that tells the number.
 */
const MOST_AT_ONCE = 3;

/** Tells me what I have just earned. */
export function AchievementToasts() {
  // Selecting the id, not the whole user, keeps a changed name or avatar from restarting the
  // effect. Null, for a bot or nobody, follows nothing.
  const userId = ClientStore(({ me }) => (me && !me.bot ? me.id : null));
  useEffect(() => (userId === null ? undefined : followMyAchievements(userId)), [userId]);
  return null;
}

function followMyAchievements(userId: Id): () => void {
  const announced = new Set<Id>();
  let isAsking = false;
  let isOver = false;
  let usedAt = performance.now();
  const noteUse = () => void (usedAt = performance.now());
  const isInUse = () => isWindowActive() && performance.now() - usedAt < IN_USE_MS;

  const ask = async () => {
    // The timer and the frames can overlap; a call that comes while another is under way is
    // dropped, and a later one picks up what it missed.
    if (isAsking) return;
    isAsking = true;
    try {
      let news = await achievementsApi.pending();
      if (news.length && !isInUse()) {
        // The first window that tells of it is the only one.
        await pause(LATER_MS);
        news = await achievementsApi.pending();
      }
      // Checked after the awaits: the user may have changed meanwhile, and the old one's news must
      // then be neither shown nor acknowledged.
      if (isOver || !news.length) return;
      // All ids are acknowledged, also those announced before: if ack failed the last time they
      // come back in pending and need it again, without a toast.
      const ids = news.map(({ id }) => id);
      const unheard = news.filter(({ id }) => !announced.has(id));
      for (const id of ids) announced.add(id);
      if (unheard.length) {
        emitAchievementsRefresh(userId);
        announce(unheard);
      }
      await achievementsApi.ack(ids);
    } catch {
      // The next time asks for the same.
    } finally {
      isAsking = false;
    }
  };

  const timer = setInterval(() => document.visibilityState === 'visible' && void ask(), ASK_MS);
  // Listening in the capture phase notes the input even when a handler further in stops the event.
  for (const type of INPUTS) window.addEventListener(type, noteUse, true);
  const ends = [
    () => clearInterval(timer),
    ...INPUTS.map((type) => () => window.removeEventListener(type, noteUse, true)),
    gateway.onFrame('ready', () => void ask()),
    gateway.onFrame('achievement_update', ({ user_id }) => {
      emitAchievementsRefresh(user_id);
      void ask();
    }),
  ];
  void ask();
  return () => {
    // Reaches an ask that is still waiting for an answer, which removing the timer and listeners
    // would not stop.
    isOver = true;
    for (const end of ends) end();
  };
}

function announce(items: readonly AchievementItem[]): void {
  if (items.length > MOST_AT_ONCE) {
    toast.success(translate('{n} yeni başarım kazandın!', { n: items.length }), {
      description: translate('Koleksiyonunu profilinden inceleyebilirsin.'),
      action: { label: translate('Göster'), onClick: openMyAchievements },
      duration: SHOWN_MS,
    });
    return;
  }
  for (const item of items) {
    toast.custom(
      (id) => (
        <button
          type="button"
          className="achievement-toast"
          onClick={() => {
            toast.dismiss(id);
            openMyAchievements();
          }}
        >
          <AchievementBadge item={item} size={54} />
          <span>
            <strong>{translate('Başarım kazanıldı!')}</strong>
            {translateText(item.name)} · {translate('+{n} puan', { n: item.points })}
          </span>
        </button>
      ),
      { duration: SHOWN_MS },
    );
  }
}

function openMyAchievements(): void {
  const { me } = ClientStore.getState();
  if (me) openProfile(me, { tab: 'achievements' });
}
