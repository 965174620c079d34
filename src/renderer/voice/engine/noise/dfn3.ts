/**
 * DeepFilterNet3: the cleanest voice, for more work. Its files aren't part of Korva: whoever has them puts them into
 * `app/public/dfn3` before building. Without them it isn't offered, and where it was chosen elsewhere, a microphone
 * falls back to the next suppressor.
 *
 * The processor's script is the one that belongs to the WebAssembly build. It registers a processor for the audio
 * thread that takes `wasmModule`, `modelBytes` and `suppressionLevel` as options, says with `isInitialized` and
 * `dfModel` whether it is ready, and hears SET_SUPPRESSION_LEVEL and SET_BYPASS through `handleMessage`.
 */
import { type NoiseChain, type NoiseRuntime, openNoiseRuntime } from './noise-runtime.ts';

const FOLDER = './dfn3/v3/';
const MAX_RUNTIMES = 2;

interface DfnAssets {
  source: string;
  wasmModule: WebAssembly.Module;
  modelBytes: ArrayBuffer;
}

/** Starting takes long, so a suppressor whose microphone went stays ready for the next one. */
interface PoolEntry {
  busy: boolean;
  opening: Promise<NoiseRuntime>;
  /** Once it has started. */
  runtime?: NoiseRuntime;
}

let assets: Promise<DfnAssets> | undefined;
const pools = new WeakMap<AudioContext, PoolEntry[]>();

/** Once per page; after a failure the next call tries again. */
export function loadDfnAssets(): Promise<DfnAssets> {
  assets ??= fetchAssets().catch((error: unknown) => {
    assets = undefined;
    throw error;
  });
  return assets;
}

export async function acquireDfnChain(context: AudioContext, level: number): Promise<NoiseChain> {
  const pool = dfnPool(context);
  const entry = pool.find(({ busy }) => !busy) ?? openDfnRuntime(context, level);
  // Before anything is waited for: somebody else may ask at this moment.
  entry.busy = true;
  const free = () => {
    entry.busy = false;
    dfnPool(context);
  };
  try {
    const chain = (await entry.opening).activate();
    chain.setLevel(clampSuppressionLevel(level));
    const { release } = chain;
    return Object.assign(chain, {
      release() {
        release();
        free();
      },
    });
  } catch (error) {
    free();
    throw error;
  }
}

/** Has one ready before a microphone asks for it. */
export async function prewarmDfnChain(context: AudioContext, level: number): Promise<void> {
  const pool = dfnPool(context);
  if (pool.length < MAX_RUNTIMES && pool.every(({ busy }) => busy))
    await openDfnRuntime(context, level).opening;
}

/** Those that run or start; the others are ended. */
function dfnPool(context: AudioContext): PoolEntry[] {
  const pool = (pools.get(context) ?? []).filter(({ runtime, busy }) => {
    const isOver = runtime && !runtime.healthy && !busy;
    if (isOver) runtime.dispose();
    return !isOver;
  });
  pools.set(context, pool);
  return pool;
}

function openDfnRuntime(context: AudioContext, level: number): PoolEntry {
  const pool = pools.get(context)!;
  if (pool.length >= MAX_RUNTIMES) throw new Error('DFN3 context already has two active chains');
  const entry: PoolEntry = { busy: false, opening: start(context, level) };
  pool.push(entry);
  entry.opening.then(
    (runtime) => (entry.runtime = runtime),
    () =>
      pools.set(
        context,
        pools.get(context)!.filter((other) => other !== entry),
      ),
  );
  return entry;
}

async function start(context: AudioContext, level: number): Promise<NoiseRuntime> {
  const { source, ...files } = await loadDfnAssets();
  try {
    const suppressionLevel = clampSuppressionLevel(level);
    return await openNoiseRuntime(context, source, { ...files, suppressionLevel });
  } catch (error) {
    // The files may be what is wrong.
    assets = undefined;
    throw error;
  }
}

const clampSuppressionLevel = (level: number): number => Math.min(100, Math.max(0, Math.trunc(level)));

async function fetchAssets(): Promise<DfnAssets> {
  const [program, model, script] = await Promise.all(
    ['pkg/df_bg.wasm', 'models/DeepFilterNet3_onnx.tar.gz', 'pkg/df_processor.js'].map(async (file) => {
      const response = await fetch(FOLDER + file);
      if (!response.ok) throw new Error(response.statusText || `HTTP ${response.status}`);
      return response;
    }),
  );
  return {
    source: await script!.text(),
    wasmModule: await WebAssembly.compile(await program!.arrayBuffer()),
    modelBytes: await packed(await model!.arrayBuffer()),
  };
}

/** Some servers declare a packed file as packed on the way: then the browser has unpacked it. */
async function packed(bytes: ArrayBuffer): Promise<ArrayBuffer> {
  const [first, second] = new Uint8Array(bytes);
  if (first === 0x1f && second === 0x8b) return bytes;
  return new Response(new Blob([bytes]).stream().pipeThrough(new CompressionStream('gzip'))).arrayBuffer();
}
