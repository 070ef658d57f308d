/*
 * Sets up the race stores on one shared folder and hands them to the runtime as part of its
 * options. What earlier runs left is read here, except for the laps: their log is opened once a
 * live session is known.
 */
import type { Log } from '../../lib/log.ts';
import type { AppRuntimeOptions } from '../../runtime/contracts.ts';
import { ShowcallerBestsStore } from '../showcaller/bestsStore.ts';
import { FinishReportStore } from './finishReportStore.ts';
import { LapLog } from './lapLog.ts';
import { LapRecorder } from './lapRecorder.ts';
import { openOnAirMemory } from './onAirMemory.ts';
import { PendingFinishStore } from './pendingFinishStore.ts';
import { openRaceListStore } from './raceListStore.ts';
import { openRaceMemory } from './raceMemoryStore.ts';

/** What the runtime keeps of each event, so that a restart in the middle of a race loses nothing. */
export async function openRaceStores(folder: string, log: Pick<Log, 'warn'>) {
  // The awaits run one after another, and one that rejects fails the whole start.
  // `subsessionFinishes` is the loaded list, not its store.
  return {
    reportStore: new FinishReportStore(folder, log),
    lapRecorder: new LapRecorder(new LapLog(folder, log)),
    raceMemory: await openRaceMemory(folder, log),
    onAirMemory: await openOnAirMemory(folder, log),
    raceLists: await openRaceListStore(folder, log),
    showcallerBests: await ShowcallerBestsStore.open(folder, log),
    subsessionFinishes: await new PendingFinishStore(folder, log).load(),
  } satisfies Partial<AppRuntimeOptions>;
}
