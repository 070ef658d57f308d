// Many shows at a time, each as the program page would have it, but on a race that stands still and gives every graphic its
// moment.
import type { Browser } from 'playwright-core';
import { PROGRAM_ORDER } from '#common/domain/overlays/programOrder.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import { MAX_DRIVERS } from '../../src/service/sim/mock/drivers.ts';
import { photograph } from '../checks/seenTexts.ts';
import type { Seen } from '../combinations/faultIn.ts';
import { openPictures } from '../overlaps/openPictures.ts';
import { canMeet } from '../overlaps/together.ts';
import { entriesOf } from './driverList.ts';
import { lookAt } from './lookAtProgram.ts';
import { lotOf, picker } from './lot.ts';
import { type Language, randomShow, type Show } from './randomShow.ts';

export interface StillShow {
  readonly show: Show;
  readonly situation: string;
  readonly troubles: readonly Seen[];
  readonly picture: Buffer;
}

const situations = ['normal', 'caution', 'fullest', 'qualifying', 'multiclass', 'large-field'];
const fields = [4, 9, 14, 22, 34, 60];

/** `language`: of the system, which has one for all. */
export async function openStillShows(browser: Browser, url: string, language: Language) {
  const pictures = await openPictures(browser, url);

  /** All of one look, field and language. */
  return async function* draw(
    seed: number,
    count: number,
    themes: readonly ThemeId[],
    graphics?: readonly OverlayKey[],
  ): AsyncGenerator<StillShow> {
    const lot = lotOf(seed);
    const pick = picker(lot);
    const first = randomShow(lot, themes, graphics);
    const { theme, names } = first;
    const themeId = theme.themeId as ThemeId;
    const others = Array.from({ length: count - 1 }, () => randomShow(lot, [themeId], graphics));
    const shows = [first, ...others].map((show) => ({
      ...show,
      graphics: meeting(show.graphics, themeId),
    }));
    const situation = pick(situations);
    const entryOf = entriesOf(names, lot);
    const entries = Array.from({ length: MAX_DRIVERS }, (_, index) => entryOf(index) ?? {});
    await pictures.draw(
      theme,
      shows.map(({ graphics, scene }) => ({ overlays: graphics, settings: { ...scene, language } })),
      situation,
      { entries, cars: pick(fields) },
    );
    for (const [index, show] of shows.entries()) {
      await pictures.photographAll(index);
      // Norvane speaks English to all.
      const view = { page: pictures.page, language: themeId === 'norvane' ? 'en' : language, within: SEEN };
      const troubles = await lookAt(view);
      yield { show: { ...show, names }, situation, troubles, picture: await photograph(pictures.page) };
    }
  };
}

/** The one that is looked at. */
const SEEN = '.olp-picture[data-olp-seen]';

/** From below, without those that have their moments at other times. */
function meeting(graphics: readonly OverlayKey[], themeId: ThemeId): readonly OverlayKey[] {
  const met: OverlayKey[] = [];
  for (const key of graphics) if (met.every((other) => canMeet(other, key, themeId))) met.push(key);
  return met.toSorted((a, b) => PROGRAM_ORDER.indexOf(a) - PROGRAM_ORDER.indexOf(b));
}
