import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { defineConfig, type Plugin } from 'vite';

// The service runs as it stands, too. In a few files instead of hundreds it starts in half the time and takes less memory.
export default defineConfig({
  publicDir: false,
  plugins: [ownPlaces()],
  ssr: { external: true },
  build: {
    ssr: 'src/service/shell/main.ts',
    target: 'node24',
    reportCompressedSize: false,
  },
});

/** Lets every module go on finding what lies beside its source, such as the programs of other processes. */
function ownPlaces(): Plugin {
  return {
    name: 'own-places',
    enforce: 'pre',
    transform: {
      filter: { code: 'import.meta.' },
      handler: (code, file) =>
        code
          .replaceAll('import.meta.dirname', JSON.stringify(dirname(file)))
          .replaceAll('import.meta.url', JSON.stringify(pathToFileURL(file).href)),
    },
  };
}
