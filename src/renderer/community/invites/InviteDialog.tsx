/*
 * Offers a link into a server to those who may invite, and tells others to ask for one. Opening it
 * asks at once for an invite with the default settings; choosing other settings and pressing the
 * button asks for another. useInvite holds the request that is wanted and the last answer, and
 * derives from the two whether it is busy. The link is written by sharedInvite, which may give a
 * bare code instead, and the explanation in the dialog is chosen to match.
 */
import { Check, Copy, Link } from 'lucide-react';
import { useEffect, useState } from 'react';
import { DEFAULT_INVITE_AGE } from '../../../domain/limits.ts';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, Invite } from '../../../domain/records.ts';
import { apiErrorText, type InviteOptions, restApi } from '../../core/api/index.ts';
import { EXAMPLE_INVITE_CODE, isOfficialServer, sharedInvite } from '../../core/config.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { Button, Modal, Select, toast } from '../../shell/kit/index.ts';
import { INVITE_EXPIRY_OPTIONS, INVITE_USE_OPTIONS, inviteSummaryText } from './invite-texts.ts';

interface InviteDialogProps {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

/** Has a link to the server ready to copy, and makes others on request. */
export function InviteDialog({ serverId, open, onClose }: InviteDialogProps) {
  // Empty when the server isn't in the list, for instance after leaving it with the dialog still
  // open.
  const name = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId)?.name ?? '');
  // Follows the permissions in the store, so the link gives way to the explanation if the right is
  // taken away meanwhile.
  const canInvite = hasPermission(useServerPermissions(serverId), PERMISSIONS.CREATE_INVITE);
  return (
    <Modal
      open={open}
      onClose={onClose}
      width={480}
      title={translate('Arkadaşlarını {name} sunucusuna davet et', { name })}
      description={canInvite && howToJoin()}
    >
      {canInvite ? (
        <InviteLink serverId={serverId} />
      ) : (
        <p className="text-muted">
          {translate('Bu sunucuda davet oluşturma iznin yok. Bir yöneticiden davet bağlantısı iste.')}
        </p>
      )}
    </Modal>
  );
}

/**
 * Explains what the person who gets the invite has to do, which depends on whether a link or only
 * a code can be shared.
 */
function howToJoin(): string {
  if (isOfficialServer()) {
    return translate(
      'Bağlantıyı gönder: tıklayan KORVA’yı açar ya da indirir. Uygulamada “Sunucu ekle → Davet bağlantım var” ile de katılınabilir.',
    );
  }
  // Tries it with an example: if sharedInvite gives the code back unchanged, there is no address
  // to put around it and the friend has to enter it in the app.
  const isBareCode = sharedInvite(EXAMPLE_INVITE_CODE) === EXAMPLE_INVITE_CODE;
  return isBareCode
    ? translate(
        'Kendi sunucunu kullanıyorsun: bu kodu gönder, arkadaşın “Sunucu ekle → Davet bağlantım var” ile katılır.',
      )
    : translate('Kendi sunucunu kullanıyorsun: bu bağlantıyı gönder, arkadaşın tarayıcısında açıp katılır.');
}

function InviteLink({ serverId }: { serverId: Id }) {
  // Only opens and closes the choices. Age and uses are kept up here, so they survive closing.
  const [isEditing, setEditing] = useState(false);
  const [age, setAge] = useState(DEFAULT_INVITE_AGE);
  const [uses, setUses] = useState(0);
  const { invite, error, isBusy, make } = useInvite(serverId);

  const makeNew = () => {
    // A new object at each press, so even unchanged settings lead to a new request. With reuse
    // off, it asks for a fresh invite and not for one that exists.
    make({ max_age: age, max_uses: uses, reuse: false });
    // The choices close at once, without waiting for the answer; a failure is shown outside them.
    setEditing(false);
  };

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2 rounded-lg bg-well p-1.5 pl-3 inset-ring inset-ring-line-strong max-md:p-3">
        <Link size={16} aria-hidden className="flex-none text-faint" />
        <span role="status" className="line-clamp-2 min-w-0 flex-1 text-small break-all select-all">
          {invite ? sharedInvite(invite.code) : isBusy ? translate('Bağlantı hazırlanıyor…') : error}
        </span>
        {/* Made anew with each link, to get the focus: nothing else is wanted then. */}
        <CopyButton key={String(isBusy)} link={invite && sharedInvite(invite.code)} disabled={isBusy} />
      </div>
      {invite && error && (
        <p role="alert" className="text-small text-danger-text">
          {error}
        </p>
      )}
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-small text-muted">{invite && inviteSummaryText(invite)}</p>
        <Button
          variant="ghost"
          size="sm"
          className="-mx-3"
          aria-expanded={isEditing}
          onClick={() => setEditing(!isEditing)}
        >
          {translate('Bağlantıyı düzenle')}
        </Button>
      </div>
      {isEditing && (
        <div className="grid grid-cols-[repeat(auto-fit,minmax(160px,1fr))] gap-4">
          <Choice
            label={translateWithContext('davet', 'Süre')}
            value={age}
            options={INVITE_EXPIRY_OPTIONS}
            onChange={setAge}
          />
          <Choice
            label={translate('Kullanım sınırı')}
            value={uses}
            options={INVITE_USE_OPTIONS}
            onChange={setUses}
          />
          <Button variant="secondary" className="col-span-full" disabled={isBusy} onClick={makeNew}>
            {translate('Yeni bağlantı oluştur')}
          </Button>
        </div>
      )}
    </div>
  );
}

