// Where a condition can be seen to hold: in a moment of the scripted race, in a race situation, or with a popup.
import { conditionHolds, type VisibilityCondition } from '#common/document/visibility.ts';
import { type BindingContext, carsOf, rowContext } from '#common/race/dataPoints/context.ts';
import type { Race } from '../../preview/race/field.ts';
import { RACE_MOMENTS_MS, raceAtMoment, raceMoments } from '../../preview/race/raceMoments.ts';
import { raceSituations } from '../../preview/race/situations.ts';
import type { CarMode } from './choices.ts';

export type TryItTarget =
  | { readonly kind: 'popup'; readonly triggerId: string }
  | { readonly kind: 'moment'; readonly ms: number; readonly labelKey: string }
  | { readonly kind: 'scenario'; readonly id: string; readonly labelKey: string };

/** Null where nothing of the kind can be staged. */
export function tryItTarget(
  condition: VisibilityCondition | undefined,
  car: CarMode,
  race: Race,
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

  const holds = (at: Race) => holdsIn(condition, car, { ...at, placeChanges: placeChanges(race, at) });
  for (const [index, { atMs, labelKey }] of raceMoments.entries()) {
    const endMs = raceMoments[index + 1]?.atMs ?? RACE_MOMENTS_MS;
    // Some moments come to their point half-way through.
    const ms = [atMs, (atMs + endMs) / 2].find((time) => holds(raceAtMoment(race, time)));
    if (ms !== undefined) return { kind: 'moment', ms, labelKey };
  }
  const situation = raceSituations.find(({ apply }) => holds(apply(race, 0)));
  return situation ? { kind: 'scenario', id: situation.id, labelKey: situation.labelKey } : null;
}

/** In a list for any of its rows. */
function holdsIn(condition: VisibilityCondition, car: CarMode, context: BindingContext): boolean {
  if (car === 'focused') return conditionHolds(condition, context);
  return carsOf(context).some((rowCar, index) =>
    conditionHolds(condition, rowContext(context, { row: null, rowCar, listRow: index + 1 })),
  );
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
