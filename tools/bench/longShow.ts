// A show as long as one likes: QOR_BENCH_SEC=600 npm run bench -- longShow
import { setTimeout as sleep } from 'node:timers/promises';
import { WebSocket } from 'ws';
import { decodeFrames, encodeFrame } from '#common/domain/live/codec.ts';
import { TOPICS_AT_ONCE } from '#common/domain/live/hubMessages.ts';
import {
  type TopicChanges,
  type TopicEnvelope,
  type TopicPayloads,
  topics,
} from '#common/domain/live/payloads.ts';
import { withChanges } from '#common/lib/changes.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { median } from '../median.ts';
import { percentOfCore, usageIn, usageMeter } from '../serviceUsage.ts';

/**
 * A missing, unreadable or zero setting gives 30 seconds; a setting of 5 is raised to 20.
 */
const seconds = Math.max(20, Number(process.env.QOR_BENCH_SEC) || 30);
export const name = `${seconds} s of a race of 60 cars on 50 pages, five of which stop reading now and then`;

const OVERLAYS = 30;
const PREVIEWS = 15;
const SLEEPERS = 5;
/** Long enough that some lose their connection, as a page of a frozen computer does. */
const ASLEEP_MS = [5_000, 20_000, 40_000];
const CHANGE_EVERY_MS = 2_000;
/** For the last change to reach a page that has just woken up. */
const SETTLE_MS = 15_000;
const MOST_GROWTH = 1.25;

/**
 * Belongs to the page and not to a connection, so the counts go on when a page connects again.
 */
interface Page {
  frames: number;
  bytes: number;
  connections: number;
  /** Of the operator's tables, which are sent only when they change. */
  revision: number;
  /**
   * Gaps in the sequence numbers, counted within one connection.
   */
  missed: number;
}

export async function run(): Promise<void> {
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '60', QOR_MOCK_START: 'green', ...usageMeter },
  });
  const until = Date.now() + seconds * 1000;
  const open = (src: string, isSleeper = false) => openPage(system.port, src, isSleeper ? until : 0);
  const steady = [
    ...Array.from({ length: OVERLAYS }, () => open('obs-overlay&overlay=leaderboard')),
    ...Array.from({ length: PREVIEWS }, () => open('preview')),
  ];
  const sleepers = Array.from({ length: SLEEPERS }, () => open('obs-program', true));

  let revision = 0;
  // One change at a time: the next one needs the revision that this one leaves behind.
  while (Date.now() < until) {
    revision = await changeTables(system.url, revision);
    await sleep(CHANGE_EVERY_MS);
  }
  // Taken before the quiet time, so that the processor figure covers the changes alone. Memory is
  // read again after it.
  const usage = usageIn(system.output);
  await sleep(SETTLE_MS);
  const memory = usageIn(system.output).map(({ megabytes }) => megabytes);
  await system.stop();

  const pages = [...steady, ...sleepers];
  // Sleepers count here as well: however long they slept, they must have caught up by now.
  const behind = pages.filter((page) => page.revision !== revision).length;
  // Sleepers are left out, as they may fall behind while they do not read.
  const missed = steady.reduce((sum, page) => sum + page.missed, 0);
  const sent = steady.reduce((sum, page) => sum + page.bytes, 0) / steady.length / seconds / 1024;
  // The race itself fills its histories in the first minute.
  const part = Math.floor(memory.length / 3);
  // Of 90 readings, numbers 30 to 59 give the early median and 60 to 89 the late one; the first
  // third is ignored.
  const [early, late] = [median(memory.slice(part, 2 * part)), median(memory.slice(-part))];
  console.log(`  each page: ${sent.toFixed(0)} KB a second; tables changed to revision ${revision}`);
  console.log(`  pages without the last change: ${behind}; changes missed by steady pages: ${missed}`);
  console.log(`  connections of the sleepers: ${sleepers.map((page) => page.connections).join(', ')}`);
  const busy = percentOfCore(usage[Math.floor(usage.length / 2)], usage.at(-1));
  console.log(`  processor: ${busy.toFixed(1)} % of one core in the second half`);
  console.log(`  memory: ${early.toFixed(0)} MB in the middle, ${late.toFixed(0)} MB at the end`);
  // From 100 MB in the middle, up to 125 MB at the end is allowed.
  if (behind > 0 || missed > 0 || late > MOST_GROWTH * early) process.exitCode = 1;
}

