/*
 * Runs composite jobs on a worker thread, by giving the general image thread a way to start the
 * composite worker; options come last, so a caller can replace even that.
 */
import { Worker } from 'node:worker_threads';
import { createImageThread, type ImageThreadOptions } from '../images/createImageThread.ts';
import type { CompositeJob, CompositeResult } from './compositeJob.ts';

export type RunComposite = (job: CompositeJob) => Promise<CompositeResult>;

const spawn = () => new Worker(new URL('./compositeWorker.ts', import.meta.url));

export function createCompositeThread(options: Partial<ImageThreadOptions> = {}): RunComposite {
  return createImageThread<CompositeJob, CompositeResult>({ spawn, ...options });
}
