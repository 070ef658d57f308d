// Makes every snapshot. The sources only read and translate, so the simulated race runs the code of a real one.
import { isUnderCaution } from '#common/domain/enums.ts';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import type { GridInvert } from '#common/domain/scene/grid.ts';
import { isBeforeStart, isUnderWay } from '#common/race/raceStates.ts';
import { fieldSectorBests, sectorTone } from '#common/race/sectorBests.ts';
import type { Log } from '../../lib/log.ts';
import { CLOCK_RESTART_SEC, GAP_HOLD_MS, SPEEDING_UP_SEC } from '../constants.ts';
import { PLACE_LAG_SEC } from '../derive/constants.ts';
import { followRacing, stepFinishLine, stillRacing } from '../derive/finishLine.ts';
import { applyFinishOrder } from '../derive/finishOrder.ts';
import { computeGaps } from '../derive/gaps.ts';
import { holdGaps } from '../derive/holdGaps.ts';
import { type Crossing, isTimeless } from '../derive/lineWatch.ts';
import { liveSessionResults } from '../derive/liveResults.ts';
import { orderGaps } from '../derive/orderGaps.ts';
import { placeNewBests } from '../derive/placeNewBests.ts';
import type { RepairReport } from '../derive/positionRepair.ts';
import { stepScheduledLaps } from '../derive/scheduledLaps.ts';
import { isHeatEventName, parseSessionName } from '../derive/sessionNames.ts';
import { inStartWindow } from '../derive/startWindow.ts';
import { keepPlaces } from '../derive/unseenFinishes.ts';
import type { RawFrame, RawResultBlock, RawResultRow } from '../types.ts';
import { buildCar, buildReplayCar, type CarTick } from './buildCar.ts';
import { newCarMemory } from './carMemory.ts';
import { followDrivers } from './followDrivers.ts';
import { stepGrid, unplacedGrid } from './gridTracker.ts';
import {
  type EventMemory,
  memoryOf,
  newEventMemory,
  newSessionMemory,
  type SessionMemory,
} from './memory.ts';
import { assignPlaces, orderByRoad, type PlaceInput, settlePlaces } from './order.ts';
import { withOrderBehindReplay } from './orderBehindReplay.ts';
import { countPlacesLost } from './pitTracker.ts';
import {
  homeTimesOf,
  officialRowsOf,
  retiredIn,
  roundResultsOf,
  sessionResultsOf,
  simRaceStatsOf,
  withFinishes,
  withLapDrivers,
} from './results.ts';
import { restoreEvent, restoreSession, saveState, type WorkerStateSnapshot } from './savedState.ts';

type Inversion = { heat: GridInvert; feature: GridInvert };

export interface SnapshotBuilderOptions {
  log: Pick<Log, 'debug'>;
  /** False: the finish order comes from line crossings alone. */
  useOfficialRows?: boolean;
  /** The results are made of these very snapshots, so they tell nothing of what went unseen. */
  hasOwnResults?: boolean;
  /** Saved before a restart; it counts only for the event that it was saved in. */
  restore?: WorkerStateSnapshot | null;
}

interface Tick {
  event: EventMemory;
  session: SessionMemory;
  state: SimState;
  frame: RawFrame;
  /** No replay is playing: only then may the memory change. */
  isLive: boolean;
  /**
   * By car index, how far past 1 the lap fraction of a car has run. Made once for each frame, so
   * that settling the places and following the finish work with the same numbers.
   */
  lineFolds: ReadonlyMap<number, number>;
}

/**
 * One shared empty list instead of a new one each time: the row tables are rebuilt only when the
 * list itself is another one, so a session without results must give the same empty list on every
 * frame.
 */
const noRows: readonly RawResultRow[] = [];
const noOfficialRows = officialRowsOf(noRows);