interface ChoiceProps {
  label: string;
  value: number;
  options: readonly { value: number; label: string }[];
  onChange(value: number): void;
}

/**
 * The visible label is hidden from screen readers because the select carries the same one itself;
 * otherwise it would be read twice.
 */
const Choice = ({ label, ...select }: ChoiceProps) => (
  <div className="kit-field">
    <span aria-hidden className="text-small font-semibold text-fg-2">
      {label}
    </span>
    <Select label={label} {...select} />
  </div>
);

const COPIED_MS = 1600;

/**
 * Its key changes whenever busy does, so it starts afresh with each link: nothing is marked as
 * copied, and autoFocus works again once it is enabled.
 */
function CopyButton({ link, disabled }: { link: string | undefined; disabled: boolean }) {
  const [copied, setCopied] = useState<string>();
  // Compares with the link itself, so the mark can't pass to another one. Without the check for
  // undefined, a missing link would count as copied.
  const isCopied = copied !== undefined && copied === link;
  useEffect(() => {
    if (!copied) return;
    // Takes the mark away after 1.6 seconds. Copying the same link again within that time doesn't
    // start the timer anew, since the state stays the same.
    const timer = setTimeout(() => setCopied(undefined), COPIED_MS);
    // Also runs when the button is replaced or the dialog closes.
    return () => clearTimeout(timer);
  }, [copied]);

  const copy = async () => {
    try {
      // The button is disabled without a link, so there is one here. Where the browser offers no
      // clipboard, reading it throws inside the try and ends in the same toast as a refusal.
      await navigator.clipboard.writeText(link!);
      setCopied(link);
    } catch {
      toast.error(translate('Kopyalanamadı'));
    }
  };

  return (
    <Button
      variant={isCopied ? 'secondary' : 'primary'}
      className="min-w-34 max-md:w-full"
      autoFocus={!disabled}
      data-autofocus
      disabled={disabled || !link}
      onClick={() => void copy()}
    >
      {isCopied ? <Check size={16} aria-hidden /> : <Copy size={16} aria-hidden />}
      {isCopied ? translate('Kopyalandı') : translate('Kopyala')}
    </Button>
  );
}

/**
 * One object for the whole module, because requests are told apart by identity. Unlike those made
 * later it allows reuse, so opening the dialog needn't make another invite.
 */
const FIRST: InviteOptions = { max_age: DEFAULT_INVITE_AGE, max_uses: 0, reuse: true };

/** Begins with an invite of mine that still holds. When a new one can't be made, the last one stays. */
function useInvite(serverId: Id) {
  // make is simply the setter: wanting another object is what starts a request.
  const [wanted, make] = useState(FIRST);
  // Remembers which request it answers. Without that, an old answer couldn't be told from the one
  // being waited for.
  const [answer, setAnswer] = useState<{ to: InviteOptions; invite?: Invite; error?: string }>();

  useEffect(() => {
    // Belongs to this one request. The cleanup sets it to false as soon as another is wanted or
    // the dialog is gone, so a late answer can't replace a newer one.
    let isWanted = true;
    restApi.createInvite(serverId, wanted).then(
      (invite) => isWanted && setAnswer({ to: wanted, invite }),
      (failure: unknown) => {
        const error = apiErrorText(failure, translate('Davet oluşturulamadı.'));
        // Takes the invite over from the last answer, so the old link can still be copied with the
        // error shown below it. If the first request fails there is none, and the error stands in
        // place of the link.
        if (isWanted) setAnswer((last) => ({ to: wanted, invite: last?.invite, error }));
      },
    );
    return () => {
      isWanted = false;
    };
  }, [serverId, wanted]);

  // Derived, not stored: at first there is no answer, so it is true from the first render on, and
  // it turns true again in the very render that wants something new. The comparison is by
  // identity, not by the settings.
  const isBusy = answer?.to !== wanted;
  // While a new invite is being made the old error is hidden, but the old invite stays.
  return { invite: answer?.invite, error: isBusy ? undefined : answer?.error, isBusy, make };
}
