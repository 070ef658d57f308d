/*
 * Brings a finding into view on the canvas: it picks the race scenario, selects the elements and
 * zooms out if they lie outside the view. Findings about other overlays take a separate path that
 * shows the whole graphic among them. The check sheet closes where it would hide the result.
 */
import { contains } from '../../doc/place/freeSpot.ts';
import { boundsOf } from '../../doc/place/keptIn.ts';
import type { BuilderController } from '../../graphic/builder.ts';
import { canvasPlace } from '../../graphic/canvasPlace.ts';
import { showOnCanvas } from '../../graphic/canvasShows.ts';
import { showWholeGraphic, zoomCanvas } from '../../graphic/canvasTools.ts';
import { changePreview } from '../../preview/settings.ts';
import type { PreflightFinding } from '../findings.ts';
import { isCheckOpen } from '../sheet/isCheckOpen.ts';

/** Selects what the finding is about, in the race in which it shows; what covers others is shown among them. */
export function showFinding(finding: PreflightFinding, builder: BuilderController): void {
  const { draft } = builder;
  if (finding.check === 'overlap' || finding.check === 'sameDriver') {
    showOnCanvas({ amongOthers: true });
    zoomCanvas('fit');
    builder.select(draft.elements.filter(({ off }) => !off).map(({ id }) => id));
    isCheckOpen.set(false);
    return;
  }
  // Without items there is nothing to select, so nothing happens.
  const [first] = finding.items ?? [];
  if (!first) return;
  if (finding.scenario) changePreview({ scenario: finding.scenario, raceClock: null });
  // The selection is made within one list, so items from lists other than the first one's are left
  // out.
  const beside = (finding.items ?? []).filter(({ listId }) => listId === first.listId);
  builder.select(
    beside.map(({ id }) => id),
    first.listId,
  );
  // For items inside another element, the element that holds them gives the bounds, since
  // `draft.elements` has just the top level.
  const shown = draft.elements.filter(
    ({ id }) => id === first.listId || beside.some((item) => item.id === id),
  );
  const bounds = boundsOf(shown);
  const { view } = canvasPlace.get();
  if (bounds && view && !contains(view, bounds)) showWholeGraphic();
  // What lies below the sheet can't be seen.
  requestAnimationFrame(() => {
    if (isUnderSheet(first.id)) isCheckOpen.set(false);
  });
}

/**
 * Compares sideways only: an element whose right edge passes the sheet's left edge counts as
 * hidden. If either isn't on the page, the answer is no.
 */
function isUnderSheet(id: string): boolean {
  const sheet = document.querySelector('.chk-sheet')?.getBoundingClientRect();
  const drawn = document
    .querySelector(`.studio-canvas [data-el="${CSS.escape(id)}"]`)
    ?.getBoundingClientRect();
  return sheet !== undefined && drawn !== undefined && drawn.right > sheet.left;
}
