/*
 * Shows a video's picture as a button and swaps it for the player once clicked. A store shared by
 * the cards holds the id of the one that plays, so starting a second turns the first back into a
 * button.
 */
import { Play } from 'lucide-react';
import { useEffect, useId, useState } from 'react';
import type { LinkEmbed } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { translate } from '../../core/translate.ts';
import { FadeInImage } from './FadeInImage.tsx';

/** The one video that plays. */
const playing = createStore<{ id: string | null }>(() => ({ id: null }));

/** A video behind its picture; nothing of the service is loaded before somebody wants to see it. */
export function YouTubeEmbed({ embed }: { embed: LinkEmbed }) {
  // Belongs to the mounted card and not to the video, so two cards of the same video don't start
  // together.
  const id = useId();
  const isPlaying = playing((state) => state.id === id);
  const [hasPicture, setHasPicture] = useState(Boolean(embed.image));
  // A card that goes away while playing must free the store; `stop` leaves it alone when another
  // card holds it.
  useEffect(() => () => stop(id), [id]);

  const title = embed.title || translate('YouTube videosu');
  if (isPlaying) {
    return (
      <iframe
        src={playerAddress(embed)}
        title={title}
        allow="autoplay; encrypted-media; picture-in-picture; fullscreen"
        referrerPolicy="strict-origin-when-cross-origin"
        className="video-embed"
      />
    );
  }
  return (
    <button
      type="button"
      aria-label={translate('Oynat: {title}', { title })}
      className="video-embed"
      onClick={() => playing.setState({ id })}
    >
      {hasPicture && <FadeInImage src={embed.image!} onFail={() => setHasPicture(false)} />}
      <span className="play">
        <Play size={24} fill="currentColor" aria-hidden />
      </span>
    </button>
  );
}

const stop = (id: string) => playing.setState((state) => (state.id === id ? { id: null } : state));

/**
 * Encoding keeps the id inside the path: `a&b` becomes `a%26b`. A start of 0 or none is left out.
 */
function playerAddress({ video_id, video_start }: LinkEmbed): string {
  const options = new URLSearchParams({ autoplay: '1', rel: '0', playsinline: '1' });
  if (video_start) options.set('start', String(video_start));
  return `https://www.youtube-nocookie.com/embed/${encodeURIComponent(video_id!)}?${options}`;
}
