import { globSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { defineConfig, type Plugin } from 'vite';

export default defineConfig({
  root: 'src/pages',
  publicDir: '../../assets',
  plugins: [flagFiles(), firstSettings(), motionWithoutGestures(), textCatalogues()],
  oxc: { jsx: { runtime: 'automatic' } },
  build: {
    outDir: '../../build/pages/manual',
    emptyOutDir: false,
    // "/assets/" belongs to the media routes of the server.
    assetsDir: 'built',
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    // Each source would carry the names of all files that any page loads later. On this machine they come at once anyway.
    modulePreload: { polyfill: false, resolveDependencies: () => [] },
    // The oldest OBS in use brings this Chromium.
    target: 'chrome103',
    rolldownOptions: {
      output: {
        // What several pages share is named a thousand times in them, so names are short: they weighed several kB a source.
        chunkFileNames: ({ isDynamicEntry }) => `built/${isDynamicEntry ? '[name]-' : ''}[hash:7].js`,
        assetFileNames: ({ names }) =>
          `built/${names.some((name) => name.endsWith('.css')) ? '' : '[name]-'}[hash:7][extname]`,
        codeSplitting: {
          groups: [
            // In a file of its own it runs before all others.
            { name: 'olderBrowsers', test: /olderBrowsers/, priority: 2 },
            // What every page starts with, and nothing else: a source in OBS loads it all.
            { name: 'shared', tags: ['$initial'], priority: 1 },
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

/** Puts settings as they are at first in place of the tables that they are made from: graphics only read them. */
function firstSettings(): Plugin {
  return {
    name: 'first-settings',
    apply: 'build',
    async load(id) {
      if (!/\/domain\/(scene\/sceneConfig|themes\/defaultThemeState)\.ts$/.test(id)) return null;
      const values = Object.entries(await import(pathToFileURL(id).href));
      return values.map(([name, value]) => `export const ${name} = ${JSON.stringify(value)};`).join('\n');
    },
  };
}

/**
 * Nobody points at graphics: they come, change and go. Leaves out what the library's elements know of hovering and
 * pressing, which every source in OBS would load.
 */
function motionWithoutGestures(): Plugin {
  return {
    name: 'motion-without-gestures',
    apply: 'build',
    transform: (code, id) =>
      id.endsWith('/framer-motion/dist/es/render/components/motion-async/proxy.mjs')
        ? code.replace(/^import { gestureAnimations }.*$/m, 'const gestureAnimations = {};')
        : null,
  };
}

/**
 * "virtual:texts/de" lists the files of German texts that graphics need, one for each folder, so that a source in OBS
 * loads its own alone; its `more` those of the operator's pages, one for each floor: "control", "settings".
 */
export function textCatalogues(): Plugin {
  const pages = join(import.meta.dirname, 'src/pages');
  const windows = '-windows';
  const catalogueOf = (file: string) => {
    const folder = dirname(file).replaceAll('\\', '/');
    return /^(core|logic|overlays)\b/.test(folder) ? folder : (folder.split('/')[0] ?? '');
  };
  return {
    name: 'text-catalogues',
    resolveId: (id) => (id.startsWith('virtual:texts/') ? `\0${id}` : null),
    load(id) {
      const [, language, catalogue] = /^\0virtual:texts\/([^/]+)\/?(.*)$/.exec(id) ?? [];
      if (!language) return null;
      const code = language.replace(windows, '');
      const files = globSync(`**/texts.${code}.json`, { cwd: pages }).sort();
      const textsOf = (file: string) => JSON.parse(readFileSync(join(pages, file), 'utf8'));
      if (catalogue) {
        const own = files.filter((file) => catalogueOf(file) === catalogue);
        return `export default ${JSON.stringify(Object.assign({}, ...own.map(textsOf)))};`;
      }
      const isMore = language.endsWith(windows);
      const listed = files.filter((file) => /^(core.texts|logic|overlays)\b/.test(file) !== isMore);
      const catalogues = [...new Set(listed.map(catalogueOf))];
      const loaders = catalogues.map((name) => `() => import('virtual:texts/${code}/${name}')`);
      const entries = listed.map((file) => {
        const [key] = Object.keys(textsOf(file));
        return `['${key}', loaders[${catalogues.indexOf(catalogueOf(file))}]]`;
      });
      const more = isMore ? '' : `export const more = () => import('virtual:texts/${code}${windows}');`;
      return `const loaders = [${loaders}];\nexport default [${entries}];\n${more}`;
    },
  };
}
