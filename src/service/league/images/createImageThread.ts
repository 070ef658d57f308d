import type { Worker } from 'node:worker_threads';

export type Failed = { ok: false; error: string };

export interface ImageThreadOptions {
  spawn(): Worker;
  timeoutMs?: number;
}

const TIMEOUT_MS = 20_000;
/** An idle thread keeps the memory of some paints, which the simulator can use better. */
const IDLE_MS = 10_000;

/** Does one job after the other on a thread of its own, and never rejects. A thread that hangs or dies is replaced for the next job. */
export function createImageThread<Job, Result extends { ok: boolean }>({
  spawn,
  timeoutMs = TIMEOUT_MS,
}: ImageThreadOptions): (job: Job) => Promise<Result | Failed> {
  let worker: Worker | null = null;
  let last: Promise<unknown> = Promise.resolve();
  let idle: NodeJS.Timeout | undefined;

  function start(): Worker {
    const started = spawn();
    started.unref();
    const forget = () => {
      if (worker === started) worker = null;
    };
    started.on('error', forget);
    started.on('exit', forget);
    return started;
  }

  function end() {
    void worker?.terminate();
    worker = null;
  }

  function run(job: Job): Promise<Result | Failed> {
    return new Promise((resolve) => {
      clearTimeout(idle);
      worker ??= start();
      const current = worker;
      const settle = (result: Result | Failed) => {
        clearTimeout(timer);
        current.off('message', settle);
        current.off('exit', lose);
        idle = setTimeout(end, IDLE_MS).unref();
        resolve(result);
      };
      const lose = () => settle({ ok: false, error: 'WORKER_EXIT' });
      const timer = setTimeout(() => {
        if (worker === current) worker = null;
        settle({ ok: false, error: 'TIMEOUT' });
        void current.terminate();
      }, timeoutMs);
      current.on('message', settle);
      current.on('exit', lose);
      current.postMessage(job);
    });
  }

  return (job) => {
    const result = last
      .then(() => run(job))
      .catch((error): Failed => ({ ok: false, error: `WORKER_EXIT: ${error}` }));
    last = result;
    return result;
  };
}
