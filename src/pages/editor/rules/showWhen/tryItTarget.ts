// Where a condition can be seen to hold: in a moment of the scripted race, in a race situation, or with a popup.
import { conditionHolds, type VisibilityCondition } from '#common/document/visibility.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import type { Race } from '../../preview/race/field.ts';
import { RACE_MOMENTS_MS, raceMoments } from '../../preview/race/raceMoments.ts';
import { raceSituations } from '../../preview/race/situations.ts';
import type { useStaging } from '../../preview/race/usePreviewRace.ts';
import { type AnyList, drawnRows } from './drawnRows.ts';

export type TryItTarget =
  | { readonly kind: 'popup'; readonly triggerId: string }
  | { readonly kind: 'moment'; readonly ms: number; readonly labelKey: string }
  | { readonly kind: 'scenario'; readonly id: string; readonly labelKey: string };

/** The one on which it is to be seen. */
export interface Canvas {
  /** What it would show there. */
  readonly stage: ReturnType<typeof useStaging>;
  /** The race that it shows. */
  readonly now: Race;
  /** In whose rows it is asked. */
  readonly list?: AnyList | undefined;
}

/** Null where nothing of the kind can be staged. */
export function tryItTarget(
  condition: VisibilityCondition | undefined,
  { stage, now, list }: Canvas,
): TryItTarget | null {
  if (!condition || condition.all.length === 0) return null;
  const popup = condition.all.find(
    ({ binding, op, value }) =>
      binding.scope === 'trigger' &&
      (binding.field === 'value' || (binding.field === 'active' && value === true)) &&
      op === 'eq',
  );
  const triggerId = popup?.binding.trigger;
  if (triggerId && (condition.all.length === 1 || condition.match === 'any'))
    return { kind: 'popup', triggerId };
  if (condition.all.some(({ binding }) => binding.scope === 'trigger')) return null;

  const holds = (at: Race) => holdsIn(condition, list, { ...at, placeChanges: placeChanges(now, at) });
  for (const [index, { atMs, labelKey }] of raceMoments.entries()) {
    const endMs = raceMoments[index + 1]?.atMs ?? RACE_MOMENTS_MS;
    // Some moments come to their point half-way through.
    const ms = [atMs, (atMs + endMs) / 2].find((time) => holds(stage({ scenario: 'normal', clockMs: time })));
    if (ms !== undefined) return { kind: 'moment', ms, labelKey };
  }
  const situation = raceSituations.find(({ id }) => holds(stage({ scenario: id, clockMs: null })));
  return situation ? { kind: 'scenario', id: situation.id, labelKey: situation.labelKey } : null;
}

/** In a list for any of the rows that it draws. */
function holdsIn(
  condition: VisibilityCondition,
  list: AnyList | undefined,
  context: BindingContext,
): boolean {
  if (!list) return conditionHolds(condition, context);
  return drawnRows(list, context).some((row) => conditionHolds(condition, row));
}

/** Who stands elsewhere than in the ordinary race has just got there. */
function placeChanges(before: Race, after: Race): BindingContext['placeChanges'] {
  const places = new Map((before.standings?.cars ?? []).map(({ carIdx, position }) => [carIdx, position]));
  const moved = (after.standings?.cars ?? []).flatMap(({ carIdx, position }) => {
    const place = places.get(carIdx) ?? position;
    if (place === position) return [];
    return [[carIdx, { dir: position < place ? 'up' : 'down', at: 0 }] as const];
  });
  return { now: 0, byCar: new Map(moved) };
}
