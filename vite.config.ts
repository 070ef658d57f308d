import { globSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { defineConfig, type Plugin } from 'vite';
import { textFloorOf, textFloors } from './src/pages/core/texts/textFloors.ts';

/** Controls and their icons are none of it. */
const sharedByGraphics =
  /src[\\/](common[\\/](lib|race)|pages[\\/](core(?![\\/]ui[\\/])|logic[\\/](director|race|tower)|overlays[\\/]kit))[\\/]/;

export default defineConfig({
  root: 'src/pages',
  publicDir: '../../assets',
  plugins: [flagFiles(), firstSceneConfig(), textCatalogues()],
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
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // In a file of its own it runs before all others.
            { name: 'olderBrowsers', test: /olderBrowsers/ },
            // What most graphics share comes with the shell. In files of its own it would cost each of them dozens of requests.
            { name: 'shared', test: sharedByGraphics, minShareCount: 10 },
          ],
        },
      },
    },
  },
});

/** Puts the countries' flags beside the pages, as "flags/de.svg": they are too many to stand in scripts. */
function flagFiles(): Plugin {
  const source = new URL('./node_modules/flag-icons/', import.meta.url);
  const flags = new URL('flags/4x3/', source);
  return {
    name: 'flag-files',
    generateBundle() {
      const emit = (fileName: string, file: URL) =>
        this.emitFile({ type: 'asset', fileName, source: readFileSync(file) });
      emit('flags/LICENSE.txt', new URL('LICENSE', source));
      for (const name of readdirSync(flags)) emit(`flags/${name}`, new URL(name, flags));
    },
  };
}

/** Puts the scene configuration as it is at first in place of the tables that it is made from: graphics only read it. */
function firstSceneConfig(): Plugin {
  return {
    name: 'first-scene-config',
    apply: 'build',
    async load(id) {
      if (!id.endsWith('/domain/scene/sceneConfig.ts')) return null;
      const { defaultSceneConfig } = await import(pathToFileURL(id).href);
      return `export const defaultSceneConfig = ${JSON.stringify(defaultSceneConfig)};`;
    },
  };
}

/** Gathers the texts of each language and floor into one file; "virtual:texts" has what loads them. */
export function textCatalogues(): Plugin {
  const index = '\0virtual:texts';
  const pages = join(import.meta.dirname, 'src/pages');
  return {
    name: 'text-catalogues',
    resolveId: (id) => (id.startsWith('virtual:texts') ? `\0${id}` : null),
    load(id) {
      if (!id.startsWith(index)) return null;
      if (id === index) {
        const loaders = ['de', 'es', 'pt-BR'].map((language) => {
          const files = textFloors.map((floor) => `() => import('virtual:texts/${floor}/${language}')`);
          return `'${language}': [${files}]`;
        });
        return `export const catalogues = { ${loaders} };`;
      }
      const [, floor, language] = id.split('/');
      const files = globSync(`**/texts.${language}.json`, { cwd: pages }).filter(
        (file) => textFloorOf(dirname(file).replaceAll('\\', '/')) === floor,
      );
      const texts = files.map((file) => JSON.parse(readFileSync(join(pages, file), 'utf8')));
      return `export default ${JSON.stringify(Object.assign({}, ...texts))};`;
    },
  };
}
