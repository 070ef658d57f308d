import { defineConfig } from 'vite';

export default defineConfig({
  root: 'src/pages',
  publicDir: '../../assets',
  oxc: { jsx: { runtime: 'automatic' } },
  build: {
    outDir: '../../build/pages/manual',
    emptyOutDir: false,
    // "/assets/" belongs to the media routes of the server.
    assetsDir: 'built',
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    // The oldest OBS in use brings this Chromium.
    target: 'chrome103',
  },
});
