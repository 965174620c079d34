/*
 * Describes the kinds of accounts that a profile can link to, as a list for going through in order
 * and as a map for looking one up. Both hold the same objects. Labels and placeholders are
 * translated once, as the module loads.
 */
import { AtSign, Camera, CirclePlay, Code, Gamepad2, Globe, type LucideIcon, Music, Tv } from 'lucide-react';
import type { ConnectionType } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

interface SocialLinkType {
  type: ConnectionType;
  label: string;
  /** What an address or a name looks like. */
  placeholder: string;
  Icon: LucideIcon;
}

/** Where people have accounts that a profile can link to. */
export const SOCIAL_LINK_TYPES: readonly SocialLinkType[] = [
  {
    type: 'steam',
    label: 'Steam',
    placeholder: translate('steamcommunity.com/id/adın'),
    Icon: Gamepad2,
  },
  { type: 'twitch', label: 'Twitch', placeholder: translate('twitch.tv/adın'), Icon: Tv },
  { type: 'youtube', label: 'YouTube', placeholder: translate('@kanalın'), Icon: CirclePlay },
  { type: 'x', label: 'X', placeholder: translate('@adın'), Icon: AtSign },
  { type: 'github', label: 'GitHub', placeholder: translate('github.com/adın'), Icon: Code },
  { type: 'instagram', label: 'Instagram', placeholder: translate('@adın'), Icon: Camera },
  { type: 'spotify', label: 'Spotify', placeholder: 'open.spotify.com/user/…', Icon: Music },
  { type: 'website', label: translate('Kişisel site'), placeholder: translate('siten.example'), Icon: Globe },
];

/**
 * Keyed by plain string, so a type from outside `ConnectionType` can be looked up too and gives
 * undefined. `ProfileConnections` relies on that to drop it.
 */
export const SOCIAL_LINK_BY_TYPE: ReadonlyMap<string, SocialLinkType> = new Map(
  SOCIAL_LINK_TYPES.map((kind) => [kind.type, kind]),
);
