// Turns drawings into pictures, in a process that ends when there is nothing more to draw: the library for it would keep
// a third of the service's memory for good.
import { type ChildProcess, fork } from 'node:child_process';
import { join } from 'node:path';

export interface Drawing {
  id: number;
  svg: string;
}
export interface Drawn {
  id: number;
  png: Uint8Array | null;
}

const IDLE_MS = 2000;

const waiting = new Map<number, PromiseWithResolvers<Buffer>>();
let painter: ChildProcess | null = null;
let rest: NodeJS.Timeout | undefined;
let lastId = 0;

/** The drawing as a PNG. */
export function rasterise(svg: string): Promise<Buffer> {
  clearTimeout(rest);
  painter ??= startPainter();
  lastId += 1;
  const answer = Promise.withResolvers<Buffer>();
  waiting.set(lastId, answer);
  painter.send({ id: lastId, svg } satisfies Drawing);
  return answer.promise;
}

function startPainter(): ChildProcess {
  const child = fork(join(import.meta.dirname, 'painterProcess.ts'), { serialization: 'advanced' });
  function end() {
    if (painter !== child) return;
    painter = null;
    for (const { reject } of waiting.values()) reject(new Error('the process that draws pictures ended'));
    waiting.clear();
  }
  child.on('message', ({ id, png }: Drawn) => {
    const answer = waiting.get(id);
    waiting.delete(id);
    if (png) answer?.resolve(Buffer.from(png));
    else answer?.reject(new Error('a picture could not be drawn'));
    if (waiting.size > 0) return;
    rest = setTimeout(() => {
      end();
      child.disconnect();
    }, IDLE_MS).unref();
  });
  child.once('error', end);
  child.once('disconnect', end);
  return child;
}
