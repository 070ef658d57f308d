// `node tools/run.mjs tools/checks.ts`: whether "Check" says of every ready graphic what viewers see of it, in each theme.
import { readFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { isDefaultCanvas } from '#common/document/format/canvas.ts';
import { docLanguages, type GraphicDoc } from '#common/document/format/document.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { type Finding, openComparison } from './checks/compare.ts';
import { inPages } from './checks/inPages.ts';
import { playOwnShows } from './checks/ownShows.ts';
import { readTexts } from './checks/readyTexts.ts';

const usage = `node tools/run.mjs tools/checks.ts [options]
  --templates ID,ID  only these
  --graphic FILE     in their place: the graphic in a JSON file
  --themes ID,ID     only these
  --share K/N        the K-th of N equal parts of the work
  --event NAME       the made-up race: oval, road, endurance or club (endurance)
  --usual-names      names of every length, in place of the longest

  --fonts ID,ID      in its place: what can't be read of them in these fonts, whatever Check says
  --languages de,es  and in these languages (all)

  --shows N          in their place: N shows of each of 8 races, drawn by lot, in which some of them are on air
                     with small changes and beside others
  --seed N           other shows
  --only ID          one of them alone, by the number that its picture has
  --out FOLDER       for the pictures (build/checks)`;

/**
 * Runs while the module loads, so `usage` has to stand above it: a bad option prints that text
 * from inside `readOptions`.
 */
const { values } = readOptions();
/**
 * "2/3" gives part 2 of 3. Without the option the one part is the whole work.
 */
const [part = 1, parts = 1] = (values.share ?? '1/1').split('/').map(Number);
const themes = themeList.map(({ id }) => id).filter((id) => isWanted(id, values.themes));
/**
 * A graphic from a file goes in whole: neither `--templates` nor `--share` narrows it down.
 */
const graphics = values.graphic ? [readGraphic(values.graphic)] : readyGraphics();
// Ids that match nothing drop out silently, so a list of only misspelt ones ends here. Exit code 2
// stands for a wrong call, 1 for troubles found.
if (graphics.length === 0 || themes.length === 0) {
  console.error(usage);
  process.exit(2);
}

// `--only` is enough to get here without `--shows`. Both this branch and the next end the process,
// so the comparison below runs only when neither was asked for.
if (values.shows || values.only) {
  const untold = await playOwnShows({
    shows: Number(values.shows ?? 100),
    seed: Number(values.only?.split('-')[1] ?? values.seed),
    out: values.out,
    themes,
    templates: values.templates?.split(','),
    share: [part, parts],
    only: values.only,
  });
  console.log(`${untold} troubles that Check says nothing of`);
  process.exit(untold > 0 ? 1 : 0);
}

if (values.fonts !== undefined) {
  const found = await readTexts({
    fonts: values.fonts.split(','),
    languages: docLanguages.filter((language) => isWanted(language, values.languages)),
    themes,
    ids: graphics.filter(isDefaultCanvas).map(({ id }) => id),
    out: values.out,
  });
  console.log(`${found} troubles`);
  process.exit(found > 0 ? 1 : 0);
}

const comparison = await openComparison({ event: values.event, longNames: !values['usual-names'] });
const different: Finding[] = [];
let agreed = 0;
try {
  for (const together of inPages(graphics, ({ box }) => box)) {
    // Called once for each theme of each group. Faults that both name are printed too, but only
    // the others count as differences and decide the exit code.
    await comparison.compare(together, themes, (theme, found) => {
      const news = found.filter(({ isAgreed }) => !isAgreed);
      for (const one of found) console.log(lineOf(one));
      different.push(...news);
      agreed += found.length - news.length;
      // Progress goes to stderr, so that stdout holds nothing but findings and the summary.
      process.stderr.write(`${theme}: ${together.map(({ id }) => id).join(' ')}\n`);
    });
  }
} finally {
  // Also after a failed comparison: the browser and the system that it started would otherwise go
  // on running.
  await comparison.close();
}
console.log(
  `${graphics.length} graphics in ${themes.length} themes: ${agreed} faults that both name, ${different.length} differences`,
);
process.exitCode = different.length > 0 ? 1 : 0;

function readGraphic(file: string): GraphicDoc {
  return JSON.parse(readFileSync(file, 'utf8'));
}

function readyGraphics(): readonly GraphicDoc[] {
  return templateRegistry
    .filter(({ id }) => isWanted(id, values.templates))
    .filter((_, index) => index % parts === part - 1)
    .map((entry) => ({
      ...createOverlayFromTemplate(entry, entry.id),
      id: entry.id,
      slug: entry.id.toLowerCase(),
    }));
}

function lineOf({ graphic, theme, id, text, drawn, detail, said }: Finding): string {
  // Quoting the text escapes its tabs and line breaks, which keeps each finding on one line of
  // seven columns.
  const told = said.length > 0 ? `Check: ${said.join(', ')}` : 'Check says nothing';
  return [graphic, theme, id, JSON.stringify(text), drawn ?? 'can be read', detail, told].join('\t');
}

/**
 * No list means everything. Ids must match exactly, with no spaces around the commas.
 */
function isWanted(id: string, wanted: string | undefined): boolean {
  return wanted === undefined || wanted.split(',').includes(id);
}

function readOptions() {
  try {
    return parseArgs({
      options: {
        templates: { type: 'string' },
        graphic: { type: 'string' },
        themes: { type: 'string' },
        share: { type: 'string' },
        fonts: { type: 'string' },
        languages: { type: 'string' },
        event: { type: 'string', default: 'endurance' },
        'usual-names': { type: 'boolean', default: false },
        shows: { type: 'string' },
        seed: { type: 'string', default: '1' },
        only: { type: 'string' },
        out: { type: 'string', default: 'build/checks' },
      },
    });
  } catch (error) {
    // "Unknown option '--tehmes'. To specify …"
    console.error(`${(error as Error).message.split('. ')[0]}\n\n${usage}`);
    // Never returns, so callers get parsed options without having to test for undefined.
    process.exit(2);
  }
}
