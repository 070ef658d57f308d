// `node tools/run.mjs tools/seasons.ts`: leagues' seasons drawn by lot, and where standings say otherwise than their rules.
import { parseArgs } from 'node:util';
import { openLeagueDesk } from './seasons/leagueDesk.ts';
import { playSeason } from './seasons/playSeason.ts';

const { values } = parseArgs({
  options: {
    seasons: { type: 'string', default: '200' },
    /** Of the first one; the others follow. */
    seed: { type: 'string', default: '1' },
  },
});

const [first, count] = [Number(values.seed), Number(values.seasons)];
const desk = openLeagueDesk();
let wrong = 0;
for (let seed = first; seed < first + count; seed += 1) {
  const difference = await playSeason(desk, seed);
  if (!difference) continue;
  wrong += 1;
  const { step, texts, about } = difference;
  console.log(`\nseason ${seed}, ${step}\n  ${texts.slice(0, 8).join('\n  ')}`);
  if (count === 1) console.log(about);
}
console.log(`\n${count} seasons, ${wrong} with wrong standings`);
process.exit(wrong > 0 ? 1 : 0);
