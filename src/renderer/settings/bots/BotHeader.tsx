/*
 * Shows the head of a bot's page and lets its picture and name be changed in place. `BotPicture`
 * and `BotNameForm` each save through `updateBot` and give the answer to `onChange`, which returns
 * as a new `info`. `isNaming` puts the form in place of the heading until the form calls `onDone`,
 * whether it saved or gave up. The servers are merely passed on to the button that adds the bot to
 * another one.
 */
import { Camera, Copy, Pencil, X } from 'lucide-react';
import { type KeyboardEvent, useState } from 'react';
import { BOT_NAME_MAX } from '../../../domain/limits.ts';
import type { BotListing, BotServerEntry } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { formatDayLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { usePictureChooser } from '../../shell/cropper/index.ts';
import {
  Avatar,
  BotTag,
  Button,
  Field,
  IconButton,
  TextInput,
  toast,
  Tooltip,
  UserHandle,
  useSubmit,
} from '../../shell/kit/index.ts';
import {
  AVATAR_EDGE,
  AVATAR_FILE_HINT,
  type AvatarPictures,
  uploadAvatar,
} from '../profile/picture-uploads.ts';
import { AddBotToServerButton } from './AddBotToServerButton.tsx';
import { botNameError } from './bot-limits.ts';
import { BotOnlinePill } from './BotOnlinePill.tsx';
import { copyNamedValue } from './copy-named-value.ts';

interface Props {
  info: BotListing;
  /**
   * Null until the list has loaded.
   */
  servers: readonly BotServerEntry[] | null;
  onChange(info: BotListing): void;
  onAdded(server: BotServerEntry): void;
}

export function BotHeader({ info, servers, onChange, onAdded }: Props) {
  const { bot, online, created_at } = info;
  // The form is mounted anew each time this turns true, so it starts from the current name and
  // without an old error.
  const [isNaming, setNaming] = useState(false);
  return (
    <header className="bot-head">
      <BotPicture info={info} onChange={onChange} />
      <div className="min-w-0 flex-[1_1_240px]">
        {isNaming ? (
          <BotNameForm info={info} onChange={onChange} onDone={() => setNaming(false)} />
        ) : (
          <h2>
            <span className="truncate">{bot.display_name}</span>
            <BotTag />
            <IconButton label={translate('Adı değiştir')} onClick={() => setNaming(true)}>
              <Pencil size={16} aria-hidden />
            </IconButton>
          </h2>
        )}
        <p>
          <UserHandle user={bot} />
          <BotOnlinePill online={online} />
          <span>{translate('Oluşturulma: {date}', { date: formatDayLabel(created_at) })}</span>
        </p>
      </div>
      <span className="flex items-center gap-2">
        <IconButton
          label={translate('Kimliği kopyala')}
          onClick={() => void copyNamedValue(bot.id, translate('Bot kimliği'))}
        >
          <Copy size={18} aria-hidden />
        </IconButton>
        <AddBotToServerButton info={info} servers={servers} onAdded={onAdded} />
      </span>
    </header>
  );
}

/**
 * The whole picture is a button that opens the chooser. The remove button stands next to it, not
 * inside, as buttons can't be nested. It is there only when an avatar is set, and clears `avatar`
 * and `avatar_animated` together so that no animated picture outlives the still one.
 */
function BotPicture({ info, onChange }: Pick<Props, 'info' | 'onChange'>) {
  const { bot, online } = info;
  // Reports success as true or false and doesn't reject. `take` passes that outcome on to the
  // chooser, and the remove button ignores the promise, so an error has to be shown in here.
  const save = async (pictures: AvatarPictures) => {
    try {
      onChange(await restApi.updateBot(bot.id, pictures));
      return true;
    } catch (error) {
      toast.error(apiErrorText(error, translate('Profil resmi kaydedilemedi.')));
      return false;
    }
  };
  const { choose, chooser } = usePictureChooser({
    shape: 'circle',
    maxSize: AVATAR_EDGE,
    name: bot.display_name,
    tint: bot.avatar_color,
    limits: AVATAR_FILE_HINT,
    async take(crop) {
      // Uploading and saving are two steps: the bot refers to the new pictures only after `save`.
      const pictures = await uploadAvatar(crop);
      // If the upload gives nothing, `save` is skipped, the bot keeps its picture, and that empty
      // result is returned in place of the outcome.
      return pictures && (await save(pictures));
    },
  });
  const label = bot.avatar ? translate('Profil resmini değiştir') : translate('Profil resmi yükle');
  return (
    <span className="picture">
      <button type="button" aria-label={label} onClick={choose}>
        <Avatar user={bot} size={80} status={online ? 'online' : 'offline'} animate="always" />
        <span className="over">
          <Camera size={20} aria-hidden />
        </span>
      </button>
      {bot.avatar && (
        <Tooltip label={translate('Profil resmini kaldır')}>
          <button
            type="button"
            className="remove"
            aria-label={translate('Profil resmini kaldır')}
            onClick={() => void save({ avatar: null, avatar_animated: null })}
          >
            <X size={14} aria-hidden />
          </button>
        </Tooltip>
      )}
      {chooser}
    </span>
  );
}

function BotNameForm({ info, onChange, onDone }: Pick<Props, 'info' | 'onChange'> & { onDone(): void }) {
  const { id, display_name: before } = info.bot;
  // Starts from the saved name. A later `info`, from a poll for instance, doesn't overwrite what
  // is being typed.
  const [name, setName] = useState(before);
  const [error, setError] = useState<string>();
  const { isBusy, submit } = useSubmit(
    async () => {
      const typed = name.trim();
      // A name that differs only by spaces at its ends closes the form without a request: "Zar
      // botu " against "Zar botu" stops here. This comes before the check, so keeping the present
      // name is never refused.
      if (typed === before) return onDone();
      const mistake = botNameError(typed);
      // The form stays open with the message at the field, and nothing is sent.
      if (mistake) return setError(mistake);
      // `onDone` waits for the answer, so after a rejected request the form is still there with
      // the typed name.
      onChange(await restApi.updateBot(id, { name: typed }));
      onDone();
    },
    translate('Ad değiştirilemedi.'),
    setError,
  );
  const stopOnEscape = (event: KeyboardEvent) => {
    // While an input method is composing, Escape belongs to it and must not close the form.
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return;
    // The settings stay open.
    event.preventDefault();
    // Handlers further out don't get the key, so one press closes the name form and nothing around
    // it.
    event.stopPropagation();
    onDone();
  };
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the key works in all of it
    <form onSubmit={submit} onKeyDown={stopOnEscape} noValidate data-esc-layer="">
      <Field label={translate('Bot adı')} error={error}>
        {(fieldId) => (
          <div className="flex flex-wrap gap-2">
            <TextInput
              id={fieldId}
              autoFocus
              className="min-w-0 flex-[1_1_160px]"
              maxLength={BOT_NAME_MAX}
              value={name}
              onChange={({ target }) => {
                setName(target.value);
                // The message was about the former text, so the first keystroke removes it.
                setError(undefined);
              }}
            />
            <Button type="submit" busy={isBusy}>
              {translate('Kaydet')}
            </Button>
            <Button variant="ghost" onClick={onDone}>
              {translate('Vazgeç')}
            </Button>
          </div>
        )}
      </Field>
    </form>
  );
}
