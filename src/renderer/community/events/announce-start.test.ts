/*
 * Checks announceEventStart by what it leaves behind: the notices constructed, the server gone to
 * and the toasts shown. The setup before each test clears the way to a desktop notice, with an
 * unfocused window and a fake Notification that is allowed, and the cases then close one gate at a
 * time. The stores outlive a test, so the cleanup puts their state back.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { recordKorva } from '../../../bridge/recording.ts';
import type { ScheduledEvent } from '../../../domain/records.ts';
import { focusStore, notifyStore } from '../../core/notices/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { toastLibrary } from '../../core/toast.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { announceEventStart } from './announce-start.ts';

const shown = vi.fn<(notice: { onclick?: () => void }) => void>();
/**
 * Without a channel_id or a location, so that no channel is looked up and the toast has no action.
 */
const event = { id: '1', server_id: 'masa', name: 'Turnuva' } as ScheduledEvent;
const sharing = {} as NonNullable<ReturnType<typeof voiceSessionStore.getState>['sharing']>;
/**
 * Taken while the module loads, before a test has changed the stores.
 */
const before = { notify: notifyStore.getState(), focus: focusStore.getState() };

beforeEach(() => {
  // With the focus in the window the function returns before it makes a notice, and the counts
  // below would be 0 for the wrong reason.
  vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  class Notice {
    static permission = 'granted';
    onclick?: () => void;
    close = () => {};
    constructor() {
      // Hands over the instance itself. Its onclick is set only after construction, but can be
      // read from the recorded call later, as it is the same object.
      shown(this);
    }
  }
  vi.stubGlobal('Notification', Notice);
});

afterEach(() => {
  notifyStore.setState(before.notify);
  focusStore.setState(before.focus);
  voiceSessionStore.setState({ sharing: null });
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  shown.mockClear();
});

test.each([
  ['tells it', () => {}, 1],
  ['keeps quiet when notices are off', () => notifyStore.setState({ desktop: false }), 0],
  ['keeps quiet in quiet hours', () => focusStore.setState({ quietNow: true }), 0],
  ['keeps quiet before those who watch my screen', () => voiceSessionStore.setState({ sharing }), 0],
])('outside the window the start of an event %s', (_, prepare, count) => {
  // This has to come before prepare, which overrides it: the other way round, `desktop: false`
  // would be undone.
  notifyStore.setState({ desktop: true, hideWhileSharing: true });
  prepare();
  announceEventStart(event);
  expect(shown).toHaveBeenCalledTimes(count);
});

test('a click on it brings back a window that was hidden', () => {
  const desktop = recordKorva();
  onTestFinished(desktop.remove);
  announceEventStart(event);
  shown.mock.lastCall![0].onclick!();
  expect([desktop.calls('showWindow').length, ClientStore.getState().currentServerId]).toEqual([1, 'masa']);
});

test('only who sees its channel is asked in', () => {
  const info = vi.fn();
  toastLibrary.setState({ sonner: { toast: { info } } as unknown as typeof import('sonner') });
  // The second argument replaces the state instead of merging into it; merging an empty object
  // would leave the fake library in place.
  onTestFinished(() => toastLibrary.setState({}, true));
  ClientStore.setState({ knownChannels: { salon: { server_id: 'masa', name: 'Salon', voice: true } } });
  // Only 'salon' is among the known channels. For 'gizli' no name is found, so the text falls back
  // to the location, which is missing too, and the action is left out.
  for (const channel_id of ['salon', 'gizli']) announceEventStart({ ...event, channel_id });
  const told = info.mock.calls.map(([, { description, action }]) => [description, Boolean(action)]);
  expect(told).toEqual([
    ['Salon', true],
    ['', false],
  ]);
});
