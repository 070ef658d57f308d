import type { GraphicDoc } from '#common/document/format/document.ts';
import { isText } from '../../doc/place/textRoles.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { walkElements } from '../../doc/walk.ts';
import type { PreflightFinding } from '../findings.ts';
import { mendCut } from '../fixes/fitTexts.ts';
import { refOf } from '../rules/content.ts';
import { stressCases } from './cases.ts';
import type { StressHit } from './runStressTest.ts';

export interface StressRun {
  /** As it was when the test began. */
  readonly graphic: GraphicDoc;
  readonly hits: readonly StressHit[];
}

/**
 * What still holds of the test: elements that have changed since may be mended. `labelOf`: the name of a race.
 */
export function stressFindings(
  { graphic, hits }: StressRun,
  now: GraphicDoc,
  texts: TextRuler,
  labelOf: (key: string) => string,
): readonly PreflightFinding[] {
  if (graphic.id !== now.id) return [];
  const before = new Map(walkElements(graphic).map(({ element }) => [element.id, element]));
  const visits = new Map(walkElements(now).map((visit) => [visit.element.id, visit]));
  const isSame = (id: string) => visits.get(id)?.element === before.get(id);
  const groups = Map.groupBy(hits, ({ kind, ids }) => `${kind}-${ids.join('|')}`);
  return [...groups].flatMap(([name, group]): PreflightFinding[] => {
    const [first] = group;
    if (!first?.ids.every((id) => visits.has(id) && isSame(id))) return [];
    const { kind, ids } = first;
    const elements = ids.map((id) => visits.get(id)?.element);
    const mend =
      kind === 'cut'
        ? mendCut(
            elements.map((one) => (one && isText(one) ? one : null)),
            texts,
          )
        : null;
    const races = stressCases.filter(({ id }) => group.some(({ scenario }) => scenario === id));
    return [
      {
        id: `stress-${name}`,
        check: null,
        category: 'layout',
        severity: 'advisory',
        text: {
          key: `control.te.stress.${kind}`,
          vars: { chips: races.map(({ labelKey }) => labelOf(labelKey)).join(', ') },
        },
        onAir: { key: `control.te.stress.${kind}OnAir` },
        scene: now.id,
        place: { kind: 'layout', scene: now.id },
        scenario: first.scenario,
        items: ids.flatMap((id) => {
          const visit = visits.get(id);
          return visit ? [refOf(visit)] : [];
        }),
        mends: mend ? [mend] : [],
      },
    ];
  });
}
