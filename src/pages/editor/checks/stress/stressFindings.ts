/*
 * Turns the hits of a finished test into findings for the graphic as it is now. Elements are
 * compared by object identity between the tested document and the present one, so an edit has to
 * replace the element that it changes and keep the others. A hit is dropped as a whole once one of
 * its elements has been replaced or removed.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { walkElements } from '../../doc/walk.ts';
import type { PreflightFinding } from '../findings.ts';
import { refOf } from '../rules/content.ts';
import { stressCases, usualCases } from './cases.ts';
import type { StressHit } from './runStressTest.ts';

export interface StressRun {
  /** As it was when the test began. */
  readonly graphic: GraphicDoc;
  readonly hits: readonly StressHit[];
  /** It couldn't be drawn: nobody knows whether anything breaks. */
  readonly hasFailed?: true;
}

/**
 * What still holds of the test: elements that have changed since may be mended. `labelOf`: the name of a race.
 */
export function stressFindings(
  { graphic, hits }: StressRun,
  now: GraphicDoc,
  labelOf: (key: string) => string,
): readonly PreflightFinding[] {
  if (graphic.id !== now.id) return [];
  const before = new Map(walkElements(graphic).map(({ element }) => [element.id, element]));
  const visits = new Map(walkElements(now).map((visit) => [visit.element.id, visit]));
  // Without `has`, an id that is in neither document would pass as unchanged, since undefined
  // equals undefined.
  const isSame = (id: string) => visits.has(id) && visits.get(id)?.element === before.get(id);
  return hits.flatMap(({ kind, ids, scenarios, mend }): PreflightFinding[] => {
    if (!ids.every(isSame)) return [];
    // In the order of the two lists, not of `scenarios`: the first match becomes the finding's
    // `scenario`, which is left out when none matches.
    const races = [...usualCases, ...stressCases].filter(({ id }) => scenarios.includes(id));
    return [
      {
        id: `stress-${kind}-${ids.join('|')}`,
        check: null,
        category: 'layout',
        severity: 'advisory',
        text: {
          key: `control.te.stress.${kind}`,
          vars: { chips: races.map(({ labelKey }) => labelOf(labelKey)).join(', ') },
        },
        onAir: { key: `control.te.stress.${kind}OnAir` },
        overlayKey: now.id,
        place: { kind: 'layout', overlayKey: now.id },
        ...(races[0] && { scenario: races[0].id }),
        items: ids.flatMap((id) => {
          const visit = visits.get(id);
          return visit ? [refOf(visit)] : [];
        }),
        mends: mend ? [mend] : [],
      },
    ];
  });
}
