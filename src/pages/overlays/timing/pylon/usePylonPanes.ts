import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { type PylonSlots, pylonPanes, trimmedPanes } from './pylonPanes.ts';
import { usePylonFit } from './usePylonFit.ts';
import { usePylonPageTransition } from './usePylonPageTransition.ts';
import type { ResultsShow } from './usePylonResultsPane.ts';

/** So many stay, however high a card is. */
const LEAST_ROWS = 3;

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
  const mostResults = results ? Math.min(settings.resultsPane.rows, resultCount(results, cars)) : 0;
  const shortRows = results ? Math.max(0, rowCount - heightOf(results, mostResults)) : 0;
  const { towerRef, scale, trim } = usePylonFit({ shortRows, maxTrim: Math.max(0, rowCount - LEAST_ROWS) });
  const panes = pylonPanes(cars, trimmedPanes({ top, page }, cars.length, trim));
  const { effectivePage, paneClass } = usePylonPageTransition({
    rotation: settings.rotation,
    pages: panes.pages.length,
    cyclePageMs,
    reduced,
    latched: results !== null,
  });
  const lower: PylonSlots = panes.pages[effectivePage] ?? [];
  const resultRows = mostResults - Math.max(0, trim - shortRows);
  return { towerRef, scale, top: panes.top, lower, paneClass, resultRows };
}

function resultCount(results: ResultsShow, cars: readonly StandingsCar[]): number {
  return results.kind === 'stage' ? results.entry.top.length : cars.length;
}

/** In rows: the caption of a stage's results counts as one. */
function heightOf({ kind }: ResultsShow, rows: number): number {
  return kind === 'stage' ? rows + 1 : rows;
}
