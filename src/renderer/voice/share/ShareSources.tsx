/*
 * Shows the sources as tiles in two tabs, one for windows and one for whole screens. The selection
 * belongs to the parent: a click reports an id through `onSelect`, a double click also asks to go
 * ahead through `onChoose`. Only the tab is kept here, and until the user picks one it is worked
 * out from the live source and the list. A missing list shows placeholders, an empty one says that
 * nothing was found.
 */
import { Tabs } from '@base-ui/react/tabs';
import { AppWindow, Monitor } from 'lucide-react';
import { useState } from 'react';
import type { ScreenSource } from '../../../bridge/korva.ts';
import { translate } from '../../core/translate.ts';
import { LiveTag } from '../../shell/channels/index.ts';
import { radioGroupKeys, Skeleton, Tooltip } from '../../shell/kit/index.ts';
import './share-picker.css';

type Kind = ScreenSource['kind'];

interface ShareSourcesProps {
  /** Absent while they are on their way. */
  sources: readonly ScreenSource[] | undefined;
  /**
   * Needn't be in the list, or in the tab that is open; then no tile is marked.
   */
  selected: string | undefined;
  /** The source that is shared now. */
  live: string | undefined;
  /** Leaves room for the settings below. */
  isLow: boolean;
  onSelect(id: string): void;
  /** The selected one is the one. */
  onChoose(): void;
}

/**
 * Sets the order of the tabs. The labels are translated once, when the module loads.
 */
const KINDS: readonly { kind: Kind; label: string }[] = [
  { kind: 'window', label: translate('Uygulamalar') },
  { kind: 'screen', label: translate('Tüm ekran') },
];

/** The windows and screens that can be shared, each with its picture. */
export function ShareSources({ sources, selected, live, isLow, onSelect, onChoose }: ShareSourcesProps) {
  // Undefined until the user picks a tab, so the automatic choice can still change when the
  // sources arrive. After that the user's choice wins over any new list.
  const [chosenTab, setTab] = useState<Kind>();
  const tab = chosenTab ?? firstTab(sources, live);
  // Stays undefined while the list is on its way, which differs from an empty array: the first
  // gives placeholders, the second the message that there is nothing.
  const shown = sources?.filter(({ kind }) => kind === tab);
  // The one tile that the Tab key reaches: the selected one if it is in this tab, else the first.
  // Without this fallback, a tab that doesn't contain the selection couldn't be entered by
  // keyboard.
  const firstStop = shown?.find(({ id }) => id === selected) ?? shown?.[0];
  // The live tile can be selected, for instance to change its settings, but a double click on it
  // doesn't submit. On other tiles the clicks of a double click select first, so `onChoose` finds
  // the tile already chosen.
  return (
    <Tabs.Root
      value={tab}
      onValueChange={(next: Kind) => setTab(next)}
      className="share-sources"
      data-low={isLow || undefined}
    >
      <Tabs.List activateOnFocus aria-label={translate('Kaynak türü')} className="kit-tabs">
        {KINDS.map(({ kind, label }) => (
          <Tabs.Tab key={kind} value={kind}>
            {label}
          </Tabs.Tab>
        ))}
      </Tabs.List>
      <Tabs.Panel key={tab} value={tab} tabIndex={-1}>
        {!shown ? (
          <div className="tiles" aria-busy>
            {[0, 1, 2, 3].map((place) => (
              <div key={place} className="source">
                <Skeleton className="picture" />
                <Skeleton className="mx-1 mt-3 mb-1 h-3 w-1/2" />
              </div>
            ))}
          </div>
        ) : shown.length === 0 ? (
          <div className="none">
            {tab === 'window' ? <AppWindow size={32} aria-hidden /> : <Monitor size={32} aria-hidden />}
            <p>
              {tab === 'window'
                ? translate('Paylaşılabilir pencere bulunamadı.')
                : translate('Paylaşılabilir ekran bulunamadı.')}
            </p>
          </div>
        ) : (
          <div role="radiogroup" aria-label={KINDS.find(({ kind }) => kind === tab)!.label} className="tiles">
            {shown.map((source) => (
              <button
                key={source.id}
                type="button"
                role="radio"
                aria-checked={source.id === selected}
                tabIndex={source === firstStop ? 0 : -1}
                className="source"
                onClick={() => onSelect(source.id)}
                onDoubleClick={source.id === live ? undefined : onChoose}
                onKeyDown={radioGroupKeys}
              >
                <Source source={source} isLive={source.id === live} />
              </button>
            ))}
          </div>
        )}
      </Tabs.Panel>
    </Tabs.Root>
  );
}

/**
 * A missing thumbnail or icon is replaced by a monitor symbol. The images have an empty `alt`
 * because the name stands beside them.
 */
const Source = ({ source, isLive }: { source: ScreenSource; isLive: boolean }) => (
  <>
    <span className="picture">
      {source.thumbnail ? (
        <img src={source.thumbnail} alt="" draggable={false} />
      ) : (
        <Monitor size={32} aria-hidden />
      )}
      {isLive && (
        <Tooltip label={translate('Şu an yayında')}>
          <span className="on-air">
            <LiveTag />
          </span>
        </Tooltip>
      )}
    </span>
    <span className="name">
      {source.icon ? <img src={source.icon} alt="" draggable={false} /> : <Monitor size={18} aria-hidden />}
      <span className="truncate">{source.name}</span>
    </span>
  </>
);

/** Where the shared source is; else the windows, if there are any. */
function firstTab(sources: readonly ScreenSource[] | undefined, live: string | undefined): Kind {
  // Goes by the start of the id, so it works before the list is there: 'screen:1:0' opens the
  // screens, 'window:1:0' the windows.
  if (live) return live.startsWith('screen') ? 'screen' : 'window';
  // No list, or an empty one, gives the windows; screens come first only when the list holds
  // nothing else.
  return !sources?.length || sources.some(({ kind }) => kind === 'window') ? 'window' : 'screen';
}
