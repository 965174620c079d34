/** Channel mentions inside message text: `<#{channel id}>`. */
import type { Channel, Id } from '../../../domain/records.ts';
import { translate } from '../translate.ts';
import { encodeNames } from './names-in-text.ts';

const CHANNEL_TOKEN_PATTERN = /<#([0-9a-f-]{36})>/g;

/** Typed names become tokens; letter case counts. */
export const encodeChannelMentions = (
  text: string,
  channels: readonly Pick<Channel, 'id' | 'name'>[],
): string => encodeNames(text, channels, '#', (id) => `<#${id}>`);

/** `nameOf` gives nothing for a channel that I can't see. */
export function channelTokensToText(text: string, nameOf: (id: Id) => string | null | undefined): string {
  if (!text.includes('<#')) return text;
  const hidden = translate('gizli-kanal');
  return text.replace(CHANNEL_TOKEN_PATTERN, (_, id: Id) => `#${nameOf(id) ?? hidden}`);
}
