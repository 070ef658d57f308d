import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultsPane } from '#common/domain/scene/ovalPylon/resultsPane.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { type PylonSlots, pylonPanes } from './pylonPanes.ts';
import { usePylonFit } from './usePylonFit.ts';
import { usePylonPageTransition } from './usePylonPageTransition.ts';
import type { ResultsShow } from './usePylonResultsPane.ts';

/** At least so many rows of the lower pane stay when a card needs room. */
const LEAST_LOWER_ROWS = 2;

interface Options {
  cars: readonly StandingsCar[];
  settings: OvalPylon;
  cyclePageMs: number;
  reduced: boolean;
  /** What stands in place of the rows. */
  results: ResultsShow | null;
}

/** The rows that the tower shows now, and how large it is. */
export function usePylonPanes({ cars, settings, cyclePageMs, reduced, results }: Options) {
  const { top, page } = settings.panes;
  const lowerRows = Math.min(page, Math.max(0, cars.length - top));
  const rowCount = Math.min(cars.length, top + lowerRows);
  const { towerRef, scale, trim } = usePylonFit({
    shortRows: results ? Math.max(0, rowCount - heightOf(results, settings.resultsPane)) : 0,
    maxTrim: results ? 0 : Math.max(0, lowerRows - LEAST_LOWER_ROWS),
  });
  const panes = pylonPanes(cars, { top, page: page - trim });
  const { effectivePage, paneClass } = usePylonPageTransition({
    rotation: settings.rotation,
    pages: panes.pages.length,
    cyclePageMs,
    reduced,
    latched: results !== null,
  });
  const lower: PylonSlots = panes.pages[effectivePage] ?? [];
  return { towerRef, scale, top: panes.top, lower, paneClass };
}

/** In rows: the caption of a stage's results counts as one. */
function heightOf({ kind }: ResultsShow, { rows }: ResultsPane): number {
  return kind === 'stage' ? rows + 1 : rows;
}
