/**
 * The way to the voice engine, which is large and loaded when it is first needed. What is asked for before that
 * waits for it and then happens in the same order, unless its account has signed out by then.
 */
import { inThisSession } from '../api/account-session.ts';
import { diagEvent } from '../diagnostics.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { noCallReason } from './browser-limits.ts';
import type { VoiceOperations } from './voice-operations.ts';

type LoadEngine = () => Promise<VoiceOperations>;

let importEngine: LoadEngine | undefined;
let engine: VoiceOperations | undefined;
let loading: Promise<VoiceOperations> | undefined;

/** The voice subject says how its engine is loaded. Until then the page has no voice. */
export function registerVoiceEngine(load: LoadEngine): void {
  importEngine = load;
}

/** One load for everybody; after a failure the next call tries again. */
export function loadVoiceEngine(): Promise<VoiceOperations> {
  loading ??= load().catch((error: unknown) => {
    loading = undefined;
    diagEvent('voice.load-failed', String(error));
    throw error;
  });
  return loading;
}

async function load(): Promise<VoiceOperations> {
  if (!importEngine) throw new Error('This page has no voice engine.');
  engine = await importEngine();
  return engine;
}

const loadVoiceEngineOrToast = (): Promise<VoiceOperations> =>
  loadVoiceEngine().catch((error: unknown) => {
    toast.error(translate('Ses kanalına bağlanılamadı'), { id: 'voice-load' });
    throw error;
  });

/** Starts loading ahead of need. */
export function warmVoiceEngine(): void {
  if (!engine) loadVoiceEngine().catch(() => {});
}

/** Loads it when the page has nothing else to do. Called once, after everything else has started. */
export function loadVoiceEngineWhenIdle(): void {
  if ('requestIdleCallback' in window) requestIdleCallback(warmVoiceEngine, { timeout: 3000 });
  else setTimeout(warmVoiceEngine, 1500);
}

/** Gives the engine's answer; fails when the engine can't be loaded. */
const ask = <Answer>(call: (loaded: VoiceOperations) => Promise<Answer>): Promise<Answer> =>
  engine ? call(engine) : inThisSession(loadVoiceEngineOrToast()).then(call);

/** Gives nothing. Without an engine nothing happens; a failed load has shown its toast. */
function withVoiceEngine(call: (loaded: VoiceOperations) => void): void {
  if (engine) call(engine);
  else inThisSession(loadVoiceEngineOrToast()).then(call, () => {});
}

export const voiceFacade: VoiceOperations = {
  join: async (...args) => {
    const refusal = noCallReason();
    if (!refusal) return ask((loaded) => loaded.join(...args));
    toast.error(translate('Ses kanalına bağlanılamadı'), { id: 'voice-load', description: refusal });
    return false;
  },
  leave: (...args) => ask((loaded) => loaded.leave(...args)),
  startShare: (...args) => ask((loaded) => loaded.startShare(...args)),
  updateShare: (...args) => ask((loaded) => loaded.updateShare(...args)),
  switchShare: (...args) => ask((loaded) => loaded.switchShare(...args)),
  stopShare: (...args) => ask((loaded) => loaded.stopShare(...args)),
  startMicTest: (...args) => ask((loaded) => loaded.startMicTest(...args)),

  watch: (...args) => withVoiceEngine((loaded) => loaded.watch(...args)),
  addWatch: (...args) => withVoiceEngine((loaded) => loaded.addWatch(...args)),
  unwatch: (...args) => withVoiceEngine((loaded) => loaded.unwatch(...args)),
  focusWatch: (...args) => withVoiceEngine((loaded) => loaded.focusWatch(...args)),
  setPopped: (...args) => withVoiceEngine((loaded) => loaded.setPopped(...args)),
  setWatchQuality: (...args) => withVoiceEngine((loaded) => loaded.setWatchQuality(...args)),
  toggleMute: (...args) => withVoiceEngine((loaded) => loaded.toggleMute(...args)),
  setGameMuted: (...args) => withVoiceEngine((loaded) => loaded.setGameMuted(...args)),
  toggleDeafen: (...args) => withVoiceEngine((loaded) => loaded.toggleDeafen(...args)),
  toggleCamera: (...args) => withVoiceEngine((loaded) => loaded.toggleCamera(...args)),
  retryMic: (...args) => withVoiceEngine((loaded) => loaded.retryMic(...args)),

  // These keys are pressed in every text and let go with every change of the window: they don't load the engine.
  pushToTalk: (held) => engine?.pushToTalk(held),
  pushToMute: (held) => engine?.pushToMute(held),

  isQuiet: (userId) => engine?.isQuiet(userId) ?? false,
};

/** The tray can act on voice before anybody joined. */
export function followTray(): void {
  window.korva?.onVoiceAction((action) => {
    if (action === 'toggle-mute') voiceFacade.toggleMute();
    else if (action === 'toggle-deafen') voiceFacade.toggleDeafen();
    else voiceFacade.leave().catch(() => {});
  });
}
