// The event of a simulator that numbers none: it is numbered here, and the results of its sessions are kept here.
import { isPlaced, type SessionKind } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { areAllLapsTold } from '#common/race/laps.ts';
import { isHome } from '#common/race/raceStates.ts';
import type { Log } from '../../lib/log.ts';
import type { SavedFindings, WorkerStateSnapshot } from '../snapshot/savedState.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { RawCar, RawFrame, RawResultBlock, RawResultRow } from '../types.ts';
import { SessionClock } from './sessionClock.ts';

export interface OwnSession {
  name: string;
  kind: SessionKind;
}

export interface OwnEventOptions {
  /** Numbers of events begin there, far from those of other simulators. */
  firstId: number;
  trackId: number;
  session: OwnSession;
  restore: WorkerStateSnapshot | null;
  log: Pick<Log, 'debug'>;
  /** How long the session has run, where the simulator tells it to whoever joins late. */
  ranSec?: number;
  /** Wall clock, in ms. */
  now: number;
}

/** After a longer pause another event has begun. */
const RESUME_MS = 10 * 60_000;
/** A simulator's clock that has fallen by more belongs to another run of the session. */
const FELL_SEC = 2;
/** No lap is shorter: until then a car has ended one at most. */
const TABLE_MS = 45_000;

export class OwnEvent {
  readonly builder: SnapshotBuilder;
  readonly subSessionId: number;
  readonly trackId: number;
  clock = new SessionClock();
  /** Of before a restart. */
  readonly found: SavedFindings;
  /** What is to be saved with the event. */
  findings: () => SavedFindings = () => ({});
  /** Lists stay the same objects until they change. */
  #blocks: RawResultBlock[];
  #qualifying: RawFrame['qualifying'] = [];
  readonly #seats: Map<string, number>;
  #state: SimState | null = null;

  constructor({ firstId, trackId, session, restore, log, now, ranSec }: OwnEventOptions) {
    this.trackId = trackId;
    const known = restore?.own;
    const isSame = known?.trackId === trackId && Math.abs(now - known.savedAtMs) < RESUME_MS;
    const saved = isSame && restore ? restore : null;
    const running = saved ? known?.blocks.at(-1) : undefined;
    this.subSessionId = saved?.subSessionId ?? firstId + (Math.floor(now / 1000) % 10_000_000);
    this.builder = new SnapshotBuilder({ log, useOfficialRows: false, hasOwnResults: true, restore: saved });
    this.#seats = new Map(saved ? known?.seats : []);
    this.#blocks = (saved && known?.blocks) || [];
    const isSameSession = running?.name === session.name;
    const isRunAgain = isSameSession && (ranSec ?? Infinity) < (known?.ranSec ?? -Infinity) - FELL_SEC;
    if (saved && known && isSameSession && !isRunAgain) {
      this.clock = new SessionClock(saved.sessionTimeSec + Math.max(0, now - known.savedAtMs) / 1000);
      this.#keepQualifying();
      this.found = { ...known, ...(now - known.savedAtMs > TABLE_MS && { table: undefined }) };
    } else {
      this.found = { learnt: saved ? known?.learnt : undefined };
      this.beginSession(session, { isAgain: isRunAgain && running?.rows.length === 0, ranSec });
    }
  }

  get sessionNum(): number {
    return this.#blocks.at(-1)?.sessionNum ?? 0;
  }

  /** A session that is run again leaves no results of its first run. */
  beginSession({ name, kind }: OwnSession, { isAgain = false, ranSec = 0 } = {}): void {
    if (!isAgain) this.keepResults();
    const before = isAgain ? this.#blocks.slice(0, -1) : this.#blocks;
    const sessionNum = this.#blocks.length > 0 ? this.sessionNum + 1 : 0;
    this.#blocks = [...before, { sessionNum, name, subType: '', kind, warmup: false, rows: [] }];
    this.#keepQualifying();
    this.clock = new SessionClock(Math.max(0, ranSec));
    this.#state = null;
  }