export class SnapshotBuilder {
  readonly #log: Pick<Log, 'debug'>;
  readonly #useOfficialRows: boolean;
  readonly #hasOwnResults: boolean;
  /**
   * Cleared as soon as a session has taken it over, so it is restored once at most. Until then it
   * waits, even while frames of other sessions or events come in.
   */
  #saved: WorkerStateSnapshot | null;
  /**
   * Raised on the tick that locks the grid or finds the winner, lowered by save().
   */
  #saveDue = false;
  #liveOrder = false;
  #gridInvert: Inversion = { heat: 'auto', feature: 'auto' };
  /**
   * Counts only while its subSessionId is that of the running event; #stepGrid passes null
   * otherwise.
   */
  #gridInvertApi: (Inversion & { subSessionId: number }) | null = null;
  #event: EventMemory | null = null;
  #session: SessionMemory | null = null;

  /** The lists that the tables below were made from; sources keep them until the simulator's results change. */
  #blocks: readonly RawResultBlock[] | null = null;
  /**
   * Compared by identity, not by content: a source has to hand over a new list for a change to be
   * noticed.
   */
  #qualifying: RawFrame['qualifying'] | null = null;
  #rows: readonly RawResultRow[] = noRows;
  /** With whoever drove their laps. */
  #named: Record<'results' | 'told', SessionResult[] | null> = { results: null, told: null };
  #rowsByCar = new Map<number, RawResultRow>();
  #resultRows = officialRowsOf(noRows);

  constructor(options: SnapshotBuilderOptions) {
    const { log, useOfficialRows = true, hasOwnResults = false, restore = null } = options;
    this.#log = log;
    this.#useOfficialRows = useOfficialRows;
    this.#hasOwnResults = hasOwnResults;
    this.#saved = restore;
  }

  /**
   * Takes effect with the next frame, and only where a live race is put in road order.
   */
  setLiveOrder(on: boolean): void {
    this.#liveOrder = on;
  }

  setGridInvert(invert: Inversion): void {
    this.#gridInvert = invert;
  }

  setGridInvertApi(value: (Inversion & { subSessionId: number }) | null): void {
    this.#gridInvertApi = value;
  }

  /** The grid was locked or the race was won since the last save: too much to lose. */
  get isSaveDue(): boolean {
    return this.#saveDue;
  }

  /** What a new builder needs to go on in this event; null before the first frame. */
  save(): WorkerStateSnapshot | null {
    // Lowered even if there is nothing to save yet, so whoever calls this has to store what it
    // returns.
    this.#saveDue = false;
    return this.#event && this.#session && saveState(this.#event, this.#session);
  }

