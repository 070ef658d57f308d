import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TowerClassView } from '#common/domain/scene/towerClassView.ts';
import { carByIdx } from '#common/race/carTables.ts';

const TOP_OF_CLASS = 3;

/** The cars of a list that goes along with the timing tower: one class whole, and the first of every other one. */
export function followedClassFilter(
  cars: readonly StandingsCar[],
  view: TowerClassView | null,
  focusedIdx: number | null | undefined,
): readonly StandingsCar[] {
  if (!view || view.kind === 'all') return cars;
  // A class of another event: the tower shows everybody, too.
  if (view.kind === 'class' && !cars.some(({ classId }) => classId === view.classId)) return cars;
  const whole = wholeClass(cars, view, focusedIdx);
  if (whole === undefined && view.kind === 'followed') return cars;
  const counts = new Map<number, number>();
  return cars.filter(({ classId }) => {
    const place = (counts.get(classId) ?? 0) + 1;
    counts.set(classId, place);
    return classId === whole || place <= TOP_OF_CLASS;
  });
}

function wholeClass(
  cars: readonly StandingsCar[],
  view: TowerClassView,
  focusedIdx: number | null | undefined,
): number | undefined {
  if (view.kind === 'class') return view.classId;
  const isSingle = cars.every(({ classId }) => classId === cars[0]?.classId);
  return view.kind === 'followed' && !isSingle ? carByIdx(cars, focusedIdx)?.classId : undefined;
}
