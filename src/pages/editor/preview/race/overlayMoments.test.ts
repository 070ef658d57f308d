/*
 * Feeds a field that has only just started through raceForOverlay and hands the outcome to the
 * logic the overlays themselves use, such as moverLists, freePassPick and stepRestartGrid. In the
 * started race each car's start position equals its place, so whatever moves turn up come from the
 * prepared race. The grid dealt for movers is kept between calls, so the steps of the first test
 * depend on their order.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { freePassPick, waveArounds } from '#common/race/freePass.ts';
import { demoCars } from '../../../core/live/demoField.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { initialRestartGrid, stepRestartGrid } from '../../../logic/grid/stepRestartGrid.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { moverLists } from '../../../overlays/timing/analysis/movers.ts';
import { type Race, sortedCars } from './field.ts';
import { raceForOverlay } from './overlayMoments.ts';

/** Just after the start: nobody has won a place, and some cars are in the pits. */
const started: Race = {
  ...demoTopicPayload,
  standings: {
    cars: demoCars.map((car, index) => ({
      ...car,
      startPosition: car.position,
      lapsCompleted: 0,
      onPitRoad: index % 5 === 3,
    })),
  },
};

test('places have been won and lost, and a chart tells how', () => {
  const race = raceForOverlay(started, 'movers');
  const { sessionKind, racePhase } = race.session ?? demoTopicPayload.session;
  const cars = sortedCars(race);
  const { gained, lost } = moverLists(cars, placesGained(cars, sessionKind, racePhase), 'both', true);
  // Each side must list three cars, each at least two places away from where it started.
  expect([gained, lost].map((list) => list.map(({ net }) => Math.abs(net) > 1))).toEqual([
    [true, true, true],
    [true, true, true],
  ]);
  // Dealing out start positions must not give two cars the same slot.
  expect(new Set(cars.map(({ startPosition }) => startPosition)).size).toBe(cars.length);

  // A pass changes nobody's place on the grid.
  const [first, second, ...others] = sortedCars(started);
  if (!first || !second) throw new Error('The field is too small');
  // The two leaders swap, and their start positions follow, so this field again looks as if nobody
  // had moved and needs a grid.
  const places = [
    { ...first, position: 2, startPosition: 2 },
    { ...second, position: 1, startPosition: 1 },
  ];
  const later = raceForOverlay({ ...started, standings: { cars: [...places, ...others] } }, 'movers');
  const gridOf = (all: readonly StandingsCar[]) =>
    new Map(all.map(({ carIdx, startPosition }) => [carIdx, startPosition]));
  // The car indexes are the same as before, so the grid kept from the first call is used again. A
  // new deal would go by the new order and shift where the cars had started.
  expect(gridOf(sortedCars(later))).toEqual(gridOf(cars));

  const chart = raceForOverlay(started, 'position-chart');
  // With no laps completed the chart is stretched to 11 laps, which makes 12 entries per car: the
  // first is the grid, the last the present place.
  for (const { carIdx, startPosition, position, classPosition } of sortedCars(chart)) {
    const { pos = [], cls = [] } = chart.positionHistory?.history?.cars[carIdx] ?? {};
    expect([pos[0], pos.at(-1), cls.at(-1)]).toEqual([startPosition, position, classPosition]);
  }
});

test('under caution a car gets its lap back, and the field lines up for the restart', () => {
  const cars = sortedCars(raceForOverlay(started, 'free-pass'));
  const none = new Set<number>();
  const pick = freePassPick(cars, { staleFreePass: none, underCaution: true, ovalTrack: false });
  // The car in the middle bears the free-pass flag and the last three are waved around, hence an
  // official pick and a count of 3.
  expect([pick?.official, waveArounds(cars, none, none).length]).toEqual([true, 3]);

  const { session, standings } = raceForOverlay(started, 'restart-grid');
  const step = (nowMs: number, before = initialRestartGrid) =>
    stepRestartGrid(standings?.cars ?? [], session?.paceMode ?? null, before, {
      ...{ nowMs, sessionKey: 'a', caution: true, oneToGreen: session?.oneToGreen ?? false },
    });
  // Two steps, at 0 and 3000 ms, with the state of the first passed on to the second; only what
  // the second puts on air is checked.
  const { onAir } = step(3000, step(0).state);
  expect([onAir?.restart, onAir?.grid.count]).toEqual([true, demoCars.length]);
});
