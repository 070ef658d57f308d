/*
 * Feeds made-up fields of cars to the stepper frame by frame, passing each state on to the next
 * call, and reads the laps led from the view. Covers how laps are credited within a class, and
 * what happens to the state when a field has a single class.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type ClassLeadersState, classLeadersView, stepClassLeaders } from './classLeaders.ts';

/** Two cars of each class; `laps` are those of the slower class, whose first car is `first`. */
function field(laps: number, first: 2 | 3, lapDistPct = 0.1) {
  // One lap ahead of the slower class, so counting by the overall leader would give other laps
  // than counting by the class's own.
  const fast = [0, 1].map((index) => simCar(index, { lapsCompleted: laps + 1, lapDistPct }));
  const slow = [2, 3].map((index) =>
    simCar(index, {
      ...{ classId: 2, classPosition: index === first ? 1 : 2, position: index === first ? 3 : 4 },
      ...{ lapsCompleted: laps, lapDistPct: index === first ? lapDistPct : lapDistPct / 2 },
    }),
  );
  return [...fast, ...slow];
}

test('each class has its own laps led, unless they were not counted from the start', () => {
  const run = (steps: [laps: number, first: 2 | 3][]) => {
    let state: ClassLeadersState | undefined;
    for (const [index, [laps, first]] of steps.entries())
      state = stepClassLeaders(state, {
        subSessionId: 1,
        sessionNum: 2,
        sessionKind: 'race',
        raceOver: false,
        sessionTime: index * 90,
        cars: field(laps, first),
      });
    // Leaves out the drivers of the faster class, who lead laps of their own.
    const slow = classLeadersView(state)?.filter(({ custId }) => custId > 101);
    return slow?.map(({ custId, lapsLed }) => [custId, lapsLed]);
  };
  // The new leader has yet to complete the last lap of the one who dropped out.
  const race: [number, 2 | 3][] = [
    [0, 2],
    [1, 2],
    [2, 3],
    [3, 3],
    [2, 2],
    [3, 2],
    [4, 3],
  ];
  // Car 2 leads lap 1, car 3 laps 2 and 3. When car 2 takes over with two laps done, the count
  // stays at 3, so its third lap brings nothing, and lap 4 goes to car 3.
  expect(run(race)).toEqual([
    [103, 3],
    [102, 1],
  ]);
  // The first frame already shows five laps, so the earlier leaders are unknown and the view
  // leaves the class out.
  expect(
    run([
      [5, 2],
      [6, 2],
    ]),
  ).toEqual([]);
});

test('a heat of one class knows nothing of the heat before it', () => {
  const heat = { subSessionId: 1, sessionKind: 'race', raceOver: false, sessionTime: 0 } as const;
  const before = stepClassLeaders(undefined, { ...heat, sessionNum: 2, cars: field(0, 2) });
  const oneClass = field(0, 2).slice(0, 2);
  // Within the same heat the state is handed back as the same object; another session number drops
  // it.
  expect(stepClassLeaders(before, { ...heat, sessionNum: 2, cars: oneClass })).toBe(before);
  expect(stepClassLeaders(before, { ...heat, sessionNum: 3, cars: oneClass })).toBeUndefined();
});
