/*
 * Shows a form that names a new category, from a preset or by typing, and can make it private.
 * Submitting first makes the category, then, if it is to be private, writes the permission
 * overwrites that hide it, and at last hands the result to the client store. These steps can fail
 * apart: a category that exists but couldn't be hidden is kept in state, the form gives way to a
 * warning, and the next submit goes on from there instead of making a second one.
 */
import { Lock } from 'lucide-react';
import { useState } from 'react';
import { hasPermission, PERMISSIONS, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Category, Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { normalizeChannelName } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { Field, FormDialog, Switch } from '../../shell/kit/index.ts';
import { ChannelNameInput } from '../names/ChannelNameInput.tsx';
import { CATEGORY_PRESETS, type Preset } from './presets.ts';
import { PresetPicker } from './PresetPicker.tsx';

interface CreateCategoryDialogProps {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

/**
 * Fills the name field and also tells which preset is selected, so both have to build the same
 * string: 🎮 and OYUNLAR give "🎮 OYUNLAR". One more typed letter, and no preset counts as selected.
 */
const presetName = ({ emoji, label }: Preset): string => `${emoji} ${label}`;

export function CreateCategoryDialog({ serverId, open, onClose }: CreateCategoryDialogProps) {
  const rights = useServerPermissions(serverId);
  // Hiding means writing overwrites, so the switch for it shows only with this right.
  const canHide = hasPermission(rights, PERMISSIONS.MANAGE_ROLES);
  const [name, setName] = useState('');
  const [isPrivate, setPrivate] = useState(false);
  /** Made, but still open to everybody: what is left to do is to hide it. */
  const [made, setMade] = useState<Category>();
  const [error, setError] = useState<string>();
  // What is sent, while the field keeps the text as typed. When nothing is left of the name, this
  // is empty and the form can't be submitted.
  const finalName = normalizeChannelName(name, 'category');

  // Remembers the category when hiding fails, then lets the failure go on to the form, which shows
  // its text.
  const hide = async (category: Category) => {
    try {
      return await hideFromEveryone(category, rights);
    } catch (failure) {
      setMade(category);
      // Without this the submit would count as done, and the category would stay visible to
      // everybody without a word.
      throw failure;
    }
  };
  const create = async () => {
    // On a second try the category from the first is taken, so no duplicate is made. If making it
    // is what failed, there is none yet and it is asked for again.
    const category = made ?? (await restApi.createCategory(serverId, finalName));
    // The right is asked for again because it can go while the dialog is open: the switch then
    // disappears, but isPrivate stays true.
    const final = isPrivate && canHide ? await hide(category) : category;
    // Reached only when the steps before it succeeded, so the store gets the category with the
    // overwrites from the last answer.
    ClientStore.getState().handle({ t: 'category_update', d: final });
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      width={480}
      title={translate('Kategori oluştur')}
      description={translate('Kanalları gruplar. Sonra kanalları sürükleyerek içine taşıyabilirsin.')}
      action={made ? translate('Tekrar dene') : translate('Kategori oluştur')}
      underWay={translate('Oluşturuluyor…')}
      cancel={made && translate('Kapat')}
      disabled={!finalName}
      run={create}
      errorText={translate('Kategori oluşturulamadı.')}
      onError={setError}
    >
      {made ? (
        <div role="alert">
          <strong className="font-semibold text-fg">
            {translate('{name} oluşturuldu ama özel yapılamadı: şu an herkes görüyor.', {
              name: made.name,
            })}
          </strong>
          <p className="mt-1 text-muted">{error}</p>
        </div>
      ) : (
        <>
          <PresetPicker
            label={translate('Hazır kategoriler')}
            presets={CATEGORY_PRESETS}
            selected={CATEGORY_PRESETS.find((preset) => presetName(preset) === name)?.id}
            onPick={(preset) => {
              setName(presetName(preset));
              setError(undefined);
            }}
          />
          <Field
            label={translate('Kategori adı')}
            error={error}
            hint={translate('Yazdığın gibi görünür: büyük harf ve emoji serbest.')}
          >
            {(id) => (
              <ChannelNameInput
                id={id}
                kind="category"
                value={name}
                onChange={setName}
                autoFocus
                placeholder={translate('Ör. 🎮 Oyunlar')}
              />
            )}
          </Field>
          {canHide && (
            <div className="flex items-center gap-3">
              <Lock size={18} aria-hidden className="flex-none text-muted" />
              <div className="min-w-0 flex-1">
                <strong className="font-medium text-fg">{translate('Özel kategori')}</strong>
                <p className="kit-hint">
                  {translate(
                    'Yalnızca izin verdiğin roller ve üyeler görür. Kişileri sonra kategori izinlerinden eklersin.',
                  )}
                </p>
              </div>
              <Switch label={translate('Özel kategori')} checked={isPrivate} onChange={setPrivate} />
            </div>
          )}
        </>
      )}
    </FormDialog>
  );
}

/**
 * Gives the category as the last call answers it. The order matters: the member's own allow is
 * written before everybody is denied. If the first call fails, the second isn't sent and the
 * category stays open; a new try runs both again.
 */
async function hideFromEveryone({ id, server_id }: Category, rights: ServerPermissions): Promise<Category> {
  const { me } = ClientStore.getState();
  const view = PERMISSIONS.VIEW_CHANNEL;
  // Who isn't an administrator would lose it with the others, before they can let anybody in.
  if (me && !hasPermission(rights, PERMISSIONS.ADMINISTRATOR))
    await restApi.setCategoryOverwrite(id, me.id, { kind: 'member', allow: view, deny: 0 });
  // The role of everybody has the server's own id.
  return restApi.setCategoryOverwrite(id, server_id, { kind: 'role', allow: 0, deny: view });
}
