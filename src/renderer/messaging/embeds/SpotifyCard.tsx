import { Headphones } from 'lucide-react';
import { type ReactNode, Suspense, use, useState } from 'react';
import type { SpotifyEmbed } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { answerCache } from '../../core/caches/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Button, Skeleton } from '../../shell/kit/index.ts';
import { openExternalUrl } from '../markdown/open-external-url.ts';
import { isJamLink } from './addresses.ts';
import { FadeInImage } from './FadeInImage.tsx';
import { SpotifyIcon } from './SpotifyIcon.tsx';
import './embeds.css';

interface SpotifyCardProps {
  address: string;
  /** The author's display name. */
  from: string;
}

/** Something to listen to, or an invitation to listen together. */
export function SpotifyCard({ address, from }: SpotifyCardProps) {
  // The state initializer keeps one promise for the life of the card. A new promise on each render
  // would make `use` suspend again.
  const [answer] = useState(() => fetchSpotifyEmbed(address));
  // Serves twice: as the fallback while waiting, and as the result when the answer is null.
  const jam = isJamLink(address) ? <JamCard address={address} from={from} /> : undefined;
  return (
    <Suspense fallback={jam ?? <Skeleton className="music-card" />}>
      <Answered answer={answer} from={from} otherwise={jam} />
    </Suspense>
  );
}

interface AnsweredProps {
  answer: Promise<SpotifyEmbed | null>;
  from: string;
  otherwise: ReactNode;
}

/**
 * The address alone is only a first guess. A short link that the server calls a track changes from
 * invitation to music card, and a Jam opens the answer's own `url`.
 */
function Answered({ answer, from, otherwise }: AnsweredProps) {
  const card = use(answer);
  if (!card) return otherwise;
  return card.kind === 'jam' ? <JamCard address={card.url} from={from} /> : <Music card={card} />;
}

function Music({ card: { kind, url, title, subtitle, image } }: { card: SpotifyEmbed }) {
  // Starts true only for an image that isn't null, which is what lets `image!` stand below. A
  // failed load turns it false and the icon takes over.
  const [hasPicture, setHasPicture] = useState(image !== null);
  return (
    <div className="music-card">
      <span className={joinClassNames('cover', kind === 'artist' && 'round')}>
        {hasPicture ? (
          <FadeInImage src={image!} onFail={() => setHasPicture(false)} />
        ) : (
          <SpotifyIcon size={24} />
        )}
      </span>
      <div className="text">
        <small>
          <SpotifyIcon />
          {kindLabel(kind)}
        </small>
        <strong>{title || 'Spotify'}</strong>
        {subtitle && <p>{subtitle}</p>}
      </div>
      <Button
        variant="secondary"
        size="sm"
        aria-label={translate("Spotify'da aç")}
        onClick={() => openExternalUrl(url)}
      >
        {translate('Aç')}
      </Button>
    </div>
  );
}

const JamCard = ({ address, from }: SpotifyCardProps) => (
  <div className="music-card jam">
    <span className="cover">
      <Headphones size={24} aria-hidden />
    </span>
    <div className="text">
      <small>
        <SpotifyIcon />
        Spotify Jam
      </small>
      <strong>{translate('{name} birlikte dinlemeye çağırıyor', { name: from })}</strong>
      <p>{translate("Herkes kendi Spotify'ında aynı listeyi dinler ve şarkı ekleyebilir.")}</p>
      <footer>
        <small>{translate('Spotify uygulamasında açılır.')}</small>
        <Button variant="secondary" size="sm" onClick={() => openExternalUrl(address)}>
          {translate("Jam'e katıl")}
        </Button>
      </footer>
    </div>
  </div>
);

/**
 * The table is built on each call, so `translate` runs while rendering and not once when the
 * module loads.
 */
const kindLabel = (kind: SpotifyEmbed['kind']): string =>
  ({
    track: translate('Şarkı'),
    album: translate('Albüm'),
    playlist: translate('Çalma listesi'),
    artist: translate('Sanatçı'),
    episode: translate('Podcast bölümü'),
    show: 'Podcast',
    jam: 'Jam',
  })[kind];

/**
 * An `ApiError` with a status, such as 404 or 503, is kept for good. Status 0 and other errors are
 * kept for no time.
 */
const musicCards = answerCache((address) => restApi.spotifyEmbed(address), {
  // When the server wasn't reached, the next card tries again.
  failureAge: (error) => (error instanceof ApiError && error.status !== 0 ? Infinity : 0),
});

/** Null when there is nothing to show. */
const fetchSpotifyEmbed = (address: string): Promise<SpotifyEmbed | null> =>
  musicCards.get(address).catch(() => null);
