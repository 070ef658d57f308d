import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { defineConfig, type Plugin } from 'vite';

// The service runs as it stands, too. In a few files instead of hundreds it starts in half the time and takes less memory.
export default defineConfig({
  publicDir: false,
  plugins: [ownPlaces(), oneByteLetters()],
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

/** One "…" makes a running program keep its whole file with two bytes a letter. */
function oneByteLetters(): Plugin {
  const inAscii = (letter: string) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`;
  return {
    name: 'one-byte-letters',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk') file.code = file.code.replace(/[\u0080-\uffff]/g, inAscii);
      }
    },
  };
}
