/*
 * Tells why a friend list has no rows: a title, a hint and, where adding someone helps, a button
 * that calls back to the page. A running search outranks the tab in choosing the words, so a
 * search without a match doesn't read as having no friends.
 */
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, Users } from '../../shell/kit/index.ts';
import type { FriendListTab } from './FriendsPage.tsx';

const TEXTS: Record<FriendListTab | 'search', { title: string; hint: string }> = {
  search: {
    title: translate('Bu adla kimse yok'),
    hint: translate('Yazımı kontrol et ya da başka bir ad dene.'),
  },
  online: {
    title: translate('Şu an kimse çevrimiçi değil'),
    hint: translate('Arkadaşların uygulamayı açınca burada görünür.'),
  },
  pending: {
    title: translate('Bekleyen istek yok'),
    hint: translate('Gelen ve gönderdiğin arkadaşlık istekleri burada bekler.'),
  },
  all: {
    title: translate('Henüz arkadaşın yok'),
    hint: translate('Kullanıcı adı ve etiketiyle arkadaş ekleyebilirsin.'),
  },
};

interface Props {
  tab: FriendListTab;
  searching: boolean;
  onAdd(): void;
}

export function FriendsEmpty({ tab, searching, onAdd }: Props) {
  // With searching true on the 'all' tab the words are those of 'search', and the button is left
  // out as well. Without a search it shows for 'online' and 'all'.
  const { title, hint } = TEXTS[searching ? 'search' : tab];
  return (
    <EmptyState
      className="m-auto"
      icon={<Users size={32} aria-hidden />}
      title={title}
      action={
        !searching &&
        tab !== 'pending' && (
          <Button variant="secondary" size="sm" onClick={onAdd}>
            {translate('Arkadaş ekle')}
          </Button>
        )
      }
    >
      {hint}
    </EmptyState>
  );
}
