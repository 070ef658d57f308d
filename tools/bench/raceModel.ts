import { emptySimState, type SimState } from '../../src/common/domain/live/simState.ts';
import { RaceModel } from '../../src/service/race/model/raceModel.ts';
import { simCar } from '../../tests/lib/simCar.ts';

export const name = 'One snapshot through the race model, with everything counted along a race';

const lapSec = 90;
const ticksPerSec = 10;

export async function run(): Promise<void> {
  // Once first, so that no size is measured with cold code.
  measure(60, 0);
  const sizes = [20, 40, 60].map((cars) => ({ cars, ms: measure(cars, 0) }));
  const [smallest] = sizes;
  for (const { cars, ms } of sizes)
    console.log(`  ${cars} cars: ${ms.toFixed(3)} ms, ${ratio(ms, smallest?.ms)} × the first`);
  const first = measure(60, 0);
  const late = measure(60, 1000);
  console.log(`  60 cars after 1,000 laps: ${late.toFixed(3)} ms, ${ratio(late, first)} × the first laps`);
}

/** Milliseconds a snapshot, over the three laps that follow the given one. */
function measure(cars: number, afterLaps: number): number {
  let time = 0;
  const model = new RaceModel({
    sink: () => {},
    hasReaders: () => true,
    log: () => {},
    now: () => time * 1000,
  });
  // Up to there a snapshot every two seconds is enough: it only has to fill the histories.
  for (; time < afterLaps * lapSec; time += 2) model.setState(raceAt(time, cars));
  const ticks = 3 * lapSec * ticksPerSec;
  let spent = 0;
  for (let tick = 0; tick < ticks; tick++) {
    time += 1 / ticksPerSec;
    const state = raceAt(time, cars);
    const start = performance.now();
    model.setState(state);
    spent += performance.now() - start;
  }
  return spent / ticks;
}

/** Each car a little slower than the one ahead, so that they cross the line one by one and lap each other. */
function raceAt(time: number, size: number): SimState {
  const driven = Array.from({ length: size }, (_, carIdx) => time / (lapSec + carIdx / 50));
  return {
    ...emptySimState(),
    sessionTime: time,
    subSessionId: 7,
    sessionKind: 'race',
    racePhase: 'racing',
    flag: 'green',
    cars: driven.map((laps, carIdx) => {
      const lapsCompleted = Math.floor(laps);
      return simCar(carIdx, {
        lapsCompleted,
        lapDistPct: laps - lapsCompleted,
        lastLapTimeSec: lapsCompleted > 0 ? lapSec + carIdx / 50 + (lapsCompleted % 10) / 100 : null,
        sectorTimes: [30, 30, 30],
      });
    }),
  };
}

function ratio(ms: number, of = ms): string {
  return (ms / of).toFixed(2);
}
