// What a graphic costs to draw, and how long it takes to come in: told from its design alone.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { costLimits } from '#common/document/format/limits.ts';
import { countAnimatedInstances } from '#common/document/format/motionBudget.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sum } from '#common/lib/sum.ts';
import { docMotionLength } from '../doc/timing.ts';
import { type CostLevel, type CostPart, costParts, type GraphicCost } from './findings.ts';

/** What one of them costs, in about the tenth part of a millisecond of a weak graphics card. */
const price: Readonly<Record<CostPart, number>> = {
  blurs: 20,
  animations: 0.5,
  clips: 2,
  cells: 0.1,
  filterBlurs: 8,
  shadows: 0.3,
};
const MEDIUM = 35;
const LEVELS: readonly (readonly [from: number, level: CostLevel])[] = [
  [70, 'heavy'],
  [MEDIUM, 'medium'],
];
/** Less isn't worth a word. */
const WORTH_NAMING = 4;

export interface RenderCost extends Omit<GraphicCost, 'overlayKey'> {
  readonly points: number;
  readonly counts: Readonly<Record<CostPart, number>>;
  /** By their ids: what makes it blur and cut. */
  readonly contributors: readonly string[];
}

export const renderCost: (doc: GraphicDoc) => RenderCost = oncePer((doc) => {
  const counts = {
    blurs: 0,
    animations: countAnimatedInstances(doc),
    clips: 0,
    cells: 0,
    filterBlurs: 0,
    shadows: 0,
  };
  const contributors = new Set<string>();
  const add = ({ id, style = {} }: GraphicElement, times: number) => {
    const own = effectsOf(style);
    counts.blurs += own.blurs * times;
    counts.filterBlurs += own.filterBlurs * times;
    counts.shadows += own.shadows * times;
    if (own.blurs + own.filterBlurs > 0) contributors.add(id);
  };
  for (const element of doc.elements) {
    if (element.off) continue;
    add(element, 1);
    if (element.style?.clipPath) {
      counts.clips += 1;
      contributors.add(element.id);
    }
    if (element.type !== 'repeater') continue;
    const rows = repeaterRowCount(element);
    const cells = [...element.row, ...(element.groupBy ? (element.groupHeader ?? []) : [])];
    counts.cells += rows * cells.length;
    for (const cell of cells) add(cell, rows);
  }
  const pointsOf = (part: CostPart) => counts[part] * price[part];
  // What the check warns of can't be light work.
  const least = counts.animations >= costLimits.animated.warn ? MEDIUM : 0;
  const points = Math.max(least, sum(costParts.map(pointsOf)));
  const reasons = costParts
    .filter((part) => pointsOf(part) >= WORTH_NAMING)
    .toSorted((a, b) => pointsOf(b) - pointsOf(a))
    .map((part) => ({ part, n: counts[part] }));
  const level = LEVELS.find(([from]) => points >= from)?.[1] ?? 'light';
  return { level, points, counts, reasons, contributors: [...contributors] };
});

function effectsOf({ backdropBlur = 0, filters = {}, boxShadow = [], textShadow }: StyleSpec) {
  return {
    blurs: backdropBlur > 0 ? 1 : 0,
    filterBlurs: (filters.blur ?? 0) > 0 ? 1 : 0,
    shadows: boxShadow.length + (textShadow ? 1 : 0),
  };
}

/** Until the last part stands, in ms. */
export function enterDuration(doc: GraphicDoc): number {
  return Math.round(docMotionLength(doc, 0).enterEnd);
}
