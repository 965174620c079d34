/**
 * The list beside the rail that shows one server, and pieces of it that other screens use: the sidebar's width and
 * foot, the glyphs of channels, people in voice.
 */
export { channelNotifyItems, NOTIFY_LEVEL_LABELS } from './channel-notify-items.ts';
export { ChannelKindIcon, channelKindIcon } from './ChannelKindIcon.tsx';
export { ChannelList } from './ChannelList.tsx';
export { ChannelTopic } from './ChannelTopic.tsx';
export { JitterIndicator, SignalIcon } from './JitterIndicator.tsx';
export { SidebarResizeSlot } from './SidebarResizeHandle.tsx';
export * from './sidebar-width.ts';
export * from './stream-watchers.ts';
export { LiveTag, StreamThumbnail, WatchOverlay } from './StreamThumbnail.tsx';
export { StreamWatchersCount } from './StreamWatchersCount.tsx';
export { UserPanel } from './UserPanel.tsx';
export { VoiceStateIcons, voiceStateLabels } from './VoiceStateIcons.tsx';
