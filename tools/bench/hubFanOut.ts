// What the hub's own work costs beside the sending itself.
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { WebSocket, WebSocketServer } from 'ws';
import { encodeFrame } from '#common/domain/live/codec.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { changesBetween } from '#common/lib/changes.ts';
import type { RaceModelOptions } from '../../src/service/race/contracts.ts';
import { RaceModel } from '../../src/service/race/model/raceModel.ts';
import { simCar } from '../../tests/lib/simCar.ts';
import { startHub } from '../../tests/lib/testHub.ts';
import { median } from '../median.ts';

export const name =
  'Hub: what moves in "standings" of 60 cars to 50 pages, against bare sockets that send the same bytes';

const PAGES = 50;
const FRAMES = 400;
/** Time for the pages to read a frame, so that no buffer fills up. */
const PAUSE_MS = 8;
const WANTED = 0.7;

export async function run(): Promise<void> {
  // Does nothing until the hub creates its race model below. From then on it is the model's sink,
  // through which the rounds hand envelopes straight to the hub.
  let publish: RaceModelOptions['sink'] = () => {};
  const { hub, port, stop } = await startHub({
    createRaceModel(links) {
      publish = links.sink;
      return new RaceModel({ ...links, log: () => {} });
    },
  });
  // Pushes a whole state and takes the standings that come of it. Only the gaps and the lap
  // position depend on `sec`; the lap and sector times are equal in both envelopes.
  const standingsAt = (sec: number) => {
    const moving = { gapToLeaderSec: 12.3 + sec, intervalSec: 0.4 + sec, lapDistPct: 0.52 + sec / 90 };
    const times = { lastLapTimeSec: 92.3456, sectorTimes: [30.123, 31.234, 31.045] };
    const cars = Array.from({ length: 60 }, (_, carIdx) => simCar(carIdx, { ...times, ...moving }));
    hub.pushState({ ...emptySimState(), cars });
    const envelope = hub.publisher.snapshot('standings');
    if (!envelope) throw new Error('There are no standings');
    return envelope;
  };
  const [one, other] = [standingsAt(0), standingsAt(1)];

  // Port 0 lets the system pick a free one, which is known only once the server listens.
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const bare = new WebSocketServer({ server, perMessageDeflate: false });
  // The pages read in a process of their own, as browsers do.
  const pages = fork(import.meta.filename, [String(port), String((server.address() as AddressInfo).port)]);
  // The child reports once all its sockets are open. Starting earlier would time sends to fewer
  // pages.
  await once(pages, 'message');

  const { payload, ...head } = other;
  // The second envelope with its payload replaced by the changes since the first: what the bare
  // sockets send in every round.
  const frame = Buffer.from(encodeFrame({ ...head, changes: changesBetween(one.payload, payload) }));
  const bareMs: number[] = [];
  const hubMs: number[] = [];
  // By turns, so that whatever else the machine does slows down both.
  for (let round = 0; round < FRAMES; round++) {
    // Fresh memory each time, as real frames have.
    const copy = Buffer.from(frame);
    bareMs.push(
      await timeOf(() => {
        for (const socket of bare.clients) socket.send(copy);
      }),
    );
    // The two envelopes take turns, so that each one differs from the one before it.
    hubMs.push(await timeOf(() => publish('standings', round % 2 ? one : other)));
  }
  pages.kill();
  await stop();
  bare.close();
  // Closing a WebSocket server leaves an HTTP server that was handed to it open, so that one is
  // closed separately.
  server.close();

  // A median of 1.4 ms bare against 2 ms through the hub gives 0.7, just enough. Medians keep a
  // few disturbed rounds from deciding.
  const ratio = median(bareMs) / median(hubMs);
  const figures = `${median(hubMs).toFixed(2)} ms a frame of ${frame.byteLength} bytes`;
  console.log(`  ${figures}: ${Math.round(ratio * 100)} % of the bare sockets' speed`);
  if (ratio < WANTED) throw new Error(`Wanted: at least ${WANTED * 100} %`);
}

/**
 * Measures only what `send` does before it returns; the pause comes after the clock has been read.
 */
async function timeOf(send: () => void): Promise<number> {
  const start = performance.now();
  send();
  const spent = performance.now() - start;
  await sleep(PAUSE_MS);
  return spent;
}

/** The other process: as many pages at each address, which read and forget. */
async function openPages(ports: readonly string[]): Promise<void> {
  for (const port of ports) {
    for (let at = 0; at < PAGES; at++) {
      const socket = new WebSocket(`ws://127.0.0.1:${port}/ws`, { perMessageDeflate: false });
      await once(socket, 'open');
      // The bare server gets this message too, but has no handler for it and sends to every client
      // anyway.
      socket.send(encodeFrame({ kind: 'subscribe', topics: ['standings'], changesOnly: true }));
    }
  }
  process.send?.('ready');
}

// This module is also the child's program. `process.send` exists only in a process started with a
// message channel, and the arguments are then the two ports. The open sockets keep the child
// running until it is killed.
if (process.send) await openPages(process.argv.slice(2));
