// Each car's picture takes as long as several ticks of the race.
import { parentPort } from 'node:worker_threads';
import { runWindscreenJob, type WindscreenJob } from './windscreenJob.ts';

parentPort?.on('message', async (job: WindscreenJob) => parentPort?.postMessage(await runWindscreenJob(job)));
