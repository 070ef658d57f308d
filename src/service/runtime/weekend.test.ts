/*
 * Runs a simulated weekend from practice to the cool-down lap and holds what the runtime published
 * against what can be worked out independently. A listener on the mock's ticks gathers phases,
 * flags, pit cycles and free passes from the published state, and line crossings from the raw one.
 * After the last tick, the leaders, finishing order and points are derived from those crossings
 * and the championship's own table, then compared with the runtime's figures. The listener must be
 * attached before time advances, since nothing is gathered afterwards.
 */
import { expect, test } from 'vitest';
import { paceFlag } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { openRuntime } from '../../../tests/lib/openRuntime.ts';
import type { RacedField } from '../league/contracts.ts';

interface Crossing {
  carIdx: number;
  laps: number;
  at: number;
}

/** Sees every car of a race cross the line, to the fraction of a tick. */
function watchLine() {
  const seen = new Map<number, { way: number; at: number }>();
  const crossings: Crossing[] = [];
  return {
    crossings,
    note({ cars, sessionTime }: SimState) {
      for (const { carIdx, lapsCompleted, lapDistPct } of cars) {
        // Laps and the part of the current lap make one rising number, so a crossing is a change
        // of its whole part.
        const way = lapsCompleted + lapDistPct;
        // A car seen for the first time is its own predecessor and so yields no crossing.
        const last = seen.get(carIdx) ?? { way, at: sessionTime };
        seen.set(carIdx, { way, at: sessionTime });
        const laps = Math.floor(way);
        // Reaching lap 0 is only the start, not a completed lap.
        if (laps <= Math.floor(last.way) || laps === 0) continue;
        // Going from 3.9 to 4.1 between 100.0 s and 100.2 s gives a share of 0.5, so the crossing
        // is at 100.1 s.
        const share = (laps - last.way) / (way - last.way);
        crossings.push({ carIdx, laps, at: last.at + share * (sessionTime - last.at) });
      }
    },
  };
}

const byPlace = (cars: readonly SimCar[]) => cars.toSorted((a, b) => a.position - b.position);

test('a race weekend is told as it happened, from the first practice to the cool-down lap', {
  timeout: 60_000,
}, async () => {
  const finishes: RacedField[] = [];
  const { runtime, mock, lines } = await openRuntime({
    race: { start: 'practice' },
    league: { captureFinish: (field) => void finishes.push(field) },
  });
  // A new championship is active at once, which the standings at the end depend on.
  runtime.settings.createChampionship('Cup');
  runtime.refreshChampionship();
  const line = watchLine();
  const story: string[] = [];
  const pitCycles: string[] = [];
  const cautions = new Set<number>();
  const freePass = { foreseen: new Set<number>(), given: new Set<number>() };
  let before: SimState | null = null;
  let start: SimState | null = null;

  mock.on('tick', (raw) => {
    const state = runtime.hub.publisher.latestState() as SimState;
    const { sessionKind, racePhase, flag, cars, pitCycle, projectedFreePassCarIdx } = state;
    // With nothing before it, the first tick counts as new, so the opening phase is told too.
    const isNew = before?.sessionKind !== sessionKind || before.racePhase !== racePhase;
    if (isNew) story.push(`${sessionKind}: ${racePhase}`);
    if (sessionKind === 'race') {
      line.note(raw);
      if (flag !== before?.flag && (flag === 'caution' || flag === 'green')) story.push(flag);
      if (pitCycle && pitCycle.state !== before?.pitCycle?.state) pitCycles.push(pitCycle.state);
      cautions.add(state.cautionCount);
      if (projectedFreePassCarIdx !== null) freePass.foreseen.add(projectedFreePassCarIdx);
      for (const car of cars) if ((car.paceFlags ?? 0) & paceFlag.freePass) freePass.given.add(car.carIdx);
      if (isNew && racePhase === 'racing') start = state;
    }
    before = state;
  });
  mock.advance(2);
  // Only a race past its "pre" phase can become a finish, and this is still practice.
  expect(runtime.lastFinish()).toBeNull();
  mock.skipTo('cooldown');
  mock.advance(40);

  expect(story).toEqual([
    ...['practice: racing', 'practice: checkered', 'practice: cooldown'],
    ...['qualifying: racing', 'qualifying: checkered', 'qualifying: cooldown'],
    ...['race: pre', 'race: racing', 'green', 'caution', 'green', 'race: checkered', 'race: cooldown'],
  ]);
  const { cars: grid = [], sessionResults } = (start as SimState | null) ?? {};
  const qualified = sessionResults?.find((result) => result.kind === 'qualifying')?.rows;
  expect(qualified).toHaveLength(grid.length);
  expect(byPlace(grid).map((car) => car.carIdx)).toEqual(qualified?.map((row) => row.carIdx));
  expect([...cautions]).toEqual([0, 1]);
  expect(pitCycles).toEqual(['open', 'closed']);
  expect(freePass.given.size).toBe(1);
  expect(freePass.foreseen).toEqual(freePass.given);

  const { cars, raceStats, sessionLapsTotal, pitLog = [] } = runtime.hub.publisher.latestState() as SimState;
  // The leader of a lap is whoever completed it earliest: index 0 stands for lap 1.
  const leaders = Array.from({ length: sessionLapsTotal ?? 0 }, (_, lap) => {
    const first = line.crossings.filter(({ laps }) => laps === lap + 1).sort((a, b) => a.at - b.at)[0];
    return cars.find((car) => car.carIdx === first?.carIdx)?.custId;
  });
  expect(raceStats.leadChanges).toBe(
    leaders.filter((custId, i) => i > 0 && custId !== leaders[i - 1]).length,
  );
  for (const { custId, lapsLed } of raceStats.leaders)
    expect(lapsLed).toBe(leaders.filter((leader) => leader === custId).length);
  expect(pitLog.length).toBeGreaterThan(cars.length / 2);

  const winner = line.crossings.find(({ laps }) => laps === sessionLapsTotal);
  const finished = byPlace(cars).filter((car) => car.finish?.status === 'finished');
  // Each finisher is home at its first crossing once the winner is, so a lapped car ends with
  // fewer laps.
  const home = finished.flatMap(({ carIdx }) => {
    const crossing = line.crossings.find((other) => other.carIdx === carIdx && other.at >= (winner?.at ?? 0));
    return crossing ? [crossing] : [];
  });
  expect(finished.length).toBeGreaterThan(cars.length / 2);
  // Published places must already run by laps, then by time: 20 laps at 1003 s beats 19 laps at
  // 1001 s.
  expect(home.toSorted((a, b) => b.laps - a.laps || a.at - b.at)).toEqual(home);
  expect(lines.filter((text) => text.includes('failed'))).toEqual([]);
  // Exactly one finish may be captured, although practice and qualifying cool down as well.
  expect(finishes.map((field) => byPlace(field.cars)[0]?.carIdx)).toEqual([finished[0]?.carIdx]);

  const { standings } = runtime.hub.publisher.snapshot('championship')?.payload ?? {};
  const points = new Map(standings?.drivers.map((driver) => [driver.custId, driver.projectedPoints]));
  const { positionPoints } = runtime.settings.getChampionship()?.config.points ?? { positionPoints: [] };
  // An empty table would let the next check pass with zeros everywhere.
  expect(positionPoints.length).toBeGreaterThan(5);
  expect(finished.map(({ custId }) => [custId, points.get(custId)])).toEqual(
    finished.map(({ custId }, i) => [custId, positionPoints[i] ?? 0]),
  );
});
