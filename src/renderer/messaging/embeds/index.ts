export { firstSpotifyLink, isGifAddress, isJamLink, linkEmbedUrls, spotifyLinks } from './addresses.ts';
export { useLinkEmbed } from './link-cards.ts';
export { LinkEmbeds } from './LinkEmbeds.tsx';
export { SpotifyCard } from './SpotifyCard.tsx';
export { SpotifyIcon } from './SpotifyIcon.tsx';
