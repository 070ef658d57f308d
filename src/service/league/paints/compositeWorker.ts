// Decoding and packing a paint takes too long for the thread that serves the show.
import { parentPort } from 'node:worker_threads';
import { type CompositeJob, runCompositeJob } from './compositeJob.ts';

parentPort?.on('message', async (job: CompositeJob) => parentPort?.postMessage(await runCompositeJob(job)));