  /** A new state each time, which nobody changes afterwards. */
  build(frame: RawFrame): SimState {
    // The defaults go in first, so that fields the frame leaves out still have a value. The copy
    // is shallow: the frame's own state object keeps its fields, but nested objects are shared
    // with it.
    const state: SimState = Object.assign(emptySimState(), frame.state);
    state.roundLabel = parseSessionName(frame.sessionName, frame.sessionSubType, true);
    const isLive = state.replay.state === 'live';
    // The order of these steps matters. The event comes first because its epoch is part of the
    // session key, and the session comes before the results because a new session makes
    // #followResults read its lists again.
    const event = this.#followEvent(state, isLive);
    const session = this.#followSession(event, state, frame, isLive);
    followDrivers(event, session, frame.cars, state.teamRacing);
    this.#followResults(event, session, state, frame);

    const tick: Tick = { event, session, state, frame, isLive, lineFolds: lineFoldsOf(frame) };
    const cars = this.#buildCars(tick);
    if (isLive) judgeLapSectors(session, cars);
    if (isLive) this.#stepGrid(tick, cars);
    const placed = this.#placeCars(tick, cars);
    // Has to come after the places are known and before #followFinish, which steps the same finish
    // memory.
    if (isLive && state.sessionKind === 'race') followRacing(session.finish, placed);
    this.#measureGaps(tick, placed);
    state.cars = [...this.#followFinish(tick, placed)];
    // As late as this because the steps above compare with the last live tick: its race phase,
    // places and class pace. It still comes before #addRecords, which publishes the session
    // results that are updated here.
    if (isLive) this.#remember(session, state);
    this.#addRecords(tick);
    return state;
  }

  #followEvent(state: SimState, isLive: boolean): EventMemory {
    const { subSessionId, trackId, seriesId, sessionNum, sessionTime } = state;
    // True only within one session number, as another session has its own clock. Small steps back
    // are tolerated: after a clock of 600 the time must be below 600 - CLOCK_RESTART_SEC. In a
    // replay the time jumps freely, so it never counts there.
    const clockFellFrom = (num: number | undefined, clock: number) =>
      isLive && num === sessionNum && sessionTime < clock - CLOCK_RESTART_SEC;
    const event = this.#event;
    // Also true on the first frame, when there is no event yet. The session of the event before
    // stays in #session for now; its key no longer fits, so #followSession replaces it.
    if (event?.subSessionId !== subSessionId) {
      const begun = newEventMemory(subSessionId, trackId, seriesId);
      this.#event = begun;
      const saved = this.#saved;
      if (saved?.subSessionId !== subSessionId) return begun;
      restoreEvent(begun, saved);
      if (clockFellFrom(saved.liveSessionNum, saved.sessionTimeSec)) begun.epoch += 1;
      return begun;
    }
    // The session's clock is written on live ticks only, so times seen in a replay are never
    // compared with. Without a session its number is undefined, which equals no session number,
    // and the clock has not fallen.
    const clockFell = clockFellFrom(this.#session?.sessionNum, this.#session?.clock ?? 0);
    // Offline every event has the number 0.
    const isElsewhere = subSessionId === 0 && (trackId !== event.trackId || seriesId !== event.seriesId);
    if (!clockFell && !isElsewhere) return event;
    // In another offline event nothing of the old one counts. If only the clock fell it is the
    // same event begun again, and what is known of it is kept. The epoch rises either way: a key
    // such as 0:3:0 becomes 0:4:0, so the session starts afresh although its numbers are the same.
    const before = isElsewhere ? newEventMemory(subSessionId, trackId, seriesId) : event;
    this.#event = { ...before, epoch: event.epoch + 1 };
    return this.#event;
  }

  #followSession(event: EventMemory, state: SimState, frame: RawFrame, isLive: boolean): SessionMemory {
    const { sessionNum, subSessionId, sessionTime } = state;
    // Event, epoch and session number together: if any of them changes, the whole session memory
    // is replaced.
    const key = `${subSessionId}:${event.epoch}:${sessionNum}`;
    // A winner is remembered, yet the race is before its start again: the memory of the finished
    // run must not decide the new one, even if the key is still the same.
    const isRunAgain = isLive && state.racePhase === 'pre' && this.#session?.finish.winner;
    if (this.#session?.key === key && !isRunAgain) return this.#session;
    const left = this.#session;
    // Only a session of this same event and epoch may leave its finish behind; after a restart the
    // same session number means another run. The colon at the end keeps epoch 1 from matching
    // epoch 10.
    if (!isRunAgain && left?.key.startsWith(`${subSessionId}:${event.epoch}:`)) {
      // The event outlives the session memory, which is replaced below. Later result lists are
      // completed from the event by withFinishes.
      event.homeAt.set(left.sessionNum, homeTimesOf(left.finish));
      event.retired.set(left.sessionNum, retiredIn(left.finish));
    }
    const session = newSessionMemory(key, sessionNum);
    this.#session = session;
    // Forgotten so that #followResults works through the lists again even if the source still
    // hands over the same ones: the results depend on the session number, and a new event has no
    // qualifying yet. #rows may stay, as its tables depend on nothing but the rows themselves.
    this.#blocks = null;
    this.#qualifying = null;
    const saved = this.#saved;
    // While it loads, a simulator can tell another session for a moment: what was saved waits for its own.
    const isSame = saved?.subSessionId === subSessionId && saved.liveSessionNum === sessionNum;
    // A clock behind the saved one means that the session has begun again, so the saved laps and
    // crossings would belong to another run.
    if (saved && isSame && sessionTime >= saved.sessionTimeSec) {
      restoreSession(session, saved, frame.cars);
      this.#saved = null;
    }
    return session;
  }

  #followResults(event: EventMemory, session: SessionMemory, state: SimState, frame: RawFrame): void {
    if (frame.qualifying !== this.#qualifying) {
      this.#qualifying = frame.qualifying;
      // The simulator can lose them in a later session; the grid and the drivers' cards still need them.
      if (frame.qualifying.length > 0) {
        event.qualifying = new Map(frame.qualifying.map((result) => [result.carIdx, result]));
      }
    }
    // Blocks that have not changed leave session.results alone, with all that #remember has worked
    // into it since. New blocks replace it.
    if (frame.blocks === this.#blocks) return;
    this.#blocks = frame.blocks;
    session.results = withFinishes(sessionResultsOf(frame.blocks, state.sessionNum), event);
    const rounds = roundResultsOf(frame.blocks, state.sessionNum, event.rounds);
    event.rounds = withFinishes(rounds, event);

    // A session without a block gets the shared empty list, which empties both tables if the
    // session before had rows.
    const rows = frame.blocks.find((block) => block.sessionNum === state.sessionNum)?.rows ?? noRows;
    if (rows === this.#rows) return;
    this.#rows = rows;
    this.#rowsByCar = new Map(rows.map((row) => [row.carIdx, row]));
    this.#resultRows = officialRowsOf(rows);
  }

  #buildCars({ event, session, state, frame, isLive }: Tick): SimCar[] {
    const { sessionKind, racePhase } = state;
    const isRace = sessionKind === 'race';
    // What all cars of this tick have in common. The class best and class pace in it are still
    // those of the tick before, as #remember updates them only after the cars are built.
    const tick: CarTick = {
      time: state.sessionTime,
      sessionKey: session.key,
      sessionKind,
      isRunning: !isBeforeStart(sessionKind, racePhase),
      // Outside a race a stop can count at any time. In a race it counts only while the race is
      // under way and the car has not finished, so driving into the pits after the flag is no
      // stop.
      mayPit: (carIdx) => !isRace || (isUnderWay(racePhase) && !session.finish.finished.has(carIdx)),
      finishOf: (carIdx) => session.finish.finished.get(carIdx),
      teamRacing: state.teamRacing,
      isUnderCaution: isUnderCaution(state.paceMode, state.flag, racePhase),
      trackLengthM: state.trackLengthM,
      sectorStartPct: state.sectorStartPct,
      rows: this.#rowsByCar,
      qualifying: event.qualifying,
      classBest: session.classBest,
      classPace: session.classPace,
      endurance: session.endurance,
    };
    // A live car is built with its memory in the session. In a replay a car that the session does
    // not know gets a memory for this one call, which is never stored.
    return frame.cars.map((raw) => {
      if (isLive) return buildCar(raw, memoryOf(session, raw.who, raw.laps), tick);
      // The laps of a replay can be those of another session: no car is remembered by them.
      const memory = session.cars.get(raw.who.carIdx) ?? newCarMemory(raw.who, raw.laps);
      return buildReplayCar(raw, memory, tick);
    });
  }

  #stepGrid({ event, session, state, frame }: Tick, cars: readonly SimCar[]): void {
    if (state.sessionKind !== 'race') return;
    // Read before stepGrid, which can lock the grid, so that the save is asked for only on the
    // tick that locks it.
    const wasLocked = session.grid.locked;
    const { subSessionId, sessionNum, racePhase, teamRacing } = state;
    const api = this.#gridInvertApi;
    // Once the race has begun the grid asks for no order any more.
    const hasHeats = !wasLocked && frame.blocks.some((block) => isHeatEventName(block.name, block.subType));
    // Pairs of car index and result. Those without a place above 0 drop out and the rest are
    // sorted by place: if cars 7, 8 and 9 have the places 3, 0 and 1, the grid gets 9, 7.
    const results = wasLocked ? [] : [...event.qualifying];
    stepGrid(session.grid, {
      racePhase,
      teamRacing,
      sessionNum,
      cars,
      raws: frame.cars,
      qualifying: results
        .filter(([, { place }]) => place > 0)
        .sort(([, a], [, b]) => a.place - b.place)
        .map(([carIdx]) => carIdx),
      heat: hasHeats
        ? {
            label: state.roundLabel,
            rounds: event.rounds ?? [],
            invert: this.#gridInvert,
            apiInvert: api?.subSessionId === subSessionId ? api : null,
          }
        : null,
    });
    if (session.grid.locked && !wasLocked) this.#saveDue = true;
  }

