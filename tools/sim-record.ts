// `node tools/run.mjs tools/sim-record.ts [FOLDER]`: records what iRacing says, for tests on machines without it.
// "frames.jsonl.gz" gets one reading a line, and a new "session-N.txt" each session text. Ctrl+C ends it.
import { createWriteStream, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { setTimeout as sleep } from 'node:timers/promises';
import { createGzip } from 'node:zlib';
import { FRAME_TIMEOUT_MS, READ_MS, SEARCH_MS } from '../src/service/sim/constants.ts';
import { readSample } from '../src/service/sim/iracing/catalogue.ts';
import { type EventInfo, readEvent } from '../src/service/sim/iracing/readEvent.ts';
import { newFrameMemory, readFrame } from '../src/service/sim/iracing/readFrame.ts';
import { type IracingSdk, loadSdk } from '../src/service/sim/iracing/sdk.ts';
import { parseSessionText } from '../src/service/sim/iracing/sessionText.ts';

const [folder = join('build', 'recording')] = process.argv.slice(2);
const sdk = await loadSdk();
if (typeof sdk === 'string') {
  console.error(`iRacing can't be read here: ${sdk}.`);
  process.exit(1);
}

let isEnded = false;
process.once('SIGINT', () => {
  isEnded = true;
});
mkdirSync(folder, { recursive: true });
console.log(`Recording into ${folder}; Ctrl+C ends it.`);
await pipeline(readLines(sdk), createGzip(), createWriteStream(join(folder, 'frames.jsonl.gz')));
sdk.stopSDK();

async function* readLines(sdk: IracingSdk): AsyncGenerator<string> {
  const memory = newFrameMemory();
  let version: number | null = null;
  let event: EventInfo | null = null;
  while (!isEnded) {
    if (!sdk.isRunning()) sdk.startSDK();
    const hasFrame = sdk.waitForData(FRAME_TIMEOUT_MS);
    // It counts as running only once a first frame was taken.
    if (!sdk.isRunning()) await sleep(SEARCH_MS);
    if (hasFrame) {
      if (sdk.getSessionVersionNum() !== version) {
        version = sdk.getSessionVersionNum();
        const text = sdk.getSessionData();
        writeFileSync(join(folder, `session-${version}.txt`), text);
        event = readEvent(parseSessionText(text), () => null) ?? event;
      }
      if (event) yield `${JSON.stringify(readFrame(event, readSample(sdk), memory))}\n`;
    }
    await sleep(READ_MS);
  }
}
