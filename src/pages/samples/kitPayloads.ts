/*
 * Chooses the data that the samples are drawn with. Each set but the live one starts from the demo
 * payloads and replaces a few topics, so the other topics look alike in all of them.
 */
import type { StandingsCar, TopicPayloads } from '#common/domain/live/payloads.ts';
import { demoCars } from '../core/live/demoField.ts';
import { demoTopicPayload } from '../core/live/demoPayloads.ts';

export type DataKind = 'live' | 'sample' | 'empty' | 'extreme';

/** What the broadcast's hooks give to the samples; null for the live race. */
export function kitPayloads(kind: DataKind): Partial<TopicPayloads> | null {
  // The sets are constants further down, so this can be called only once the module has loaded.
  // They are built once: the same kind gives the same object each time.
  return { live: null, sample: demoTopicPayload, empty: emptyPayloads, extreme: extremePayloads }[kind];
}

/**
 * The focused car goes together with the cars, or it would point to one that isn't in the list.
 */
const emptyPayloads: Partial<TopicPayloads> = {
  ...demoTopicPayload,
  standings: { cars: [] },
  liveData: { ...demoTopicPayload.liveData, cars: [], fastestLap: null, fastestSector: null },
  director: { ...demoTopicPayload.director, focusedCarIdx: null, focusedCar: null },
};

const classes = [
  ['GTP', '#ffda59'],
  ['LMP2', '#33ceff'],
  ['GT3', '#ff5888'],
  ['GT4 Bronze', '#53ff77'],
] as const;
const longNames = [
  'Alejandro Hernández-Villalobos',
  'Maximilian von Müller-Westernhagen',
  'Þorgerður Guðmundsdóttir',
  'José Luis Castellanos-Ruiz de la Peña',
  'Wojciech Brzęczyszczykiewicz',
];

/** Sixty cars in four classes, long names, three-digit numbers, gaps over a minute, laps down, cars in the pits. */
const sixtyCars: readonly StandingsCar[] = Array.from({ length: 60 }, (_, index) => {
  const car = demoCars[index % demoCars.length] as StandingsCar;
  // Fifteen cars in a row share a class: index 44 gives 2, "GT3", and is 15th in it.
  const classIndex = Math.floor(index / 15);
  const [className, classColor] = classes[classIndex] ?? classes[0];
  // Numbers don't repeat: every third car gets 7 to 64, the others 211 and up. Index 9 gets 16,
  // index 10 gets 274. Gaps pass a minute from index 14, at 60.438 seconds.
  return {
    ...car,
    carIdx: index,
    carNumber: String(index % 3 === 0 ? 7 + index : 204 + 7 * index),
    driverName: longNames[index % 12] ?? car.driverName,
    position: index + 1,
    classPosition: (index % 15) + 1,
    classId: classIndex + 1,
    className,
    classColor,
    gapToLeaderSec: index === 0 ? null : index * 4.317,
    intervalSec: index === 0 ? null : index % 9 === 4 ? 62.3 : (car.intervalSec ?? 0.8),
    onPitRoad: index % 11 === 5,
  };
});

const extremePayloads: Partial<TopicPayloads> = {
  ...demoTopicPayload,
  standings: { cars: [...sixtyCars] },
};
