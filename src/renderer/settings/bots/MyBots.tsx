/*
 * Shows the user's bots with a form to make another, or the page of the one that is open.
 * `useMyBots` owns the list: it loads it, polls for news while the page is visible, and takes
 * local changes through `change`. `MyBots` owns the open id and the one-time token, which
 * `BotDetail` gets as props and reports back on. Polled answers and local changes can cross, so
 * `askForBots` drops an answer that a change has overtaken.
 */
import { ChevronRight, Play, Plus, Server } from 'lucide-react';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { MAX_BOTS } from '../../../domain/limits.ts';
import type { BotListing, Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, BotTag, Skeleton, toast, UserHandle } from '../../shell/kit/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { BotDetail } from './BotDetail.tsx';
import { BotOnlinePill } from './BotOnlinePill.tsx';
import './bots.css';
import { CreateBotForm } from './CreateBotForm.tsx';
import { useVisibleInterval } from './use-visible-interval.ts';

/**
 * In milliseconds. A bot that connects right after a poll shows as online about 8 seconds later.
 */
const BOT_POLL_MS = 8000;

/** My bots, or one of them. */
export function MyBots() {
  const { bots, change } = useMyBots();
  // Only the id is kept. The listing is looked up in `bots` on each render, so polled news reaches
  // the open page too.
  const [openId, setOpenId] = useState<Id | null>(null);
  /** Shown once, after it was made: nobody can ask for it again. */
  const [token, setToken] = useState<{ botId: Id; value: string } | null>(null);
  // Undefined when nothing is open, but also when the open bot is missing from a newer answer, for
  // instance after being deleted elsewhere. The list is shown then.
  const open = bots?.find(({ bot }) => bot.id === openId);

  if (open) {
    // `id` is also the `key` of `BotDetail`, so another bot gets a fresh page with its own servers
    // and texts. The token is passed down only if it was made for this very bot.
    const { id } = open.bot;
    // Forgets the token along with the open id, so opening the bot again doesn't show it a second
    // time.
    const leave = () => {
      setOpenId(null);
      setToken(null);
    };
    return (
      <BotDetail
        key={id}
        info={open}
        token={token?.botId === id ? token.value : null}
        onToken={(value) => setToken({ botId: id, value })}
        onChange={(fields) =>
          change((all) => all.map((other) => (other.bot.id === id ? { ...other, ...fields } : other)))
        }
        onBack={leave}
        onDeleted={() => {
          // Taken out locally, so the row is gone without waiting for the next poll. The same call
          // makes an answer already under way count as outdated.
          change((all) => all.filter(({ bot }) => bot.id !== id));
          leave();
        }}
      />
    );
  }

  return (
    <>
      <SettingsHeader
        hint={translate(
          'Bot, jetonuyla bağlanan otomatik bir hesaptır: mesajlara yanıt verir, sunucudaki olayları canlı dinler, ses kanalına katılıp ses çalabilir. Oluştur, sunucuna ekle, örnek kodu çalıştır: üç adımda hazır.',
        )}
        action={
          bots?.length ? (
            <span className="text-small text-muted">
              {translate('{n}/{max} bot', { n: bots.length, max: MAX_BOTS })}
            </span>
          ) : undefined
        }
      >
        {translate('Botlarım')}
      </SettingsHeader>
      <CreateBotForm
        full={(bots?.length ?? 0) >= MAX_BOTS}
        onCreated={(bot, value) => {
          // The list may have been asked for between.
          change((all) => [...all.filter((other) => other.bot.id !== bot.bot.id), bot]);
          // The token is stored with the bot's id because it is compared with the open one. The
          // bot was put into the list just above, and without that `openId` would find nothing to
          // open.
          setToken({ botId: bot.bot.id, value });
          setOpenId(bot.bot.id);
        }}
      />
      {!bots && (
        <div aria-busy className="mt-3 grid gap-2">
          <Skeleton className="h-15" />
          <Skeleton className="h-15" />
        </div>
      )}
      {bots?.length === 0 && <NoBotsYet />}
      <ul className="bot-list">
        {bots?.map((info) => (
          <li key={info.bot.id}>
            <BotRow info={info} onOpen={() => setOpenId(info.bot.id)} />
          </li>
        ))}
      </ul>
    </>
  );
}