  #placeCars({ session, state, frame, isLive, lineFolds }: Tick, cars: readonly SimCar[]): readonly SimCar[] {
    const { sessionTime, racePhase, sessionKind } = state;
    const isRace = sessionKind === 'race';
    const isGrid = isLive && isBeforeStart(sessionKind, racePhase);
    const hasBegun = isRace && !isBeforeStart(sessionKind, racePhase);
    // The previous places are those of the last live tick, as #remember has not run yet. The stage
    // 'grid' exists only live: a replay of a race is placed as 'race' even before the start.
    const input: PlaceInput = {
      raws: frame.cars,
      rows: this.#rowsByCar,
      previous: session.cars,
      stage: isGrid ? 'grid' : isRace ? 'race' : 'timed',
    };
    // The first places are written into the cars themselves; settlePlaces then repairs them and
    // returns the list that all later steps go by.
    assignPlaces(cars, input);

    const { startWindow, startLine, finish } = session;
    const isStart = inStartWindow(startWindow, {
      liveEdge: isLive,
      sessionKey: session.key,
      isRace,
      racePhase,
      sessionTime,
    });
    const placed = settlePlaces(cars, input, {
      progressTieBreak: hasBegun,
      lineFolds,
      onRepair: (report) => this.#logRepair(report, isStart ? startWindow.scored : null),
    });

