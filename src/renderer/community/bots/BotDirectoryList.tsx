/*
 * Lists the bots of the public directory and narrows them by typed words and by kind. useList
 * fetches the list; the query and the kind are local state, and findBots works out what is shown
 * from all three on each render, so typing filters what is already loaded. Each match becomes a
 * BotDirectoryCard, which also gets the server, if there is one, to add the bot to.
 */
import { Bot, SearchX } from 'lucide-react';
import { useState } from 'react';
import { foldForSearch } from '../../../domain/fold.ts';
import type { DirectoryBot, Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { EmptyState, SearchInput, SegmentedControl, Skeleton } from '../../shell/kit/index.ts';
import { useList } from '../server-settings/loading.tsx';
import { BotDirectoryCard } from './BotDirectoryCard.tsx';
import './bot-directory.css';

type Kind = 'all' | 'official' | 'community';

/** The bots that anybody may add: to this server, or to one that is chosen with each. */
export function BotDirectoryList({ server }: { server?: Server }) {
  const { list, missing } = useList(restApi.botDirectory, translate('Bot dizini yüklenemedi.'), SKELETON);
  const [query, setQuery] = useState('');
  const [kind, setKind] = useState<Kind>('all');
  // Stays undefined or null while there is no list, which shows what useList gives as missing. An
  // empty array is different: the list is there but nothing matches, and the empty state says so.
  const found = list && findBots(list, query, kind);

  return (
    <div className="bot-directory" data-narrow={server !== undefined}>
      <div className="filter">
        <SearchInput
          size="sm"
          label={translate('Bot ara')}
          placeholder={translate('Bot ara: müzik, hatırlatma…')}
          value={query}
          onChange={setQuery}
        />
        <SegmentedControl
          label={translate('Bot türü')}
          value={kind}
          options={[
            { value: 'all', label: translate('Tümü') },
            { value: 'official', label: translate('Resmi') },
            { value: 'community', label: translate('Topluluk') },
          ]}
          onChange={setKind}
        />
      </div>
      {!found ? (
        missing
      ) : found.length ? (
        <ul>
          {found.map((info) => (
            <BotDirectoryCard key={info.bot.id} info={info} server={server} />
          ))}
        </ul>
      ) : (
        <EmptyState
          icon={query.trim() ? <SearchX size={32} aria-hidden /> : <Bot size={32} aria-hidden />}
          title={
            query.trim()
              ? translate('“{q}” ile eşleşen bot yok.', { q: query.trim() })
              : translate('Bu türde herkese açık bot yok.')
          }
        />
      )}
      <p className="kit-hint">
        {translateRich(
          'Kendi botunu yazmak için: Kullanıcı ayarları → {page}. Herkese açık yaptığın botlar burada “Topluluk” altında görünür.',
          { page: <b>{translate('Botlarım')}</b> },
        )}
      </p>
    </div>
  );
}

/**
 * Declared below the component that uses it, which works because the component's body runs only
 * after the whole module has been evaluated.
 */
const SKELETON = (
  <ul aria-busy>
    {[0, 1, 2, 3].map((place) => (
      <Skeleton key={place} className="h-52" />
    ))}
  </ul>
);

/**
 * The query is matched as one piece, not word by word, against the folded name, username and
 * description joined by spaces. An empty query is part of every text, so only the kind filters
 * then.
 */
function findBots(bots: readonly DirectoryBot[], query: string, kind: Kind): DirectoryBot[] {
  const words = foldForSearch(query.trim());
  // With 'community', kind === 'official' is false and equals Boolean(undefined), so a bot without
  // the official mark passes; 'official' needs a truthy mark.
  return bots.filter(
    ({ bot, official, description }) =>
      (kind === 'all' || (kind === 'official') === Boolean(official)) &&
      foldForSearch(`${bot.display_name} ${bot.username} ${description ?? ''}`).includes(words),
  );
}
