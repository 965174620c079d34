import { Ban } from 'lucide-react';
import { translate } from '../../core/translate.ts';

interface BlockedMessagesBarProps {
  count: number;
  isOpen: boolean;
  onToggle(): void;
}

/** Stands for messages of blocked people, and above them while they are shown. */
export const BlockedMessagesBar = ({ count, isOpen, onToggle }: BlockedMessagesBarProps) => (
  <div className="blocked-bar">
    <Ban size={16} aria-hidden />
    <span>{translate('{count} engellenen mesaj', { count, n: count })}</span>
    <span aria-hidden>—</span>
    <button type="button" aria-expanded={isOpen} onClick={onToggle}>
      {isOpen ? translate('Gizle') : translate('Göster')}
    </button>
  </div>
);