  /** Small numbers in the order of appearance; a car keeps its own for the event. */
  readonly carIdxOf = (key: string): number => {
    const carIdx = this.#seats.get(key) ?? this.#seats.size;
    this.#seats.set(key, carIdx);
    return carIdx;
  };

  /** The running session's table as its cars stand now. */
  keepResults(): void {
    const running = this.#blocks.at(-1);
    if (!running || !this.#state) return;
    const { cars, racePhase } = this.#state;
    // Lap times decide it: without them nobody knows who was in front, nor who starts there.
    if (running.kind !== 'race' && !areAllLapsTold(cars)) return;
    const isRaceOver = running.kind === 'race' && racePhase === 'cooldown';
    const rows = cars.map((car) => resultRow(car, isRaceOver)).sort((a, b) => a.position - b.position);
    this.#blocks = [...this.#blocks.slice(0, -1), { ...running, rows }];
  }

  build(state: Partial<SimState>, cars: RawCar[]): SimState {
    const running = this.#blocks.at(-1);
    const built = this.builder.build({
      state: {
        ...state,
        sessionTime: this.clock.sec,
        sessionNum: this.sessionNum,
        subSessionId: this.subSessionId,
        trackId: this.trackId,
        sessionKind: running?.kind ?? 'unknown',
      },
      sessionName: running?.name ?? '',
      sessionSubType: '',
      blocks: this.#blocks,
      qualifying: this.#qualifying,
      simStats: null,
      cars,
    });
    const before = this.#state;
    // Back after the race, the first reading can have places of before: the finish is known a moment later.
    const isFinishNew = !before?.cars[0]?.finish && !!built.cars[0]?.finish;
    const isOver = built.racePhase === 'cooldown' && (before?.racePhase !== 'cooldown' || isFinishNew);
    if (built.replay.state === 'live') this.#state = built;
    if (isOver) this.keepResults();
    return built;
  }

  save(now: number): WorkerStateSnapshot | null {
    const saved = this.builder.save();
    if (!saved) return null;
    const { trackId, clock } = this;
    const own = {
      ...this.findings(),
      ...{ trackId, savedAtMs: now, blocks: this.#blocks, seats: [...this.#seats] },
    };
    // Some simulators start their clock anew at the green.
    const isUnderWay = this.#state !== null && this.#state.racePhase !== 'pre';
    return { ...saved, own: { ...own, ...(isUnderWay && { ranSec: clock.sec - clock.aheadSec }) } };
  }

  #keepQualifying(): void {
    const rows = this.#blocks.findLast(({ kind, rows }) => kind === 'qualifying' && rows.length > 0)?.rows;
    this.#qualifying = (rows ?? []).map(({ carIdx, position, classPosition, bestLapTimeSec }) => ({
      carIdx,
      place: position,
      classPlace: classPosition,
      bestSec: bestLapTimeSec,
    }));
  }
}

function resultRow(car: SimCar, isRaceOver: boolean): RawResultRow {
  const { carIdx, carNumber, driverName, classId, className, classColor } = car;
  // Without a finish the gap of a car on its cool-down lap, or in the pits, says nothing about the race.
  const gapSec = isRaceOver && !car.finish && car.position !== 1 ? null : car.gapToLeaderSec;
  return {
    carIdx,
    carNumber,
    driverName,
    classId,
    className,
    classColor,
    position: isPlaced(car.position) ? car.position : 0,
    classPosition: isPlaced(car.classPosition) ? car.classPosition : 0,
    ...(car.team !== null && { teamName: car.team }),
    ...(car.country !== null && { country: car.country }),
    lapsComplete: car.lapsCompleted,
    bestLapTimeSec: car.bestLapTimeSec,
    lastSec: car.lastLapTimeSec,
    ...(car.lastLapDeleted && { lastLapDeleted: true }),
    bestLapNum: car.bestLapNum,
    timeSec: car.finish?.gapToWinnerSec ?? gapSec,
    dsq: false,
    // Who leaves after his own finish has finished.
    disconnected: car.trackLoc === 'not-in-world' && !isHome(car),
  };
}
