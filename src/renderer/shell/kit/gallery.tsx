/**
 * Every control on one page, for whoever builds or changes one: `npm run dev`, then /gallery.html, with `?theme=oled`
 * for another theme. Its texts are only samples.
 */
import {
  Bookmark,
  Calendar,
  Copy,
  Forward,
  Link,
  LogOut,
  MicOff,
  Pin,
  Reply,
  Trash2,
  CloudOff,
} from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { createRoot } from 'react-dom/client';
import '../theme/theme.css';
import {
  AppLogo,
  Avatar,
  BotTag,
  Button,
  type ButtonProps,
  ChoiceRow,
  EmptyState,
  Field,
  IconButton,
  KeyCap,
  MentionBadge,
  Menu,
  type MenuItemRecord,
  Modal,
  NameWithEmoji,
  type PermissionChoice,
  PermissionToggle,
  SearchInput,
  SegmentedControl,
  Select,
  Skeleton,
  Slider,
  Switch,
  TextArea,
  TextInput,
  toast,
  ToastHost,
  useAnchor,
  Users,
} from './index.ts';

/**
 * The list is split at single spaces, and each piece serves both as React key and as the end of a
 * CSS variable: 'sheet-2' becomes `var(--color-sheet-2)`. So a name may stand here once only, with
 * one space between neighbours. A name the theme doesn't define still gets its box and label, but
 * no fill.
 */
const COLOURS =
  'rail side main sheet-2 elev elev-2 well control fg fg-2 muted faint ember ember-hi ember-ink ember-soft link speak speak-soft danger danger-fill danger-text danger-soft warn';

/**
 * Lays the samples out in titled rows and holds no state itself; what moves lives in the small
 * components below, so dragging one slider doesn't render the whole page again. It reads constants
 * declared further down, which works because it is first rendered after the module has run to its
 * end. `ToastHost` is mounted once, at the bottom, for the toasts that `showToasts` raises.
 */
const Gallery = () => (
  <main className="min-h-screen bg-main px-4 py-10 md:px-14">
    <header className="flex items-center gap-4 pb-8">
      <AppLogo size={40} className="text-ember" />
      <h1 className="text-title font-bold">Korva kit</h1>
    </header>
    <Row title="Colour">
      {COLOURS.split(' ').map((name) => (
        <span key={name} className="text-meta text-muted">
          <i
            className="mb-2 block h-11 w-20 rounded-md border border-line-strong"
            style={{ background: `var(--color-${name})` }}
          />
          {name}
        </span>
      ))}
    </Row>
    <Row title="Button">
      <Buttons variant="primary" busy="Saving…">
        Save
      </Buttons>
      <Buttons variant="secondary" busy="Connecting…">
        Try again
      </Buttons>
      <Buttons variant="danger" busy="Deleting…">
        Delete channel
      </Buttons>
      <Buttons variant="ghost">Cancel</Buttons>
      <Buttons variant="quiet-danger">Clear</Buttons>
    </Row>
    <Row title="Icon button">
      <IconButton label="Pinned messages">
        <Pin size={18} />
      </IconButton>
      <IconButton label="Members" active hint="Right click: layout">
        <Users size={18} />
      </IconButton>
      <IconButton label="Delete" danger tooltipSide="right">
        <Trash2 size={18} />
      </IconButton>
      <IconButton label="Pin" disabled>
        <Pin size={18} />
      </IconButton>
    </Row>
    <Row title="Switch and slider">
      <Switches />
      <Sliders />
    </Row>
    <Row title="Segmented control">
      <Segments />
    </Row>
    <Row title="Field">
      <Field label="Display name" hint="Your username is used when this is empty.">
        {(id) => <TextInput id={id} className="w-66" placeholder="The name your friends see" />}
      </Field>
      <Field label="New password again" error="not the same">
        {(id) => <TextInput id={id} className="w-66" type="password" defaultValue="12345678" />}
      </Field>
      <Field label="Server name">
        {(id) => <TextInput id={id} className="w-66" disabled defaultValue="Night owls" />}
      </Field>
      <Field label="Topic" hint="48 characters left">
        {(id) => (
          <TextArea
            id={id}
            className="w-66"
            rows={2}
            defaultValue="Fridays at 21:30. Whoever sets the table pins the rules."
          />
        )}
      </Field>
    </Row>
    <Row title="Search and select">
      <SearchAndSelect />
    </Row>
    <Row title="Choices">
      <Choices />
    </Row>
    <Row title="Menu, dialog, toast">
      <Popups />
    </Row>
    <Row title="Avatar">
      {(['online', 'idle', 'dnd', 'offline'] as const).map((status, place) => (
        <Avatar key={status} user={PEOPLE[place]!} size={40} status={status} statusRing="var(--color-main)" />
      ))}
      <Avatar user={PEOPLE[0]!} size={40} speaking />
      {[16, 24, 32, 56, 76].map((size) => (
        <Avatar key={size} user={PEOPLE[4]!} size={size} />
      ))}
    </Row>
    <Row title="Marks">
      <MentionBadge count={3} />
      <MentionBadge count={120} />
      <BotTag />
      <span className="flex gap-1">
        <KeyCap>Ctrl</KeyCap>
        <KeyCap>K</KeyCap>
      </span>
      <NameWithEmoji name="🎬 Film night" className="w-20" />
    </Row>
    <Row title="Loading and empty">
      <span className="flex w-95 gap-3">
        <Skeleton className="size-10 rounded-full" />
        <span className="grid flex-1 content-center gap-2">
          <Skeleton className="h-3 w-24" />
          <Skeleton className="h-3 w-3/5" />
        </span>
      </span>
      <EmptyState
        icon={<Calendar size={32} />}
        title="No events coming up"
        action={
          <Button variant="secondary" size="sm">
            Create event
          </Button>
        }
      >
        Plan a tournament, a film night or a get-together; whoever is interested is told when it starts.
      </EmptyState>
      <EmptyState icon={<CloudOff size={32} />} title="Messages could not be loaded">
        Check your connection and try again.
      </EmptyState>
    </Row>
    <ToastHost />
  </main>
);