    // A best lap set less than PLACE_LAG_SEC ago may not show in the places yet, so such cars are
    // placed here. A car without a remembered best counts as infinitely long ago and is left where
    // it is.
    if (isLive && input.stage === 'timed') {
      const told = ({ carIdx }: SimCar) => session.cars.get(carIdx)?.bestAt ?? Number.NEGATIVE_INFINITY;
      placeNewBests(placed, (car) => sessionTime - told(car) < PLACE_LAG_SEC);
    }
    // All that follows changes the memory of the start and the finish, so it needs a live race
    // that has begun.
    if (!hasBegun || !isLive) return placed;
    // The session still holds the phase of the last live tick. If that was 'pre' while the race
    // has now begun, this is the first tick of the race, and the block runs once for each start.
    if (session.racePhase === 'pre') {
      startLine.open(placed);
      // The formation lap counts no laps, so the middle of it says nothing about them.
      finish.midLapLaps.clear();
      finish.hasReplayed = false;
    }
    // The start ends no lap, so no count will follow: neither for who crosses the line now nor for who did just before it.
    const started = startLine.step(placed);
    // On the first tick of the race every remembered car is cleared, later only those that
    // startLine.step reports. #measureGaps reads the same wrap afterwards, so it must be gone by
    // then.
    for (const carIdx of session.racePhase === 'pre' ? session.cars.keys() : started) {
      const memory = session.cars.get(carIdx);
      if (memory) memory.wrap = null;
    }
    // The order on the road counts until a finish order exists and nobody is racing any more. From
    // then on sorting by road would mix up cars that have finished and are merely rolling on.
    if (!finish.order || stillRacing(finish, placed).length > 0) {
      orderByRoad(placed, {
        liveOrder: this.#liveOrder,
        raws: frame.cars,
        midLapLaps: finish.midLapLaps,
        fractions: startLine.fractions(placed),
        // True until the car completes a lap after its stop: with 12 laps in the lane it holds at
        // 12 completed laps and ends at 13. A car never seen in the lane gets -1, so even 0 laps
        // do not count as stopped.
        hasStopped: ({ carIdx, lapsCompleted }) =>
          lapsCompleted <= (session.cars.get(carIdx)?.pits.lapsInLane ?? -1),
        seenAt: (carIdx) => session.cars.get(carIdx)?.seenAt ?? Number.NEGATIVE_INFINITY,
        lapsInResults: (carIdx) => this.#rowsByCar.get(carIdx)?.lapsComplete,
        time: sessionTime,
      });
    }
    return placed;
  }

  /** The start of a race repairs places all the time: there each car is logged once. */
  #logRepair(report: RepairReport, scored: Set<number> | null): void {
    // Outside the start window there is no set, and every move is logged. Within it only cars not
    // logged before remain, and with none left nothing is written.
    const moves = scored ? report.moves.filter((move) => !scored.has(move.carIdx)) : report.moves;
    if (moves.length === 0) return;
    for (const move of moves) scored?.add(move.carIdx);
    this.#log.debug('[sim] places repaired', { contested: report.contested, moves });
  }

  #measureGaps({ session, state, frame, isLive }: Tick, cars: readonly SimCar[]): void {
    const { paceMode, flag, racePhase, sessionTime } = state;
    const isLinedUp = racePhase === 'pre' || isUnderCaution(paceMode, flag, racePhase);
    // The time from which cars count as being at racing speed. Lining up or a caution clears it.
    if (isLinedUp) session.atPaceSince = null;
    else if (isLive) session.atPaceSince ??= sessionTime + SPEEDING_UP_SEC;
    // Cars whose lap count does not yet fit their place on the track: those that startLine still
    // holds ahead, and below those with an open wrap in their memory.
    const wrapped = new Set(isLive ? session.startLine.ahead(cars) : []);
    const classLapSec = new Map<number, number | null>();
    for (const { who } of frame.cars) {
      // The frame's own lap time for the class comes first, then the best lap seen in the class
      // this session, then null.
      classLapSec.set(who.classId, who.classLapSec ?? session.classBest.get(who.classId) ?? null);
      if (isLive && session.cars.get(who.carIdx)?.wrap) wrapped.add(who.carIdx);
    }
    // In a replay the crossings, finishes and memories stay out, since they belong to the live
    // moment and not to the one on screen.
    computeGaps({
      cars,
      raws: frame.cars,
      classLapSec,
      sessionKind: state.sessionKind,
      racePhase: state.racePhase,
      crossings: isLive ? this.#drivenSince(session) : undefined,
      home: isLive ? session.finish.finished : undefined,
      sessionTime: state.sessionTime,
      memories: isLive ? session.cars : undefined,
      atPaceSince: session.atPaceSince,
      wrapped,
    });
    // Holding works on the gaps just computed, and orderGaps runs last so that it sees the held
    // values.
    if (isLive) holdGaps(cars, session.cars, state.sessionTime, GAP_HOLD_MS);
    if (state.sessionKind === 'race') orderGaps(cars);
  }

  /**
   * The last line crossings of all that have not been in the pits since: nobody knows what time those have lost. Those from
   * before a restart only tell who has finished: measured from them, gaps would stand still for a lap.
   */
  #drivenSince({
    finish,
    cars,
    restoredAt,
  }: SessionMemory): ReadonlyMap<number, { t: number; laps: number }> {
    // A crossing counts again only after the stop: with 12 laps in the lane the crossing of lap 12
    // is dropped and that of lap 13 is used. Cars never seen in the lane get -1 and keep theirs.
    const hasStopped = (carIdx: number, laps: number) => (cars.get(carIdx)?.pits.lapsInLane ?? -1) >= laps;
    const isSeen = (crossing: Crossing) => crossing.t > restoredAt && !isTimeless(crossing);
    return new Map(
      [...finish.lastCross].filter(
        ([carIdx, crossing]) => isSeen(crossing) && !hasStopped(carIdx, crossing.laps),
      ),
    );
  }

  #followFinish(
    { session, state, frame, isLive, lineFolds }: Tick,
    cars: readonly SimCar[],
  ): readonly SimCar[] {
    const { sessionKind, racePhase, sessionTime, resultsOfficial, sessionLapsTotal } = state;
    const { finish } = session;
    const officialRows = this.#useOfficialRows ? this.#resultRows : noOfficialRows;
    // Must be read before stepFinishLine, which changes the finish in place; otherwise the tick
    // that finds the winner could not be told from later ones.
    const hadWinner = finish.winner !== null;
    const isFinishNew = stepFinishLine(finish, {
      sessionKind,
      racePhase,
      liveEdge: isLive,
      sessionTime,
      cars,
      resultsOfficial: resultsOfficial && this.#useOfficialRows,
      officialRows,
      resultRows: this.#hasOwnResults ? undefined : this.#resultRows,
      timedGaps: this.#hasOwnResults ? timedGapsOf(frame, finish.winner?.laps) : undefined,
      lineFolds,
      lapsTotal: sessionLapsTotal,
    });
    // A replay leaves here, so it neither asks for a save nor moves the scheduled laps.
    if (!isLive) return withOrderBehindReplay(cars, session.cars, finish.winner !== null);
    if (isFinishNew && this.#hasOwnResults) keepPlaces(finish, cars);
    if (finish.winner && !hadWinner) this.#saveDue = true;

    const leaderRow = this.#rows.find((row) => row.position === 1);
    // The last scheduled laps go in and the returned fields are written over those of the session,
    // from where #addRecords copies them into the state.
    Object.assign(
      session,
      stepScheduledLaps(session.scheduledLaps, {
        sessionKey: session.key,
        sessionKind,
        racePhase,
        sessionLapsTotal,
        winnerLaps: finish.winner?.laps,
        p1LapsComplete: this.#useOfficialRows ? leaderRow?.lapsComplete : null,
      }),
    );
    return sessionKind === 'race' ? applyFinishOrder(cars, finish, officialRows, sessionTime) : cars;
  }

  #addRecords({ event, session, state, frame }: Tick): void {
    const { endurance, grid } = session;
    state.eventEpoch = event.epoch;
    state.sessionLapsScheduled = session.sessionLapsScheduled;
    state.raceDistanceCompleted = session.raceDistanceCompleted;
    state.roundResults = event.rounds;
    state.sessionResults = this.#nameLapDrivers(event, session);
    state.driverChanges = endurance.driverChanges;
    state.driverBests = endurance.driverBests;
    state.stintHistory = endurance.stintHistory;
    const { sessionKind, cars } = state;
    state.gridReady = sessionKind === 'race' ? grid.ready : unplacedGrid(cars, sessionKind);
    state.gridCheck = grid.check;
    // Without the epoch, unlike the key of the session memory.
    const sessionKey = `${state.subSessionId}:${state.sessionNum}`;
    const simRaceStats = simRaceStatsOf(frame.simStats, sessionKey, state.resultsOfficial);
    if (simRaceStats) state.simRaceStats = simRaceStats;
  }

  /** The same blocks while nothing changes. */
  #nameLapDrivers({ driverBests }: EventMemory, { results, sessionNum, endurance }: SessionMemory) {
    const bests = endurance.driverBests;
    // Both are compared by identity, so a new best has to come as a new object in the endurance
    // memory; one changed in place would go unnoticed here.
    if (this.#named.results === results && driverBests.get(sessionNum) === bests) return this.#named.told;
    // Stored before the names are looked up, so that the running session finds its own bests too.
    // The event keeps them by session number, which lets laps of earlier sessions still be named.
    driverBests.set(sessionNum, bests);
    const told = withLapDrivers(results, (num) => driverBests.get(num));
    this.#named = { results, told };
    return told;
  }

  /** Keeps what the next tick compares with. */
  #remember(session: SessionMemory, state: SimState): void {
    const { sessionKind, sessionNum, racePhase, cars } = state;
    session.clock = state.sessionTime;
    session.racePhase = racePhase;
    // Started anew each tick, so the pace comes only from the latest laps of cars that are on the
    // track now. The class best is never cleared within a session.
    session.classPace.clear();
    for (const car of cars) {
      const memory = session.cars.get(car.carIdx);
      if (memory) {
        countPlacesLost(car, memory.pits);
        memory.position = car.position;
        memory.classPosition = car.classPosition;
        memory.live = car;
      }
      // A missing time becomes Infinity, which is never below anything, so a class without a lap
      // gets no entry.
      const best = car.bestLapTimeSec ?? Infinity;
      if (best < (session.classBest.get(car.classId) ?? Infinity)) session.classBest.set(car.classId, best);
      const isOnTrack = !car.onPitRoad && car.trackLoc !== 'not-in-world';
      // A car in the pits, out of the world or without a lap time gives Infinity and is passed
      // over. With latest laps of 91.2 and 90.8 on the track and 88.0 on pit road, the class pace
      // is 90.8.
      const latest = (isOnTrack && car.lastLapTimeSec) || Infinity;
      if (latest < (session.classPace.get(car.classId) ?? Infinity))
        session.classPace.set(car.classId, latest);
    }
    session.results = liveSessionResults(session.results, cars, {
      isLive: true,
      flagged: racePhase === 'cooldown' || state.resultsOfficial,
      sessionKind,
      sessionNum,
      warmup: state.warmup,
    });
  }
}

