// Looks up every driver's recent races and career, one after the other and only while nobody else needs the web data.
import { setTimeout as sleep } from 'node:timers/promises';
import type { DriverContext } from '#common/domain/live/payloads.ts';
import type { SimDataClient } from './contracts.ts';
import { readRecentRace } from './readReplies.ts';

/**
 * Works through a queue of driver ids and hands on a growing record of form and careers.
 * `noteField` fills the queue and starts `drain` unless it is running; `drain` takes the head,
 * pauses while the client has no room for background calls, and awaits `lookUp`, which removes the
 * driver once answered or given up. Drivers in `attempted` aren't queued again until `reset`,
 * which clears the state but lets a running `drain` end by itself.
 */
export interface DriverContextOptions {
  client: Pick<SimDataClient, 'backgroundRetryAfterMs' | 'getRecentRaces' | 'getCareer'>;
  onUpdate(context: Readonly<Record<number, DriverContext>>): void;
  formCount?: number;
  throttleMs?: number;
  wait?: (ms: number) => Promise<unknown>;
}

/** The operator may end a pause meanwhile. */
const LONGEST_WAIT_MS = 30_000;

export function createDriverContextResolver(options: DriverContextOptions) {
  const { client, onUpdate, formCount = 5, throttleMs = 500 } = options;
  // With `ref: false` a pending pause doesn't keep the process from ending.
  const wait = options.wait ?? ((ms: number) => sleep(ms, undefined, { ref: false }));
  let known: Readonly<Record<number, DriverContext>> = {};
  const attempted = new Set<number>();
  let queue: number[] = [];
  let running: Promise<void> | null = null;

  async function lookUp(custId: number) {
    const call = { background: true };
    const [races, career] = await Promise.all([
      client.getRecentRaces(custId, call),
      client.getCareer(custId, call),
    ]);
    if (!races.ok && !career.ok) {
      // The same driver's turn comes again.
      if (client.backgroundRetryAfterMs() > 0) return;
      // The driver stays in the queue and is asked for again after the wait. Other refusals fall
      // through and count as attempted.
      if (races.reason === 'network') return wait(LONGEST_WAIT_MS);
    }
    // A reset came in between.
    if (!queue.includes(custId)) return;
    queue = queue.filter((id) => id !== custId);
    attempted.add(custId);
    if (!races.ok && !career.ok) return;
    // A new object each time, so a context handed out earlier doesn't change. One good answer of
    // the two is enough for an entry.
    known = {
      ...known,
      [custId]: {
        ...(races.ok && { recentForm: races.data.slice(0, formCount).map(readRecentRace) }),
        ...(career.ok && { career: career.data.filter(({ starts }) => starts > 0) }),
      },
    };
    onUpdate(known);
  }

  async function drain() {
    // Reads the head anew each round, as `noteField` may have moved another driver there during a
    // wait.
    for (let custId = queue[0]; custId !== undefined; custId = queue[0]) {
      const pause = client.backgroundRetryAfterMs();
      if (pause > 0) {
        await wait(Math.min(pause, LONGEST_WAIT_MS));
        continue;
      }
      await lookUp(custId);
      if (throttleMs > 0) await wait(throttleMs);
    }
  }

  return {
    /** For every state; the driver who is on camera comes first. */
    noteField(cars: readonly { readonly custId: number }[], focusedCustId: number): void {
      for (const { custId } of cars) {
        if (custId > 0 && !attempted.has(custId) && !queue.includes(custId)) queue.push(custId);
      }
      // Above 0 means queued but not yet first: with 13 on camera, [11, 12, 13] becomes [13, 11,
      // 12].
      if (queue.indexOf(focusedCustId) > 0) {
        queue = [focusedCustId, ...queue.filter((custId) => custId !== focusedCustId)];
      }
      if (queue.length === 0 || running) return;
      running = drain().finally(() => {
        running = null;
      });
    },
    snapshot: () => known,
    reset(): void {
      queue = [];
      attempted.clear();
      known = {};
    },
    whenIdle: () => running ?? Promise.resolve(),
  };
}
