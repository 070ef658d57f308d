// What can't be read of ready graphics in other fonts and languages than they were drawn in.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import type { DocLanguage } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { say } from '../../tests/lib/say.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { platesOf } from '../combinations/crowded.ts';
import type { Fault } from '../combinations/fault.ts';
import { faultIn } from '../combinations/faultIn.ts';
import { layoutFaults } from '../combinations/layoutFaults.ts';
import { lookOf } from '../combinations/looks.ts';
import { openPictures } from '../overlaps/openPictures.ts';
import { type DrawnBox, drawnBoxes } from './drawnBoxes.ts';
import { drawnTexts } from './drawnTexts.ts';
import type { SeenText } from './seenTexts.ts';

interface Options {
  /** "" is the theme's own. */
  readonly fonts: readonly string[];
  /**
   * Set for the whole system, hence the outermost loop.
   */
  readonly languages: readonly DocLanguage[];
  readonly themes: readonly ThemeId[];
  /** Of the templates. */
  readonly ids: readonly string[];
  /** For pictures of those with troubles. */
  readonly out: string;
}

/** Names without room have narrow letters of 12 px: those count as that. */
const LEAST_PX = 9.5;
/** Of its plate. */
const FILLED = 0.9;
/** Ornaments, and columns that keep room for longer words. */
const isOfDesign: ReadonlySet<string> = new Set(['empty plate', 'needless dots']);
/**
 * 90 ids make three batches: 40, 40 and 10.
 */
const AT_A_TIME = 40;
/**
 * Framed pictures are measured against their own edges, and texts within an svg are read too.
 */
const looked = { pictures: '.olp-picture', drawnBy: 'data-el', isFramed: true };
/** Read from the page alone: nothing is known of colours, nor of what lies over what. */
const READ = { contrast: 21, race: 0, under: null };

/** Prints them. */
export async function readTexts({ fonts, languages, themes, ids, out }: Options): Promise<number> {
  const system = await startSystem({
    env: {
      QOR_PAGES_MODE: 'development',
      ...{ QOR_MOCK: '1', QOR_MOCK_EVENT: 'endurance', QOR_MOCK_START: 'green', QOR_MOCK_CARS: '30' },
    },
  });
  const browser = await openBrowser();
  let found = 0;
  mkdirSync(out, { recursive: true });
  try {
    const pictures = await openPictures(browser, system.url);
    for (const language of languages) {
      await say(system.port, { kind: 'setSceneConfig', config: { language } });
      for (const theme of themes)
        for (const font of fonts)
          for (let from = 0; from < ids.length; from += AT_A_TIME) {
            const batch = ids.slice(from, from + AT_A_TIME);
            // One graphic to a picture, in the order of the batch: so a picture's index leads back
            // to its id below.
            const alone = batch.map((id) => ({ overlays: [graphicKey(id)], settings: {} }));
            await pictures.draw(lookOf(theme, 'own', font), alone, 'normal');
            const frame = pictures.page.mainFrame();
            // READ comes last and replaces the "under" that was measured. Contrast and race get
            // values at the good end of their ranges, as no photographs are compared here.
            const texts = (await drawnTexts(frame, looked)).map((text) => ({ ...text, ...READ }));
            const boxes = await drawnBoxes(frame, looked);
            for (const [index, id] of batch.entries()) {
              const ofPicture = ({ picture }: { picture: number }) => picture === index;
              const faults = faultsIn(texts.filter(ofPicture), boxes.filter(ofPicture));
              // Counted by fault, not by graphic: one with three faults adds 3.
              found += faults.length;
              if (faults.length === 0) continue;
              // The theme's own font is "" and drops out, which leaves id, theme and language.
              const name = [id, theme, font, language].filter(Boolean).join('-');
              // Photographed only after a fault was found, which spares the work for the others.
              await sharp(await pictures.photographAll(index))
                .flatten({ background: '#5d6b60' })
                .toFile(join(out, `${name}.png`));
              for (const { id: element, what, text, detail } of faults)
                console.log([what, name, element, text, detail].join('\t'));
            }
          }
    }
  } finally {
    await browser.close();
    await system.stop();
  }
  return found;
}

/**
 * Joins two kinds of faults: those that a text has by itself, and those that show only beside
 * other texts and plates.
 */
function faultsIn(texts: readonly SeenText[], boxes: readonly DrawnBox[]): readonly Fault[] {
  // A "tiny" text of 10 px is let through, one of 9 px stays. Other faults are kept at whatever
  // size.
  const broken = texts.flatMap((text) => {
    const fault = faultIn(text);
    return fault && !(fault.what === 'tiny' && text.fontPx > LEAST_PX) ? [{ ...fault, id: text.id }] : [];
  });
  // On a plate 300 px wide a text fills it from above 270 px. Without a plate the width is
  // Infinity, so the text doesn't count as full.
  const fillsPlate = (text: SeenText) => text.box.w > FILLED * (platesOf(text, boxes)[0]?.w ?? Infinity);
  // Kept by words, since layout faults are matched by their text: two texts with the same words
  // count as full together.
  const full = new Set(texts.filter(fillsPlate).map(({ text }) => text));
  // Standing at the edge is a fault only for texts that fill their plate; a short one may be
  // placed there by design.
  const crowded = layoutFaults(texts, boxes).filter(
    ({ what, text }) => !isOfDesign.has(what) && (what !== 'at the edge' || full.has(text)),
  );
  return [...broken, ...crowded];
}
