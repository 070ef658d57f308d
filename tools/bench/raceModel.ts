import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { RaceModel } from '../../src/service/race/model/raceModel.ts';
import { simCar } from '../../tests/lib/simCar.ts';

export const name = 'One snapshot through the race model, with everything counted along a race';

const lapSec = 90;
const ticksPerSec = 10;
const laps = 10;

export async function run(): Promise<void> {
  const races = [startRace(20, 0), startRace(40, 0), startRace(60, 0), startRace(60, 1000)];
  // In turns, and the best lap of each counts: other programs and code that is still cold disturb the rest.
  const costs = races.map(() => Number.POSITIVE_INFINITY);
  for (let lap = 0; lap < laps; lap++)
    races.forEach((runLap, i) => {
      costs[i] = Math.min(costs[i] ?? 0, runLap());
    });
  const [cars20 = 0, cars40 = 0, cars60 = 0, late = 0] = costs;
  report('20 cars', cars20, cars20);
  report('40 cars', cars40, cars20);
  report('60 cars', cars60, cars20);
  console.log('  1,000 laps later:');
  report('60 cars', late, cars60);
}

function report(what: string, ms: number, of: number): void {
  console.log(
    `  ${what}: ${ms.toFixed(3)} ms of the 100 ms between snapshots, ratio ${(ms / of).toFixed(2)}`,
  );
}

/** A race that has gone so far. Each call runs one more lap and gives the milliseconds that a snapshot took. */
function startRace(cars: number, afterLaps: number): () => number {
  let time = 0;
  const model = new RaceModel({
    sink: () => {},
    hasReaders: () => true,
    log: () => {},
    now: () => time * 1000,
  });
  // Up to there a snapshot every two seconds is enough: it only has to fill the histories.
  for (; time < afterLaps * lapSec; time += 2) model.setState(raceAt(time, cars));
  return () => {
    const ticks = lapSec * ticksPerSec;
    let spent = 0;
    for (let tick = 0; tick < ticks; tick++) {
      time += 1 / ticksPerSec;
      const state = raceAt(time, cars);
      const start = performance.now();
      model.setState(state);
      spent += performance.now() - start;
    }
    return spent / ticks;
  };
}

/** Each car a little slower than the one ahead, so that they cross the line one by one and lap each other. */
function raceAt(time: number, size: number): SimState {
  return {
    ...emptySimState(),
    sessionTime: time,
    subSessionId: 7,
    sessionKind: 'race',
    racePhase: 'racing',
    flag: 'green',
    cars: Array.from({ length: size }, (_, carIdx) => {
      const ownLapSec = lapSec + carIdx / 50;
      const driven = time / ownLapSec;
      const lapsCompleted = Math.floor(driven);
      return simCar(carIdx, {
        lapsCompleted,
        lapDistPct: driven - lapsCompleted,
        lastLapTimeSec: lapsCompleted > 0 ? ownLapSec + (lapsCompleted % 10) / 100 : null,
        sectorTimes: [30, 30, 30],
      });
    }),
  };
}