/**
 * The avatar row picks from this list by place: the four statuses take places 0 to 3, so 'online'
 * is Deniz and 'offline' is Ozan, while place 4, Mira, is drawn in five sizes. The `!` at those
 * lookups hides a missing entry from the type check, so keep at least five. No entry names a
 * picture, so these samples show avatars without one.
 */
const PEOPLE = [
  { display_name: 'Deniz', avatar_color: '#FF7A4D' },
  { display_name: 'Bora', avatar_color: '#7C8CFF' },
  { display_name: 'Kerem', avatar_color: '#4DA3FF' },
  { display_name: 'Ozan', avatar_color: '#2FC2B0' },
  { display_name: 'Mira', avatar_color: '#FF6FB5' },
];

/**
 * From the `md` width up, the title has a fixed column of 208 pixels and the samples take the
 * rest; below it they stand under the title. `minmax(0,1fr)` and `min-w-0` belong together:
 * without them the sample column could not become narrower than its content, and a wide sample
 * would push the page sideways instead of wrapping.
 */
const Row = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="grid gap-4 border-t border-line py-6 md:grid-cols-[208px_minmax(0,1fr)] md:gap-8">
    <h2 className="text-read font-semibold">{title}</h2>
    <div className="flex min-w-0 flex-wrap items-start gap-x-7 gap-y-6">{children}</div>
  </section>
);

/**
 * Shows one variant as normal, disabled and small, and as busy when a text for that is given. The
 * busy button gets no children, since its text comes through `busy`. 'ghost' and 'quiet-danger'
 * are used without that text, so their rows have three buttons and the others four.
 */
const Buttons = ({ variant, busy, children }: ButtonProps) => (
  <div className="flex w-full flex-wrap gap-6">
    <Button variant={variant}>{children}</Button>
    <Button variant={variant} disabled>
      {children}
    </Button>
    <Button variant={variant} size="sm">
      {children}
    </Button>
    {busy && <Button variant={variant} busy={busy} />}
  </div>
);

/**
 * The first two switches are opposite views of one state, so both looks are on the page at any
 * time and a click on either flips both. Turning "Sounds" on calls `onChange` with true, which
 * stores false, and `!on` then reads true again. The third stays checked and disabled.
 */
function Switches() {
  const [on, setOn] = useState(true);
  return (
    <>
      <Switch checked={on} onChange={setOn} label="Toasts" />
      <Switch checked={!on} onChange={(next) => setOn(!next)} label="Sounds" />
      <Switch checked disabled onChange={setOn} label="Off" />
    </>
  );
}

function Sliders() {
  // Starts past the notch: 140 with the notch at 100 and the end at 200, so the stretch above the
  // notch is visible before anybody drags. `format` puts the sign first, as Turkish does, which
  // makes this "%140".
  const [volume, setVolume] = useState(140);
  return (
    <>
      <Slider
        className="w-58"
        value={volume}
        onChange={setVolume}
        max={200}
        notch={100}
        marks={[0, 100, 200]}
        label="Volume"
        format={(value) => `%${value}`}
      />
      <Slider className="w-28" value={60} onChange={() => {}} label="Fixed" disabled />
    </>
  );
}

/**
 * Each control has its own state, and each starting value must be the `value` of one of its
 * options: 's' begins at "Small" and 'push' at "Push to talk". The first set has bare labels, the
 * second has hints too, so both heights can be compared.
 */
