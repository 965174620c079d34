/** Who gets how much of a voice channel's view. The stylesheet describes each layout once, by its name. */
export type VoiceLayout =
  /** People, the table and the chat stand beside each other. */
  | 'beside'
  /** The same, and the table has most of the room. */
  | 'table-broad'
  /** Too narrow for three: the chat has the place of the people, or lies over the table. */
  | 'chat-for-people'
  | 'chat-over-table'
  /** Too narrow for two: the table stands under the people, and the chat covers both. */
  | 'below'
  /** While a game runs they give way to it: one row of people or a small stream is left, then their buttons. */
  | 'row-above'
  | 'buttons-above'
  /** A phone held sideways has room for nothing else, not even for a lobby. */
  | 'table-only';

interface VoiceRoom {
  width: number;
  height: number;
  /** The panel with the table is open. */
  hasGames: boolean;
  /** A game, and not only its lobby. */
  isRunning: boolean;
  /** A stream, in this window. */
  isWatching: boolean;
  hasChat: boolean;
}

export function layoutOf({
  width,
  height,
  hasGames,
  isRunning,
  isWatching,
  hasChat,
}: VoiceRoom): VoiceLayout {
  if (width < 900) {
    if (hasGames && height < 520) return 'table-only';
    if (!hasGames || !isRunning) return 'below';
    return height < (isWatching ? 700 : 812) ? 'buttons-above' : 'row-above';
  }
  if (!hasGames) return 'beside';
  if (hasChat && width < 1080) return isRunning || !isWatching ? 'chat-for-people' : 'chat-over-table';
  return isWatching ? 'beside' : 'table-broad';
}