/** Once for each lap: the next one may be faster before anybody has seen how good this one was. */
function judgeLapSectors({ cars: memories }: SessionMemory, cars: readonly SimCar[]): void {
  for (const car of cars) {
    const memory = memories.get(car.carIdx);
    const { lastLapSectors: of = [] } = car;
    if (!memory || of.length === 0) continue;
    // The list of sector times stands for the lap: as long as it is the same object the tones stay
    // as first judged, and only a new list is judged again.
    if (memory.lapTones?.of !== of) {
      const lap = { sectorTimes: of, sectorBests: car.sectorBests };
      // A deleted lap gets 'none' in every sector. Otherwise each sector is judged against the
      // car's own bests and those of the field at this moment.
      const tones = of.map((_, sector) =>
        car.lastLapDeleted ? 'none' : sectorTone(lap, sector, fieldSectorBests(cars)),
      );
      memory.lapTones = { of, tones };
    }
    // Set on every tick, also when nothing was judged, because the cars are built anew from each
    // frame.
    car.lastLapTones = memory.lapTones.tones;
  }
}

/** Just beyond the line some simulators count on above 1 for a moment: how far, by car index. */
function lineFoldsOf(frame: RawFrame): Map<number, number> {
  const folds = new Map<number, number>();
  // A fraction of 1.003 gives a fold of 0.003. Exactly 1 gives an entry of 0, while a car below 1
  // or without a position has no entry at all.
  for (const { who, pct } of frame.cars) if (pct !== null && pct >= 1) folds.set(who.carIdx, pct - 1);
  return folds;
}

/** Of the cars that have just as many laps as the winner, by car index. After the cool-down lap they have more. */
function timedGapsOf(frame: RawFrame, winnerLaps: number | undefined): Map<number, number> {
  const gaps = new Map<number, number>();
  // Before there is a winner winnerLaps is undefined, which no lap count equals, so the map stays
  // empty.
  for (const { who, laps, gapSec } of frame.cars)
    if (gapSec !== null && laps === winnerLaps) gaps.set(who.carIdx, gapSec);
  return gaps;
}
