// A full field's paints would hold up the show for seconds.
import { parentPort } from 'node:worker_threads';
import { type PaintJob, runPaintJob } from './paintJob.ts';

parentPort?.on('message', (job: PaintJob) => parentPort?.postMessage(runPaintJob(job)));
