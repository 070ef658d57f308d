// OBS 30 and older show the graphics in Chromium 103. The build rewrites what it can, `olderBrowsers.ts` adds missing
// functions, and the compiler knows no newer ones of the language; all else is lost there without a word: a colour, a
// place, a movement, or the whole graphic.
import { globSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const onAir = 'src/pages/{core,logic,overlays}';
/** Drawn in the operator's own browser only. */
const forOperators = /core\/(?:edit|ui|windows)\/|overlays\/program\/(?:monitor|preview)\//;

const newInSheets: readonly RegExp[] = [
  /:has\(/,
  /\b(?:color-mix|light-dark|ok(?:lab|lch)|linear|a?(?:sin|cos|tan)|sqrt|pow|round|mod|rem|abs|sign)\(/,
  /\b(?:rgb|hsl|hwb|lab|lch|ok(?:lab|lch))a?\(from /,
  /\d(?:cq(?:[whib]|min|max)|[dls]v[whib]|r?lh)\b/,
  /^\s*(?:translate|rotate|scale|animation-composition|position-area|anchor-name)\s*:/,
  /@(?:container|starting-style|scope)\b|\bsubgrid\b/,
];

/** With what shows that the file has a way out. */
const newInScripts: readonly (readonly [RegExp, RegExp?])[] = [
  [/color-mix\(/, /canMixColours/],
  [/\bmask(?:Image|Size|Position|Repeat): /, /WebkitMask/],
  [/\b(?:translate|rotate|scale): (?:String\(|['"`])/],
  [/\.startViewTransition\(|\b(?:URL\.parse|Response\.json)\b/],
];

test('older OBS shows what the style sheets of graphics say: newer words stand inside of @supports, after a plain value', () => {
  const lost = sources('css').flatMap(({ file, lines }) => {
    /** How many blocks are open, and how many were when @supports began. */
    let depth = 0;
    let supports: number | null = null;
    return lines.flatMap((line, index) => {
      if (supports === null && line.includes('@supports')) supports = depth;
      const isLost = supports === null && newInSheets.some((pattern) => pattern.test(line));
      depth += line.split('{').length - line.split('}').length;
      if (supports !== null && depth <= supports) supports = null;
      return isLost ? [`${file}:${index + 1} ${line.trim()}`] : [];
    });
  });
  expect(lost).toEqual([]);
});

test('older OBS runs the scripts of graphics', () => {
  const lost = [...sources('{ts,tsx}'), ...sources('ts', 'src/common')].flatMap(({ file, lines }) =>
    lines.flatMap((line, index) =>
      newInScripts.some(
        ([pattern, wayOut]) => pattern.test(line) && !(wayOut && lines.some((one) => wayOut.test(one))),
      )
        ? [`${file}:${index + 1} ${line.trim()}`]
        : [],
    ),
  );
  expect(lost).toEqual([]);
});

/** Without comments, line by line. */
function sources(kind: string, folder = onAir) {
  return globSync(`${folder}/**/*.${kind}`)
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => !forOperators.test(file) && !/\.test\.tsx?$/.test(file))
    .map((file) => {
      const code = readFileSync(file, 'utf8').replace(/\/\*[\s\S]*?\*\//g, (comment) =>
        comment.replace(/./g, ''),
      );
      return { file, lines: code.split('\n').map((line) => line.replace(/^\s*\/\/.*/, '')) };
    });
}
