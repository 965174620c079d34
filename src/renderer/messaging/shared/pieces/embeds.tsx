/** Stands in for `messaging/embeds/`. */
import type { ComponentType } from 'react';
import type { EmbedCacheEntry, LinkEmbedsProps, SpotifyCardProps } from '../../contract.ts';

export const LinkEmbeds: ComponentType<LinkEmbedsProps> = () => null;
export const SpotifyCard: ComponentType<SpotifyCardProps> = () => null;
export const spotifyLinks: (text: string) => string[] = () => [];
export const linkEmbedUrls: (text: string) => string[] = () => [];
export const useLinkEmbed: (address: string | undefined) => EmbedCacheEntry | null = () => null;
