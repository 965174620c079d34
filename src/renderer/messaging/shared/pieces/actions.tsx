/** Stands in for `messaging/actions/`. */
import type { ComponentType } from 'react';
import type {
  MessageContextMenuProps,
  MessageEditorProps,
  MessageToolbarHostProps,
  PinsButtonProps,
} from '../../contract.ts';

export const MessageToolbarHost: ComponentType<MessageToolbarHostProps> = () => null;
export const MessageContextMenu: ComponentType<MessageContextMenuProps> = () => null;
export const MessageEditor = ({ message }: MessageEditorProps) => message.content;
export const PinsButton: ComponentType<PinsButtonProps> = () => null;
