import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { build } from 'esbuild';
import { defineConfig, type Plugin } from 'vite';
import { serverAddress } from './tools/settings.ts';

/** What the page may load; the development server needs inline scripts, so only the built page has it. */
const contentSecurityPolicy = (ownScripts: string) =>
  [
    "default-src 'self'",
    `script-src 'self' blob: 'wasm-unsafe-eval' ${ownScripts}`,
    "worker-src 'self' blob:",
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' data: blob: http: https:",
    "font-src 'self' data:",
    "media-src 'self' blob: mediastream: http: https:",
    "connect-src 'self' http: https: ws: wss: blob: data:",
    'frame-src https://www.youtube-nocookie.com',
    "object-src 'none'",
    "base-uri 'none'",
  ].join('; ');

const securityPolicy: Plugin = {
  name: 'korva-security-policy',
  apply: 'build',
  transformIndexHtml(html) {
    // Those that stand in the page itself are known by their content.
    const hashes = [...html.matchAll(/<script>([^]*?)<\/script>/g)].map(
      ([, script]) => `'sha256-${createHash('sha256').update(script!).digest('base64')}'`,
    );
    const attrs = {
      'http-equiv': 'Content-Security-Policy',
      content: contentSecurityPolicy(hashes.join(' ')),
    };
    return [{ tag: 'meta', attrs, injectTo: 'head-prepend' }];
  },
};

/** What every first picture is written in. */
const FIRST_FONTS = ['onest-latin-wght-normal.woff2', 'onest-latin-ext-wght-normal.woff2'];

/**
 * The entry decides on the language before it loads the page itself, and only what is drawn asks for its font: the
 * browser needn't wait for either.
 */
const preloadPage: Plugin = {
  name: 'korva-preload-page',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(_, { bundle = {}, chunk: entry }) {
      const page = Object.values(bundle).find((file) => file.type === 'chunk' && file.name === 'main');
      if (page?.type !== 'chunk') throw new Error('The build has no main module.');
      const styles = [...(page.viteMetadata?.importedCss ?? [])];
      const scripts = [page.fileName, ...page.imports.filter((name) => name !== entry?.fileName)];
      const fonts = Object.values(bundle).flatMap((file) =>
        file.type === 'asset' && file.names.some((name) => FIRST_FONTS.includes(name)) ? file.fileName : [],
      );
      return [
        ...scripts.map((script) => ({ rel: 'modulepreload', href: `./${script}` })),
        // The page's module brings them in. Named here as what they are, they would hold up the first picture.
        ...styles.map((style) => ({ rel: 'preload', as: 'style', href: `./${style}` })),
        ...fonts.map((font) => ({ rel: 'preload', as: 'font', type: 'font/woff2', href: `./${font}` })),
      ].map((attrs) => ({ tag: 'link', attrs: { ...attrs, crossorigin: true }, injectTo: 'head' }));
    },
  },
};

const SCRIPT_QUERY = '?script';

/**
 * `import source from './limiter.worklet.ts?script'` gives that file, bundled with all it imports, as text. What runs
 * on the audio thread or in a worker is started from such texts, and so needs no address of its own.
 */
const scriptTexts: Plugin = {
  name: 'korva-script-texts',
  enforce: 'pre',
  async load(id) {
    if (!id.endsWith(SCRIPT_QUERY)) return null;
    const { outputFiles, metafile } = await build({
      entryPoints: [id.slice(0, -SCRIPT_QUERY.length)],
      bundle: true,
      write: false,
      metafile: true,
      format: 'iife',
      target: 'es2023',
      minify: this.environment.mode === 'build',
    });
    for (const file of Object.keys(metafile.inputs)) this.addWatchFile(path.resolve(file));
    return `export default ${JSON.stringify(outputFiles[0]!.text)}`;
  },
};

const TITLES_QUERY = '?titles';
/** What stands over a setting or beside it. */
const TITLE = /(?:\b(?:title|label)(?:=\{|: )|<strong[^>]*>\{)translate\(\s*'([^'{]+)'/g;

/**
 * `import titles from './pages/voice?titles'` gives what the titles in that file, or in the files of that folder, say: a
 * search knows them without loading what shows them.
 */
const titlesOf: Plugin = {
  name: 'korva-titles',
  enforce: 'pre',
  resolveId: (id, importer) => (id.endsWith(TITLES_QUERY) ? path.resolve(path.dirname(importer!), id) : null),
  load(id) {
    if (!id.endsWith(TITLES_QUERY)) return null;
    const place = id.slice(0, -TITLES_QUERY.length);
    const files = place.endsWith('.tsx')
      ? [place]
      : readdirSync(place, { encoding: 'utf8' }).map((name) => path.join(place, name));
    const titles = files.flatMap((file) => {
      this.addWatchFile(file);
      const source = readFileSync(file, 'utf8');
      return [...source.matchAll(TITLE)].map(([, title]) => title);
    });
    return `export default ${JSON.stringify([...new Set(titles)])}`;
  },
};

export default defineConfig({
  root: 'src/renderer',
  // Relative, so that the same build runs in the desktop program, under /app/ and at /.
  base: './',
  publicDir: 'app/public',
  cacheDir: '../../.cache/vite',
  plugins: [react(), tailwindcss(), scriptTexts, titlesOf, securityPolicy, preloadPage],
  define: {
    __KORVA_SERVER__: JSON.stringify(serverAddress),
    __KORVA_DFN3__: existsSync(
      path.join(import.meta.dirname, 'src/renderer/app/public/dfn3/v3/pkg/df_bg.wasm'),
    ),
  },
  build: {
    outDir: '../../dist/page',
    emptyOutDir: true,
    target: 'es2023',
    chunkSizeWarningLimit: 1000,
    // Slow computers would be told which plugins take long.
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
});
