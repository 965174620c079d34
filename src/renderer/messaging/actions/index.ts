export { MessageContextMenu } from './MessageContextMenu.tsx';
export { MessageEditor } from './MessageEditor.tsx';
export { MessageToolbarHost } from './MessageToolbar.tsx';
export { PinsButton } from './PinsButton.tsx';
