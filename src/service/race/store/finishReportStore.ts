// Keeps the finish of each race until its report is saved, and for a while longer.
import { join } from 'node:path';
import * as v from 'valibot';
import type { FrozenReport, ReportKey } from '#common/domain/bridge/reports.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { createFileQueue, type FileQueue } from '../../lib/fileQueue.ts';
import { newestFirst, prepareFolder, pruneFiles, readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import { KEPT_FILES, REPORT_CARS } from './constants.ts';

const VERSION = 1;
const PREFIX = 'report-';
const reportFiles = /^report-\d+-\d+\.json$/;

interface ReportFile extends ReportKey {
  version: number;
  status: FrozenReport['status'];
  /** The operator has saved this report. */
  saved?: boolean;
  /** Wall clock, milliseconds. Absent in reports of earlier versions. */
  capturedAt?: number;
  snapshot: Omit<FrozenReport, 'subSessionId' | 'sessionNum' | 'status'>;
  /** Who drove, as the simulator names them: a league may take back what it has told. */
  drivers?: Pick<SimCar, 'carIdx' | 'driverName' | 'team' | 'country' | 'teamDrivers'>[];
}

export class FinishReportStore {
  readonly #folder: string;
  readonly #queue: FileQueue;
  readonly #now: () => number;
  /** The race may still be running out when its report is discarded. */
  readonly #discarded = new Set<string>();
  /** Paths of the reports that nobody has saved or discarded. */
  readonly #pending = new Set<string>();

  constructor(folder: string, log: Pick<Log, 'warn'>, now: () => number = Date.now) {
    this.#folder = folder;
    this.#now = now;
    this.#queue = createFileQueue(log, 'finish-report');
    void this.#queue(() => prepareFolder(folder, PREFIX), undefined);
    void this.pendingKeys().then((keys) => {
      for (const key of keys) this.#pending.add(this.#path(key));
    });
  }

  /** Whether the operator still has to decide on a report. */
  get hasPending(): boolean {
    return this.#pending.size > 0;
  }

  /** Takes the place of the session's earlier report. Offline sessions have none. `simCars`: before any league named them. */
  capture(report: FrozenReport | null, simCars: readonly SimCar[] = []): void {
    if (!report || !(report.subSessionId > 0)) return;
    const { subSessionId, sessionNum, status, ...snapshot } = report;
    const path = this.#path({ subSessionId, sessionNum });
    if (this.#discarded.has(path)) return;
    void this.#queue(async () => {
      const saved = (await readChecked(path, isReportFile))?.saved ?? false;
      if (!saved) this.#pending.add(path);
      const cars = snapshot.cars.slice(0, REPORT_CARS);
      await write(path, {
        version: VERSION,
        subSessionId,
        sessionNum,
        status,
        saved,
        capturedAt: this.#now(),
        snapshot: { ...snapshot, cars },
        drivers: simCars.map(({ carIdx, driverName, team, country, teamDrivers }) => ({
          carIdx,
          driverName,
          team,
          country,
          teamDrivers,
        })),
      });
      await pruneFiles(this.#folder, PREFIX, KEPT_FILES);
    }, undefined);
  }

  /** Reports that are neither saved nor discarded, the newest first. */
  async pendingKeys(): Promise<ReportKey[]> {
    const paths = await this.#queue(() => newestFirst(this.#folder, reportFiles), []);
    // Each on its own: one that can't be read must not hide the others.
    const files = await Promise.all(
      paths.map((path) => this.#queue(() => readChecked(path, isReportFile), null)),
    );
    return files.flatMap((file) =>
      file && !file.saved ? [{ subSessionId: file.subSessionId, sessionNum: file.sessionNum }] : [],
    );
  }

  get(subSessionId: number, sessionNum: number): Promise<FrozenReport | null> {
    return this.#queue(async () => {
      const file = await readChecked(this.#path({ subSessionId, sessionNum }), isReportFile);
      return file && reportOf(file);
    }, null);
  }

  /** How the last race of a league ended that was seen here. */
  latest(dataScope: string): Promise<FrozenReport | null> {
    return this.#queue(async () => {
      const paths = await newestFirst(this.#folder, reportFiles);
      const files = await Promise.all(paths.map((path) => readChecked(path, isReportFile)));
      // Whoever saves an old report writes its file anew.
      const [last] = files
        .filter((file) => file !== null)
        .filter(({ snapshot }) => (snapshot.dataScope ?? dataScope) === dataScope)
        .sort((a, b) => (b.capturedAt ?? 0) - (a.capturedAt ?? 0));
      return last ? reportOf(last) : null;
    }, null);
  }

  /** The report is no longer pending, but stays readable. */
  markSaved(subSessionId: number, sessionNum: number): Promise<void> {
    const path = this.#path({ subSessionId, sessionNum });
    this.#pending.delete(path);
    return this.#queue(async () => {
      const file = await readChecked(path, isReportFile);
      if (file) await write(path, { ...file, saved: true });
    }, undefined);
  }

  discard(subSessionId: number, sessionNum: number): Promise<void> {
    const path = this.#path({ subSessionId, sessionNum });
    this.#discarded.add(path);
    this.#pending.delete(path);
    return this.#queue(() => removeFile(path), undefined);
  }

  /** Names the drivers of all reports as the simulator does. */
  forgetLeagues(): Promise<void> {
    return this.#queue(async () => {
      for (const path of await newestFirst(this.#folder, reportFiles)) {
        const file = await readChecked(path, isReportFile);
        if (!file?.drivers) continue;
        const drivers = new Map(file.drivers.map((driver) => [driver.carIdx, driver]));
        // No simulator knows where a driver lives.
        const cars = file.snapshot.cars.map(({ hometown: _, ...car }) => ({
          ...car,
          ...drivers.get(car.carIdx),
        }));
        // What race control did names drivers as well, who may not sit in their cars any more.
        const { rulings: _, ...snapshot } = file.snapshot;
        await write(path, { ...file, snapshot: { ...snapshot, cars } });
      }
    }, undefined);
  }

  /** Resolves once everything captured is on disk. */
  dispose(): Promise<void> {
    return this.#queue(async () => {}, undefined);
  }

  #path({ subSessionId, sessionNum }: ReportKey): string {
    return join(this.#folder, `${PREFIX}${subSessionId}-${sessionNum}.json`);
  }
}

function reportOf({ subSessionId, sessionNum, status, snapshot }: ReportFile): FrozenReport {
  return { subSessionId, sessionNum, status, ...snapshot };
}

function write(path: string, file: ReportFile): Promise<void> {
  return writeFileAtomic(path, JSON.stringify(file), `${path}.tmp`);
}

const car = v.looseObject({ carIdx: v.number(), position: v.number(), classPosition: v.number() });

const reportSchema = v.looseObject({
  version: v.literal(VERSION),
  subSessionId: v.number(),
  sessionNum: v.number(),
  status: v.picklist(['provisional', 'final']),
  saved: v.optional(v.boolean()),
  capturedAt: v.optional(v.number()),
  snapshot: v.looseObject({
    trackName: v.string(),
    seriesName: v.nullable(v.string()),
    sessionKind: v.string(),
    isTimedSession: v.boolean(),
    sessionLapsTotal: v.nullable(v.number()),
    cautionCount: v.nullable(v.number()),
    airTempC: v.nullable(v.number()),
    trackTempC: v.nullable(v.number()),
    trackWetness: v.number(),
    cars: v.pipe(v.array(car), v.maxLength(REPORT_CARS)),
  }),
});

function isReportFile(value: unknown): value is ReportFile {
  return v.is(reportSchema, value);
}
