import { SnapshotBuilder } from '../../src/service/sim/snapshot/snapshotBuilder.ts';
import { rawRace } from '../../tests/lib/rawRace.ts';

export const name = 'One tick of the snapshot builder';

const ticks = 4000;

export async function run(): Promise<void> {
  // Twice first, so that no size is measured with cold code.
  measure(60);
  measure(60);
  const sizes = [20, 40, 60];
  const costs = sizes.map(measure);
  sizes.forEach((cars, i) => {
    const ms = costs[i] ?? 0;
    const ratio = (ms / (costs[0] ?? ms)).toFixed(1);
    console.log(`  ${cars} cars: ${ms.toFixed(3)} ms of the 100 ms between ticks, ${ratio} × the first`);
  });
}

/** Milliseconds a tick, over a race from the grid to the finish. */
function measure(cars: number): number {
  const race = rawRace({ cars, laps: 12 });
  const builder = new SnapshotBuilder({ log: { debug: () => {} } });
  builder.setLiveOrder(true);
  let spent = 0;
  for (let tick = 0; tick < ticks; tick++) {
    const frame = race.frame(tick / 10);
    const start = performance.now();
    builder.build(frame);
    spent += performance.now() - start;
  }
  return spent / ticks;
}