/** Kept up to date while the page is looked at: a bot comes and goes with its program. */
function useMyBots() {
  // Null until the first answer, which is what the skeletons wait for. A failed load leaves it as
  // it was.
  const [bots, setBots] = useState<readonly BotListing[] | null>(null);
  /** How often the list was changed here. */
  const changes = useRef(0);
  const load = async () => setBots(await askForBots(changes));

  useEffect(() => {
    // It is asked for again soon.
    load().catch((error: unknown) => toast.error(apiErrorText(error, translate('Botlar yüklenemedi.'))));
  }, []);
  // A failed poll is silent and keeps the last known list. Only the load on mount reports an
  // error, so a lost connection doesn't bring a toast every few seconds.
  useVisibleInterval(() => void load().catch(() => {}), BOT_POLL_MS);

  const change = (next: (all: readonly BotListing[]) => readonly BotListing[]) => {
    // Counted here and not in the updater below, since React may run an updater later or, in
    // strict mode, twice.
    changes.current += 1;
    // Works on the latest list, so changes made in a row add up. Before the first answer it starts
    // from an empty one.
    setBots((all) => next(all ?? []));
  };
  return { bots, change };
}

/** An answer asked for before a change knows nothing of it, so it is asked for anew. */
async function askForBots(changes: RefObject<number>): Promise<BotListing[]> {
  const before = changes.current;
  const answer = await restApi.bots();
  // Say the count is 2 when the request leaves and a bot is deleted meanwhile, making it 3. The
  // answer may still hold that bot and would bring it back, so it is dropped and a new request
  // starts from 3. This ends with the first request during which nothing was changed.
  return changes.current === before ? answer : askForBots(changes);
}

/**
 * The row knows the servers only by `server_count`, which is why `BotDetail` reports a new count
 * after each addition or removal.
 */
const BotRow = ({ info, onOpen }: { info: BotListing; onOpen(): void }) => (
  <button type="button" className="bot-row" onClick={onOpen}>
    <Avatar user={info.bot} size={40} status={info.online ? 'online' : 'offline'} />
    <span className="min-w-0 flex-1">
      <span className="flex items-center gap-2">
        <strong className="truncate font-medium">{info.bot.display_name}</strong>
        <BotTag />
      </span>
      <small className="block truncate text-meta text-muted">
        <UserHandle user={info.bot} /> · {translate('{n} sunucuda', { n: info.server_count })}
      </small>
    </span>
    <BotOnlinePill online={info.online} />
    <ChevronRight size={18} aria-hidden />
  </button>
);

/**
 * The texts are looked up once, when the module loads. The titles serve as React keys, so they
 * must differ from each other.
 */
const FIRST_STEPS = [
  { icon: Plus, title: translate('Oluştur'), text: translate('Ad ver; jetonu hemen alırsın.') },
  {
    icon: Server,
    title: translate('Sunucuna ekle'),
    text: translate('“Sunucuyu yönet” iznin olan sunuculara.'),
  },
  {
    icon: Play,
    title: translate('Çalıştır'),
    text: translate('Hazır örnek kodu indir, tek komutla başlat.'),
  },
];

/**
 * Stands only for a loaded list that is empty, so it doesn't appear together with the skeletons.
 */
const NoBotsYet = () => (
  <section className="mt-8">
    <h3 className="text-read font-semibold">{translate('Henüz botun yok')}</h3>
    <ol className="bot-steps">
      {FIRST_STEPS.map(({ icon: Icon, title, text }) => (
        <li key={title}>
          <span className="step">
            <Icon size={16} aria-hidden />
          </span>
          <div>
            <strong>{title}</strong>
            <p className="kit-hint">{text}</p>
          </div>
        </li>
      ))}
    </ol>
  </section>
);