function Segments() {
  const [size, setSize] = useState('s');
  const [mode, setMode] = useState('push');
  return (
    <>
      <div className="w-66">
        <SegmentedControl
          label="Size"
          value={size}
          onChange={setSize}
          options={[
            { value: 's', label: 'Small' },
            { value: 'm', label: 'Medium' },
            { value: 'l', label: 'Large' },
          ]}
        />
      </div>
      <div className="w-105 max-w-full">
        <SegmentedControl
          label="Microphone"
          value={mode}
          onChange={setMode}
          options={[
            { value: 'voice', label: 'Voice activity', hint: 'Opens when you speak' },
            { value: 'push', label: 'Push to talk', hint: 'Opens with a key' },
          ]}
        />
      </div>
    </>
  );
}

/**
 * The first box and the select keep what is entered. The second box has the constant 'theme' as
 * its value, so the filled look stays on the page whatever is typed there.
 */
function SearchAndSelect() {
  const [term, setTerm] = useState('');
  // Must equal the `value` of one option; 30 shows "30 seconds". The values are numbers and 0 is a
  // real choice ("Off"), so a test for truthiness would take it for no choice.
  const [slow, setSlow] = useState(30);
  return (
    <>
      <SearchInput
        value={term}
        onChange={setTerm}
        label="Search"
        placeholder="Search"
        size="sm"
        className="w-50"
      />
      <SearchInput value="theme" onChange={setTerm} label="Search settings" className="w-50" />
      <Select
        label="Slow mode"
        className="w-50"
        value={slow}
        onChange={setSlow}
        options={[
          { value: 0, label: 'Off' },
          { value: 10, label: '10 seconds' },
          { value: 30, label: '30 seconds' },
          { value: 60, label: '1 minute' },
        ]}
      />
    </>
  );
}

/**
 * One boolean drives both radio rows, as `!isCompact` and `isCompact`, so exactly one of them is
 * chosen. The checkbox rows are fixed, one checked and one empty and disabled. Of the permission
 * toggles the first follows the state and the others are held at 'deny' and 'allow', so at the
 * start the three possible looks stand side by side.
 */
function Choices() {
  const [isCompact, setCompact] = useState(false);
  // The type argument is needed: from 'inherit' alone TypeScript would infer `string`, which is
  // too wide for the toggle's `value`.
  const [choice, setChoice] = useState<PermissionChoice>('inherit');
  return (
    <>
      <div role="radiogroup" aria-label="View" className="w-85 max-w-full">
        <ChoiceRow
          kind="radio"
          checked={!isCompact}
          onSelect={() => setCompact(false)}
          label="Cosy"
          hint="With avatars, grouped by sender."
        />
        <ChoiceRow
          kind="radio"
          checked={isCompact}
          onSelect={() => setCompact(true)}
          label="Compact"
          hint="Time and name begin the line."
        />
      </div>
      <div className="w-75">
        <ChoiceRow
          kind="checkbox"
          checked
          onSelect={() => {}}
          label="Friends"
          hint="May send direct messages."
        />
        <ChoiceRow
          kind="checkbox"
          checked={false}
          disabled
          onSelect={() => {}}
          label="Server members"
          hint="Send a request first."
        />
      </div>
      <PermissionToggle value={choice} onChange={setChoice} label="Send messages" />
      <PermissionToggle value="deny" onChange={setChoice} label="Attach files" />
      <PermissionToggle value="allow" onChange={setChoice} label="Connect" disabled />
    </>
  );
}

/**
 * The two kinds of popup are handled differently. A menu is mounted only while its own anchor
 * exists, so closing it unmounts it; the dialogs are always rendered and told through `open`
 * whether to show.
 */