/** Reads all topics, and comes back when the connection is lost. `sleepUntil`: 0 for a page that never sleeps. */
function openPage(port: number, src: string, sleepUntil: number): Page {
  const page: Page = { frames: 0, bytes: 0, connections: 0, revision: 0, missed: 0 };
  function connect() {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/ws?src=${src}`, { perMessageDeflate: false });
    // Both start afresh with each connection, so what was sent while the page was away is not
    // taken for a missed change.
    let lastSeq = 0;
    let tables: TopicPayloads['customData'] | undefined;
    socket.on('open', () => {
      page.connections += 1;
      // Split up so that no message asks for more than TOPICS_AT_ONCE topics.
      for (let first = 0; first < topics.length; first += TOPICS_AT_ONCE) {
        const some = topics.slice(first, first + TOPICS_AT_ONCE);
        socket.send(encodeFrame({ kind: 'subscribe', topics: some, changesOnly: true }));
      }
      // Each connection gets a loop of its own, which ends when its socket is no longer open.
      if (sleepUntil > 0) void sleepNowAndThen(socket, sleepUntil);
    });
    socket.on('message', (frame: Buffer) => {
      page.frames += 1;
      page.bytes += frame.length;
      // Most need not be decoded. Topics that are due together come together.
      if (!frame.includes('customData')) return;
      for (const envelope of decodeFrames(frame) as (TopicEnvelope<'customData'> | TopicChanges)[]) {
        if (envelope.topic !== 'customData') continue;
        const { seq } = envelope;
        // Changes build on the tables held so far; a full payload replaces them. The order of
        // arrival therefore matters.
        tables = 'changes' in envelope ? withChanges(tables, envelope.changes) : envelope.payload;
        // After 5, a 6 is fine and a 7 counts as one gap. The first envelope of a connection has
        // nothing to be compared with.
        if (lastSeq > 0 && seq > lastSeq + 1) page.missed += 1;
        lastSeq = seq;
        page.revision = tables?.revision ?? 0;
      }
    });
    // An error event without a listener would end the process. The close event that follows it
    // starts the next attempt.
    socket.on('error', () => {});
    // The timer does not keep the process alive, so pages still trying to connect cannot hold up
    // its end.
    socket.on('close', () => void setTimeout(connect, 500).unref());
  }
  connect();
  return page;
}

/**
 * Reads for three to eight seconds, then stops reading for a while. The sleep is cut off at
 * `until`, and a last round that began just before it ends at most about eight seconds later,
 * within the settling time.
 */
async function sleepNowAndThen(socket: WebSocket, until: number): Promise<void> {
  while (socket.readyState === socket.OPEN && Date.now() < until) {
    await sleep(3000 + 5000 * Math.random());
    socket.pause();
    const ms = ASLEEP_MS[Math.floor(Math.random() * ASLEEP_MS.length)] ?? 0;
    await sleep(Math.min(ms, Math.max(0, until - Date.now())));
    socket.resume();
  }
}

/** Answers the revision that is on air then. */
async function changeTables(url: string, revision: number): Promise<number> {
  const change = async (action: object) => {
    const response = await fetch(`${url}api/editor/custom-data`, {
      method: 'POST',
      body: JSON.stringify(action),
    });
    const answer = await response.json();
    if (!answer.ok) throw new Error(`The tables did not change: ${answer.error}`);
  };
  // The revision in the name makes every table differ from the one before.
  const table = { id: 'cd-a', name: `Table ${revision}`, scope: 'driver', fields: [], rows: {} };
  await change({ type: 'stage', expectedRevision: revision, collections: [table] });
  // Staging raises the revision by one and committing by one more: from 4, the commit expects 5
  // and the answer is 6. A refused step throws and ends the run.
  await change({ type: 'commit', expectedRevision: revision + 1 });
  return revision + 2;
}
