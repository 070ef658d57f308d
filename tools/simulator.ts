// `node tools/run.mjs tools/simulator.ts acc [CARS] [MOMENT]`: a made-up simulator that speaks over the network, at
// the address that the settings name first. It drives a weekend from that moment on.
import { isAt, readMoment } from '../src/service/sim/mock/moments.ts';
import { CompetizioneStandIn, serveCompetizione } from '../tests/lib/competizioneStandIn.ts';

const [title = 'acc', cars = '24', moment = 'green'] = process.argv.slice(2);
const STEP_MS = 100;

const titles: Readonly<Record<string, () => Promise<() => void>>> = {
  async acc() {
    const begin = () => {
      const standIn = new CompetizioneStandIn({ cars: Number(cars) });
      while (!isAt(readMoment(moment), standIn.weekend)) standIn.step();
      return standIn;
    };
    const standIn = begin();
    const served = await serveCompetizione(standIn, 9000);
    return () => {
      if (standIn.weekend.isOver) process.exit();
      served.send(standIn.step());
    };
  },
};

const start = titles[title];
if (!start) {
  console.error(`Unknown simulator: ${title}. Known: ${Object.keys(titles).join(', ')}`);
  process.exit(2);
}
setInterval(await start(), STEP_MS);
console.log(`A race of ${cars} cars`);