function Popups() {
  const message = useAnchor();
  const layout = useAnchor();
  // One state for both dialogs, undefined when neither is open, so they can never be open
  // together.
  const [dialog, setDialog] = useState<'form' | 'question'>();
  const [isBalanced, setBalanced] = useState(true);
  const [volume, setVolume] = useState(120);
  // Cancel, the confirming button and the dialog's own `onClose` share this: nothing is saved or
  // deleted here.
  const close = () => setDialog(undefined);

  // Built anew at each render because its rows read `isBalanced` and `volume`. Moved out of the
  // component, or memoised without these two, the open menu would go on showing the old check mark
  // and slider value.
  const layoutItems: MenuItemRecord[] = [
    { kind: 'label', label: 'Layout' },
    { label: 'Grid', description: 'Everybody the same size', selected: true, onSelect: () => {} },
    { label: 'Speaker first', description: 'Whoever speaks is large', selected: false, onSelect: () => {} },
    { kind: 'separator' },
    {
      label: 'Level volumes',
      checked: isBalanced,
      keepOpen: true,
      // `keepOpen` leaves the menu standing, so the mark can be seen to change. The negation reads
      // the value of the current render, which is right for a second click because the first one
      // has rebuilt the list.
      onSelect: () => setBalanced(!isBalanced),
    },
    {
      label: 'Reset all volumes',
      description: 'Everybody is at 100%',
      disabled: true,
      onSelect: () => {},
    },
    { kind: 'separator' },
    {
      kind: 'custom',
      // A row that draws itself. Dragging its slider sets the state of `Popups`, which renders the
      // menu again with the new volume; it starts at 120, beyond the notch.
      render: () => (
        <div className="px-2 pt-1 pb-1.5">
          <Slider value={volume} onChange={setVolume} max={200} notch={100} label="User volume" />
        </div>
      ),
    },
  ];

  // In the message menu, `anchor` is passed again after the spread on purpose: there the check
  // before `&&` has narrowed it to an element, while the one inside `message` may be null by its
  // type, and the later prop wins. `onClose` has to be named because the hook calls its function
  // `close`.
  return (
    <>
      <Button variant="secondary" onClick={message.toggle}>
        Message menu
      </Button>
      {message.anchor && (
        <Menu {...message} anchor={message.anchor} onClose={message.close} items={MESSAGE_ITEMS} />
      )}
      <Button variant="secondary" onClick={layout.toggle}>
        Layout menu
      </Button>
      {layout.anchor && (
        <Menu anchor={layout.anchor} onClose={layout.close} width={280} align="end" items={layoutItems} />
      )}
      <Button variant="secondary" onClick={() => setDialog('form')}>
        Channel status
      </Button>
      <Button variant="secondary" onClick={() => setDialog('question')}>
        Question
      </Button>
      <Button variant="secondary" onClick={showToasts}>
        Toasts
      </Button>
      <Modal
        open={dialog === 'form'}
        onClose={close}
        title="Channel status"
        description="Everybody sees in the channel list what you are doing. It goes when the channel empties."
        footer={
          <>
            <Button variant="ghost" onClick={close}>
              Cancel
            </Button>
            <Button onClick={close}>Save</Button>
          </>
        }
      >
        <TextInput aria-label="Status" defaultValue="Looking for a fourth player" />
      </Modal>
      <Modal
        open={dialog === 'question'}
        onClose={close}
        title="Delete #clips?"
        description="All its messages go too. This cannot be undone."
        footer={
          <>
            <Button variant="ghost" onClick={close}>
              Cancel
            </Button>
            <Button variant="danger" onClick={close}>
              Delete channel
            </Button>
          </>
        }
      />
    </>
  );
}

/**
 * Has to stand above `MESSAGE_ITEMS`, which reads it while the module loads; a `const` used before
 * its declaration throws.
 */
const nothing = () => {};

/**
 * Depends on no state, so one list made at load serves every opening. The row with a hint has no
 * icon, which shows how such a row lines up with its neighbours.
 */
const MESSAGE_ITEMS: MenuItemRecord[] = [
  { label: 'Reply', icon: <Reply size={16} />, onSelect: nothing },
  { label: 'Forward', icon: <Forward size={16} />, onSelect: nothing },
  { kind: 'separator' },
  { label: 'Save', icon: <Bookmark size={16} />, onSelect: nothing },
  { label: 'Tomorrow morning', hint: '09:00', onSelect: nothing },
  { label: 'Copy text', icon: <Copy size={16} />, onSelect: nothing },
  { label: 'Mute', icon: <MicOff size={16} />, onSelect: nothing },
  { kind: 'separator' },
  { label: 'Kick from server', icon: <LogOut size={16} />, danger: true, onSelect: nothing },
];

function showToasts() {
  // One minute, in milliseconds, so that the five toasts raised by one press can be looked at
  // together. It is spread last into the options, which overwrites nothing since it holds the
  // duration alone.
  const long = { duration: 60_000 };
  toast('Link copied', { icon: <Link size={18} />, ...long });
  toast.success('Profile saved', long);
  toast.error('The stream could not start', { description: 'Screen recording is not allowed.', ...long });
  toast.warning('Slow mode is on', { description: 'You can write in 0:20.', ...long });
  toast('Game mode is off for this session', {
    description: 'It returns with the next start, or from the settings.',
    action: { label: 'Undo', onClick: nothing },
    ...long,
  });
}

// Set before the first render, so the page never appears in another theme's colours first. `get`
// returns null for a missing parameter and then 'graphite' is taken; a given value is used as it
// is, so `?theme=oled` becomes `data-theme="oled"`.
document.documentElement.dataset.theme = new URLSearchParams(location.search).get('theme') ?? 'graphite';
// The page must contain an element with the id `root`. The `!` only quiets the type check;
// `createRoot` throws when it is handed null.
createRoot(document.getElementById('root')!).render(<Gallery />);
