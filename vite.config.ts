import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';

/** What the page may load; the development server needs inline scripts, so only the built page has it. */
const contentSecurityPolicy = [
  "default-src 'self'",
  "script-src 'self' blob: 'wasm-unsafe-eval'",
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
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: contentSecurityPolicy },
      injectTo: 'head-prepend',
    },
  ],
};

export default defineConfig({
  root: 'src/renderer',
  // Relative, so that the same build runs in the desktop program, under /app/ and at /.
  base: './',
  publicDir: 'app/public',
  cacheDir: '../../.cache/vite',
  plugins: [react(), tailwindcss(), securityPolicy],
  define: { __KORVA_SERVER__: JSON.stringify(process.env.KORVA_SERVER ?? 'http://localhost:4780') },
  build: {
    outDir: '../../dist/page',
    emptyOutDir: true,
    target: 'es2023',
    chunkSizeWarningLimit: 1000,
  },
});
