// A simulated race with mishaps to order, watched by the incident detector, and how well it read them.
import { isCautionFlag } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { IncidentRecord } from '../../src/common/race/incidents/incidentRecords.ts';
import { createIncidentState } from '../../src/common/race/incidents/incidentState.ts';
import { incidentPresets, incidentTrackType } from '../../src/common/race/incidents/incidentTuning.ts';
import { stepIncidents } from '../../src/common/race/incidents/stepIncidents.ts';
import type { Happening, Mishap, MishapKind } from '../../src/service/sim/mock/mishaps.ts';
import { randomFor } from '../../src/service/sim/mock/random.ts';
import { MockSimulator } from '../../src/service/sim/mock/simulator.ts';

export interface Trial {
  event: 'oval' | 'road';
  seed: number;
  cars?: number;
  /** The standings that a page gets; big fields send half as many. */
  framesPerSec?: 4 | 2;
}

export interface Reading {
  /** What a viewer would call an incident, and what became of it in the log. */
  expected: { happening: Happening; record: IncidentRecord | null }[];
  /** What the detector saw in how the cars moved. */
  records: { record: IncidentRecord; isTrue: boolean }[];
}

const RACE_SEC = 420;
const WARM_UP_SEC = 35;
const kinds: MishapKind[] = ['spin', 'contact', 'wall', 'off', 'stopped', 'breakdown', 'tow', 'mistake'];

/** How the log may call it, and how long it may take until it shows, in seconds. */
const readings: Record<MishapKind, { kinds: readonly IncidentRecord['kind'][]; withinSec: number }> = {
  spin: { kinds: ['spin'], withinSec: 8 },
  contact: { kinds: ['contact', 'multi'], withinSec: 8 },
  wall: { kinds: ['wall'], withinSec: 8 },
  off: { kinds: ['off'], withinSec: 8 },
  // From racing speed they roll for a while.
  stopped: { kinds: ['stopped'], withinSec: 50 },
  breakdown: { kinds: ['mech'], withinSec: 50 },
  tow: { kinds: ['pit'], withinSec: 12 },
  mistake: { kinds: [], withinSec: 0 },
};

/** One mishap every few seconds, all kinds and forces alike. */
function planMishaps(seed: number, cars: number): Mishap[] {
  const chance = randomFor('mishaps', seed);
  const plan: Mishap[] = [];
  for (let at = WARM_UP_SEC; at < RACE_SEC; at += 4 + 12 * chance()) {
    const kind = kinds[Math.floor(kinds.length * chance())] ?? 'spin';
    plan.push({ kind, at, carIdx: Math.floor(cars * chance()), force: chance() });
  }
  return plan;
}

export function runIncidentTrial({ event, seed, cars = 26, framesPerSec = 4 }: Trial): Reading {
  const mock = new MockSimulator({
    log: { debug() {}, error() {} },
    now: () => 1_700_000_000_000,
    event,
    seed,
    cars,
    start: 'green',
    mishaps: planMishaps(seed, cars),
  });
  const state = createIncidentState();
  const log = new Map<number, IncidentRecord>();
  const truth: Truth[] = [];
  let nextFrame = 0;
  mock.on('tick', (tick) => {
    noteTruth(truth, tick, mock);
    if (tick.sessionTime < nextFrame) return;
    nextFrame = Math.max(nextFrame, tick.sessionTime - 0.1) + 1 / framesPerSec;
    const { cfg } = incidentPresets[incidentTrackType(tick.trackCategory, tick.trackName)];
    const sinceGreen = tick.sessionTime - (mock.weekend.race?.greenAt ?? Infinity);
    const { added, upgrades } = stepIncidents(
      state,
      {
        cars: tick.cars,
        sessionTime: tick.sessionTime,
        wallTime: tick.sessionTime * 1000,
        suppress: isCautionFlag(tick.flag) || tick.flag === 'yellow' || sinceGreen < cfg.startGraceSec,
        beforeStart: false,
      },
      'predicted',
      cfg,
    );
    for (const record of added) log.set(record.id, record);
    for (const { id, ...changes } of upgrades) {
      const record = log.get(id);
      if (record) log.set(id, { ...record, ...changes });
    }
  });
  mock.advance(RACE_SEC + 20);
  return compare(mock.weekend.race?.happened ?? [], [...log.values()], truth);
}

/** A car off the track, standing or creeping at that moment, as the simulator knows it. */
interface Truth {
  time: number;
  carIdx: number;
  kind: 'off' | 'stopped' | 'mech' | 'slow' | 'spin';
}

function noteTruth(truth: Truth[], { cars, sessionTime: time }: SimState, mock: MockSimulator): void {
  for (const { carIdx, effort } of mock.weekend.racers) {
    if (effort < 0.8) truth.push({ time, carIdx, kind: 'slow' });
  }
  for (const { kind, carIdx, time: since } of mock.weekend.race?.happened ?? []) {
    // It begins as any other loss of control.
    if (kind === 'tow' && time - since < 8) truth.push({ time, carIdx, kind: 'spin' });
    // They roll on for a while.
    if ((kind === 'stopped' || kind === 'breakdown') && time - since < 60)
      truth.push({ time, carIdx, kind: 'slow' });
  }
  for (const { carIdx, trackLoc, onPitRoad, speedKph } of cars) {
    if (onPitRoad || trackLoc === 'not-in-world') continue;
    if (trackLoc === 'off-track') truth.push({ time, carIdx, kind: 'off' });
    if (speedKph !== null && speedKph < 37) truth.push({ time, carIdx, kind: 'stopped' });
    if (speedKph !== null && speedKph < 60) {
      truth.push({ time, carIdx, kind: 'mech' }, { time, carIdx, kind: 'slow' });
    }
  }
}

function compare(happened: readonly Happening[], log: readonly IncidentRecord[], truth: Truth[]): Reading {
  const used = new Set<IncidentRecord>();
  const expected = happened
    .filter(({ kind }) => readings[kind].kinds.length > 0)
    .map((happening) => {
      const { kinds: names, withinSec } = readings[happening.kind];
      const record = log.find((one) => {
        const isOfCars = involves(one, happening.carIdx) || involves(one, happening.otherCarIdx);
        const after = one.sessionTime - happening.time;
        return !used.has(one) && names.includes(one.kind) && isOfCars && after >= 0 && after <= withinSec;
      });
      if (record) used.add(record);
      return { happening, record: record ?? null };
    });
  const records = log
    .filter(({ source }) => source === 'predicted')
    .map((record) => ({ record, isTrue: used.has(record) || isConsequence(record, truth) }));
  return { expected, records };
}

/** A car that spun may also stand or leave the track: both are true, and both are worth a record. */
function isConsequence({ kind, carIdx, sessionTime }: IncidentRecord, truth: readonly Truth[]): boolean {
  return truth.some(
    (one) =>
      one.kind === kind && one.carIdx === carIdx && one.time <= sessionTime && one.time >= sessionTime - 1,
  );
}

function involves({ carIdx, otherCarIdx }: IncidentRecord, who: number | undefined): boolean {
  return who !== undefined && (carIdx === who || otherCarIdx === who);
}
