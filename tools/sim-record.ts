// `node tools/run.mjs tools/sim-record.ts [FOLDER]`: records what iRacing says, for tests on machines without it.
// "frames.jsonl.gz" gets one reading a line, and a new "session-N.txt" each session text. Ctrl+C ends it.
import { createWriteStream, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { setTimeout as sleep } from 'node:timers/promises';
import { createGzip } from 'node:zlib';
import { loadSharedObjects } from '../src/service/lib/sharedMemory.ts';
import { FRAME_TIMEOUT_MS, READ_MS, SEARCH_MS } from '../src/service/sim/constants.ts';
import { readSample } from '../src/service/sim/iracing/catalogue.ts';
import { IracingMemory } from '../src/service/sim/iracing/memory.ts';
import { type EventInfo, readEvent } from '../src/service/sim/iracing/readEvent.ts';
import { newFrameMemory, readFrame } from '../src/service/sim/iracing/readFrame.ts';
import { parseSessionText } from '../src/service/sim/iracing/sessionText.ts';

const [folder = join('build', 'recording')] = process.argv.slice(2);
const objects = await loadSharedObjects().catch((error: Error) => {
  console.error(`iRacing can't be read here: ${error.message}.`);
  process.exit(1);
});

/**
 * Ctrl+C only sets this. `readLines` then returns after its current round, and the pipeline can
 * still write the end of the gzip stream. As the handler runs once, a second Ctrl+C ends the
 * process at once.
 */
let isEnded = false;
process.once('SIGINT', () => {
  isEnded = true;
});
mkdirSync(folder, { recursive: true });
console.log(`Recording into ${folder}; Ctrl+C ends it.`);
const memory = new IracingMemory(objects);
// Resolves when the generator has ended and the file is written, so the memory is closed only
// after the last reading.
await pipeline(readLines(), createGzip(), createWriteStream(join(folder, 'frames.jsonl.gz')));
memory.close();

async function* readLines(): AsyncGenerator<string> {
  const frames = newFrameMemory();
  let source = '';
  let texts = 0;
  let event: EventInfo | null = null;
  while (!isEnded) {
    if (!memory.findSimulator()) await sleep(SEARCH_MS);
    else if (memory.nextFrame(FRAME_TIMEOUT_MS)) {
      const text = memory.sessionText();
      // The text is compared as a whole, so a new file is written only when something in it has
      // changed.
      if (text !== source) {
        source = text;
        texts += 1;
        writeFileSync(join(folder, `session-${texts}.txt`), text);
        // A text that yields no event leaves the last one in force, and readings go on with it.
        event = readEvent(parseSessionText(text), () => null) ?? event;
      }
      // Readings before the first event are left out, as `readFrame` needs one.
      if (event) yield `${JSON.stringify(readFrame(event, readSample(memory), frames))}\n`;
    }
    await sleep(READ_MS);
  }
}
