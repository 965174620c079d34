import { X } from 'lucide-react';
import { PROFILE_LINK_MAX } from '../../../../domain/limits.ts';
import { translate } from '../../../core/translate.ts';
import { AddFromMenu, IconButton, TextInput, Tooltip } from '../../../shell/kit/index.ts';
import { SOCIAL_LINK_BY_TYPE, SOCIAL_LINK_TYPES } from '../../../shell/profile/index.ts';
import { SettingsGroup } from '../../../shell/settings-frame/index.ts';
import type { ProfileEditor } from './use-profile-draft.ts';

export function ProfileLinksSection({ editor: { draft, change } }: { editor: ProfileEditor }) {
  const { links } = draft;
  const unused = SOCIAL_LINK_TYPES.filter(({ type }) => !links.some((link) => link.type === type));
  return (
    <SettingsGroup
      title={translate('Bağlantılar')}
      hint={translate(
        'Steam, Twitch, YouTube ve diğer hesapların. Adresini ya da kullanıcı adını yaz; profilinde “kullanıcı tarafından eklendi” olarak görünür.',
      )}
    >
      <ul className="links">
        {links.map(({ type, value }) => {
          const kind = SOCIAL_LINK_BY_TYPE.get(type);
          // Of a newer version; it stays as it is.
          if (!kind) return null;
          const { label: name, placeholder, Icon } = kind;
          return (
            <li key={type}>
              <Tooltip label={name}>
                <span>
                  <Icon size={18} aria-hidden />
                </span>
              </Tooltip>
              <TextInput
                aria-label={translate('{name} adresi ya da kullanıcı adı', { name })}
                maxLength={PROFILE_LINK_MAX}
                placeholder={placeholder}
                spellCheck={false}
                // Just added: it wants its address.
                autoFocus={!value}
                value={value}
                onChange={({ target }) =>
                  change({
                    links: links.map((link) => (link.type === type ? { type, value: target.value } : link)),
                  })
                }
              />
              <IconButton
                label={translate('{name} bağlantısını kaldır', { name })}
                onClick={() => change({ links: links.filter((link) => link.type !== type) })}
              >
                <X size={18} aria-hidden />
              </IconButton>
            </li>
          );
        })}
      </ul>
      {unused.length > 0 && (
        <AddFromMenu
          width={220}
          items={() =>
            unused.map(({ type, label, Icon }) => ({
              label,
              icon: <Icon size={16} />,
              onSelect: () => change({ links: [...links, { type, value: '' }] }),
            }))
          }
        >
          {translate('Bağlantı ekle')}
        </AddFromMenu>
      )}
    </SettingsGroup>
  );
}
