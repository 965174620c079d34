/** What nobody needs for the first look at a channel. Loaded by `late.ts`, all together. */
export { MessageContextMenu } from './actions/MessageContextMenu.tsx';
export { MessageEditor } from './actions/MessageEditor.tsx';
export { MessageToolbarHost } from './actions/MessageToolbar.tsx';
export { ImageLightbox } from './attachments/ImageLightbox.tsx';
export { SuggestionList } from './composer/SuggestionList.tsx';
export { suggestChannels, suggestEmoji, suggestMentions } from './composer/suggestions.ts';
export { LinkEmbedCard } from './embeds/LinkEmbedCard.tsx';
export { SpotifyCard } from './embeds/SpotifyCard.tsx';
export { EmojiPicker } from './emoji/EmojiPicker.tsx';
export { ForwardDialog } from './forwarding/ForwardDialog.tsx';
export { PollDialog } from './polls/PollDialog.tsx';
export { RemindDialog } from './reminders/RemindDialog.tsx';
export { SearchHintList } from './search/SearchHintList.tsx';
export { SearchResults } from './search/SearchResults.tsx';
export { searchHints } from './search/search-hints.ts';
export { addComposerFiles } from './uploads/add-composer-files.ts';
export { UploadTiles } from './uploads/UploadTiles.tsx';
