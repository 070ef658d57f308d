// `node tools/run.mjs tools/simulator.ts acc [CARS] [MOMENT]`: a made-up simulator, where the settings expect it at
// first. It drives a weekend from that moment on.
import { isAt, readMoment } from '../src/service/sim/mock/moments.ts';
import type { MockWeekend } from '../src/service/sim/mock/weekend.ts';
import { AssettoCorsaStandIn, serveAssettoCorsa } from '../tests/lib/assettoCorsaStandIn.ts';
import { CompetizioneStandIn, serveCompetizione } from '../tests/lib/competizioneStandIn.ts';
import { EvoStandIn } from '../tests/lib/evoStandIn.ts';

const [title = 'acc', cars = '24', moment = 'green'] = process.argv.slice(2);
const STEP_MS = 100;

/** Answers what to do each tenth of a second. */
const titles: Readonly<Record<string, () => Promise<() => void>>> = {
  async acc() {
    const standIn = atMoment(new CompetizioneStandIn({ cars: Number(cars) }));
    const { send } = await serveCompetizione(standIn, 9000);
    return () => send(standIn.step());
  },
  async 'assetto-corsa'() {
    const standIn = atMoment(new AssettoCorsaStandIn(Number(cars)));
    const { send } = await serveAssettoCorsa(standIn, 12_000);
    return () => send(standIn.step());
  },
  /** Only on Windows. */
  async 'ac-evo'() {
    const { shareMemory } = await import('./windows/shareMemory.ts');
    const standIn = atMoment(new EvoStandIn({ cars: Number(cars), page: shareMemory }));
    return () => standIn.step();
  },
};

function atMoment<T extends { weekend: MockWeekend; step(): unknown }>(standIn: T): T {
  while (!isAt(readMoment(moment), standIn.weekend) && !standIn.weekend.isOver) standIn.step();
  return standIn;
}

const start = titles[title];
if (!start) {
  console.error(`Unknown simulator: ${title}. Known: ${Object.keys(titles).join(', ')}`);
  process.exit(2);
}
setInterval(await start(), STEP_MS);
console.log(`A race of ${cars} cars`);
process.once('disconnect', () => process.exit());
