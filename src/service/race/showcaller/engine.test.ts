/*
 * Drives the show-caller's engine frame by frame with a made-up session and reads back the picture
 * it gives of car 0. `openRun` holds the session, car, rivals and input as objects that a test
 * changes in place; a change reaches the engine with the next frame. Times follow from the way
 * driven: a lap of 80 seconds is 800 frames of a tenth, and the lines at 0, 0.25 and 0.5 make
 * sectors of 20, 20 and 40 seconds. A warning from the engine fails the test.
 */
import { expect, test } from 'vitest';
import type { ShowcallerCar, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { ShowcallerSettings } from '#common/domain/scene/showcaller.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { ShowcallerStepInput } from '../contracts.ts';
import { defaultHubMeta } from '../hubMeta.ts';
import { ShowcallerEngine } from './engine.ts';
import { paceAt } from './pace.ts';
import type { BestLap } from './timingModel.ts';

const LAP_SEC = 80;

/**
 * The default scene settings with only the switch and the given qualifying fields changed.
 */
function settingsWith(qualifying: Partial<ShowcallerSettings['qualifying']> = {}, enabled = true) {
  return mergeSceneConfig(defaultHubMeta.sceneConfig, { showcaller: { enabled, qualifying } }).showcaller;
}

/** One car in qualifying, driven by hand, ten frames a second. */
function openRun() {
  const sent: ShowcallerSnapshot[] = [];
  const engine = new ShowcallerEngine((snapshot) => sent.push(snapshot), {
    log: { warn: (_message, fields) => expect.fail(JSON.stringify(fields)) },
    now: () => 0,
  });
  const session: Partial<SimState> = {
    subSessionId: 7,
    sessionNum: 1,
    sessionKind: 'qualifying',
    racePhase: 'racing',
    trackId: 3,
    sectorStartPct: [0, 0.25, 0.5],
  };
  const car: Partial<SimCar> = {};
  const input: Partial<ShowcallerStepInput> = {};
  const rivals: SimCar[] = [];
  let t = 0;
  let way = 0;
  const run = {
    sent,
    engine,
    session,
    car,
    input,
    rivals,
    /** Shows the car where it is, `sec` after the last frame. */
    frame(sec = 0.1) {
      t += sec;
      // `way` holds laps and place in one number: 1.25 is one completed lap and a quarter of the
      // next. `car` is spread last, so a test can override these too.
      const cars = [simCar(0, { lapDistPct: way % 1, lapsCompleted: Math.floor(way), ...car }), ...rivals];
      const state = { ...emptySimState(), ...session, sessionTime: t, cars };
      engine.step({
        state,
        live: true,
        settings: settingsWith(),
        powerSaver: false,
        rostered: null,
        ...input,
      });
    },
    wait(sec: number) {
      // The car stands still while time goes on: 0.3 gives three frames.
      for (let frames = Math.round(sec * 10); frames > 0; frames--) run.frame();
    },
    /** On to this point of the way; 1.5 is the middle of the second lap. */
    driveTo(end: number, lapSec = LAP_SEC) {
      // Without the margin, a `way` that rounding left a hair short of `end` would cost another
      // tenth of a second for no distance.
      while (way < end - 1e-9) {
        // At 80 seconds a lap a frame covers 0.1 / 80 = 0.00125 of it. The last step is cut to
        // land on `end`, though its frame still lasts a tenth.
        way = Math.min(end, way + 0.1 / lapSec);
        run.frame();
      }
    },
    // Shows nothing by itself; the engine sees the leap with the next frame.
    jumpTo(place: number) {
      way = place;
    },
    /** Out of the pits and on to a hot lap, from 1 on. */
    beginHotLap() {
      run.jumpTo(0.05);
      car.onPitRoad = true;
      run.frame();
      car.onPitRoad = false;
      run.driveTo(1.01);
      expect(run.view()).toMatchObject({ phase: 'hot', result: null });
    },
    /** Two laps, with the time that the simulator posts for the first one. */
    setBest() {
      run.beginHotLap();
      run.driveTo(2.01);
      car.bestLapTimeSec = LAP_SEC;
      // Stops just short of the line at 3, so that the test decides how the next lap is driven.
      run.driveTo(2.9999);
    },
    view: () => engine.snapshot().qualifying?.cars[0] as ShowcallerCar,
  };
  return run;
}

type TestRun = ReturnType<typeof openRun>;

test('times a lap and its sectors to the fraction of a frame', () => {
  const run = openRun();
  run.beginHotLap();
  const start = run.view().lapStart ?? 0;
  run.driveTo(1.6);
  // Sectors count from 0, and 1.6 is past the line at 0.5, so the third is live. The first two are
  // the best because nobody drove them before.
  expect(run.view()).toMatchObject({ sector: 2, states: ['overall', 'overall', 'live'], onPace: { pos: 1 } });
  run.driveTo(2.01);
  expect(run.view().lapStart).toBeCloseTo(start + LAP_SEC, 6);
  expect(run.view().result).toMatchObject({ kind: 'pending', lapTime: expect.closeTo(LAP_SEC, 6) });
  expect(run.view().result?.splits).toEqual([20, 20, 40].map((sec) => expect.closeTo(sec, 6)));
  // The simulator posts its time only now; until then the result is pending. `delta` is null as
  // there is no other car to lead.
  run.car.bestLapTimeSec = LAP_SEC;
  run.driveTo(2.05);
  expect(run.view().result).toMatchObject({ kind: 'pole', pos: 1, delta: null });
});

test('a lap on pace is measured by the best laps of now, not by those of its last sector line', () => {
  const run = openRun();
  run.rivals.push(simCar(1, { bestLapTimeSec: 1.1 * LAP_SEC }));
  run.setBest();
  run.driveTo(3.26, 0.99 * LAP_SEC);
  expect(run.view().onPace).toMatchObject({ pos: 1 });
  run.rivals.splice(0, 1, simCar(1, { bestLapTimeSec: 0.9 * LAP_SEC }));
  // Still short of the line at 0.5, so the new place can't come from a sector that ended in
  // between.
  run.driveTo(3.49, 0.99 * LAP_SEC);
  expect(run.view().onPace).toMatchObject({ pos: 2 });
});

test('a result tells its place among the laps of now: no two cars are on pole at once', () => {
  const run = openRun();
  run.rivals.push(simCar(1, { bestLapTimeSec: 1.1 * LAP_SEC }));
  run.beginHotLap();
  run.driveTo(2.01);
  run.car.bestLapTimeSec = LAP_SEC;
  run.driveTo(2.02);
  const pole = run.view().result;
  expect(pole).toMatchObject({ kind: 'pole', pos: 1, delta: expect.closeTo(0.1 * LAP_SEC) });
  run.rivals.splice(0, 1, simCar(1, { bestLapTimeSec: LAP_SEC - 0.5 }));
  run.driveTo(2.04);
  // The same `seq` shows the old result told anew, not a second one: 80 is now 0.5 behind the
  // rival's 79.5.
  expect(run.view().result).toMatchObject({ seq: pole?.seq, kind: 'first', pos: 2, delta: 0.5 });
});

test('a disqualified rival is nobody to beat', () => {
  const run = openRun();
  // If it counted, this 72 would beat the 80 driven below by eight seconds.
  run.rivals.push(simCar(1, { bestLapTimeSec: 0.9 * LAP_SEC, carFlag: 'dsq' }));
  run.beginHotLap();
  run.driveTo(1.6);
  expect(run.view().onPace).toMatchObject({ pos: 1 });
  run.driveTo(2.01);
  run.car.bestLapTimeSec = LAP_SEC;
  run.driveTo(2.05);
  expect(run.view().result).toMatchObject({ kind: 'pole', pos: 1 });
  expect(run.engine.snapshot().qualifying?.classes).toMatchObject([{ poleCarIdx: 0, pole: LAP_SEC }]);
});

test('a result whose lap is struck out while it is shown says so', () => {
  const run = openRun();
  run.setBest();
  run.driveTo(3.99, LAP_SEC - 2);
  run.driveTo(4.01, LAP_SEC - 2);
  run.car.bestLapTimeSec = LAP_SEC - 2;
  run.driveTo(4.02);
  expect(run.view().result).toMatchObject({ kind: 'pole', pos: 1 });
  // The simulator takes the 78 back and the earlier 80 stands again, which is the only sign of the
  // strike here.
  run.car.bestLapTimeSec = LAP_SEC;
  run.driveTo(4.04);
  expect(run.view().result).toMatchObject({ kind: 'none', struck: true, pos: null, delta: null });
});

test.each<[what: string, lapSec: number, told: Partial<SimCar>, result: object]>([
  ['is no improvement', 81.0014, {}, { kind: 'none', pos: 1, delta: 1.001 }],
  ['doesn’t count', 81, { lastLapDeleted: true }, { kind: 'none', struck: true, pos: null, delta: null }],
  ['can’t have counted', 79.8, {}, { kind: 'none', struck: true, pos: null, delta: null }],
])('a lap that %s', (_what, lapSec, told, result) => {
  const run = openRun();
  run.setBest();
  run.driveTo(3);
  run.driveTo(4.01, lapSec);
  Object.assign(run.car, { lastLapTimeSec: lapSec, ...told });
  run.driveTo(4.1);
  expect(run.view().result).toMatchObject(result);
  // `toMatchObject` passes over fields it isn't given, so a `struck` that shouldn't be there needs
  // this check.
  expect(run.view().result?.struck).toBe('struck' in result ? true : undefined);
});

test('a lap of which the simulator tells nothing is neither struck out nor judged', () => {
  const run = openRun();
  run.car.lapTimesUntold = true;
  run.beginHotLap();
  run.driveTo(2.01);
  expect(run.view().result).toMatchObject({ kind: 'pending' });
  // 0.09 of a lap is 7.2 seconds, longer than the 5 of `PENDING_SEC`, so the wait is over and the
  // result goes without a verdict.
  run.driveTo(2.1);
  expect(run.view()).toMatchObject({ phase: 'hot', result: null });
});

test('a picture stays as it was sent: pages get only what changed since', () => {
  const run = openRun();
  run.setBest();
  run.driveTo(3.01);
  // The object itself, not a copy: if the engine wrote the next sector into it, the last check
  // would fail.
  const sent = run.view();
  run.driveTo(3.3);
  const driven = [expect.any(Number), null, null];
  expect(run.view()).toMatchObject({ splits: driven, deltas: driven });
  expect(sent).toMatchObject({ splits: [null, null, null], deltas: [null, null, null] });
});

test.each<[what: string, drive: (run: TestRun) => void, phase: ShowcallerCar['phase']]>([
  ['reset to another place', (run) => run.jumpTo(1.7), 'aborted'],
  ['drives into the pits', ({ car }) => Object.assign(car, { onPitRoad: true }), 'pit'],
  ['comes in', ({ car }) => Object.assign(car, { trackLoc: 'approaching-pits' }), 'in'],
  [
    'gets other sector lines',
    ({ session }) => Object.assign(session, { sectorStartPct: [0, 0.5] }),
    'aborted',
  ],
  [
    'is away for long',
    (run) => {
      run.car.trackLoc = 'not-in-world';
      // Past the 3 seconds of `GONE_SEC`, after which a car that is away has ended its lap.
      run.wait(4);
      run.car.trackLoc = 'on-track';
    },
    'unknown',
  ],
  ['may have been round unseen', (run) => run.frame(LAP_SEC), 'unknown'],
  ['has another driver', ({ car }) => Object.assign(car, { custId: 5 }), 'unknown'],
])('times no lap on which the car %s', (_what, happens, phase) => {
  const run = openRun();
  run.beginHotLap();
  run.driveTo(1.2);
  happens(run);
  run.wait(0.3);
  expect(run.view().phase).toBe(phase);
  // Undoes what the case did to the car's place, so that it crosses the line at 2 on track. The
  // null result below shows that the spoilt lap gave none, and the phase that the next one is
  // timed.
  run.car.trackLoc = 'on-track';
  run.car.onPitRoad = false;
  run.wait(0.2);
  run.driveTo(2.1);
  expect(run.view()).toMatchObject({ phase: 'hot', result: null });
});

test.each([
  ['before the line', 1.995],
  ['just after the line', 2.005],
])('nobody is timed on the formation lap, and everybody from its end on, green %s', (_, greenAt) => {
  const run = openRun();
  Object.assign(run.session, { sessionKind: 'race', racePhase: 'pre' });
  // From here the car crosses the line at 1 during the formation lap, and still no sector may be
  // set at 1.7.
  run.jumpTo(0.9);
  run.driveTo(1.7, 120);
  expect(run.view()).toMatchObject({ phase: 'unknown', states: ['unset', 'unset', 'unset'] });
  run.driveTo(greenAt, 120);
  run.session.racePhase = 'racing';
  run.driveTo(2.3);
  expect(run.view()).toMatchObject({ phase: 'hot', states: ['overall', 'live', 'unset'] });
});

test('a lap ends at the line only, once, and the last one with the chequered flag', () => {
  const run = openRun();
  run.beginHotLap();
  const { lapStart } = run.view();
  // Back over the line by 0.015, within the 0.02 of `BACKWARD_TOLERANCE`, and then forward again:
  // neither move may end or restart the lap.
  run.jumpTo(0.995);
  run.wait(0.2);
  run.jumpTo(1.01);
  run.wait(0.2);
  expect(run.view()).toMatchObject({ lapStart, result: null });
  // With the flag out the line at 2 still ends the lap, but no other begins: the phase is 'in'.
  run.session.racePhase = 'checkered';
  run.driveTo(2.05);
  expect(run.view()).toMatchObject({ phase: 'in', result: { kind: 'pending' } });
});

test('a lap is given up when it falls behind for good, not when a corner is slow', () => {
  const run = openRun();
  run.setBest();
  run.driveTo(3);
  // A hairpin right after the line, and the time made good on the straight.
  run.driveTo(3.03, 2 * LAP_SEC);
  // 0.03 of a lap at half pace took 4.8 seconds and 0.22 at this pace takes 15.2: together the
  // same 20 as in the best lap.
  run.driveTo(3.25, (0.19 / 0.22) * LAP_SEC);
  run.driveTo(4.01);
  expect(run.view().result).toMatchObject({ kind: 'pending' });
  // At half pace the first sector takes about 39 seconds instead of 20, far beyond `ABORT_FACTOR`.
  run.driveTo(4.4, 2 * LAP_SEC);
  expect(run.view()).toMatchObject({ phase: 'aborted', onPace: null });
  run.driveTo(5.01);
  expect(run.view()).toMatchObject({ phase: 'hot', result: null });
});

test('a slow driver has results like any other, from his first lap on', () => {
  const run = openRun();
  // The rival's 61.5 makes each lap of 80 slower by a factor of 1.3, well past `ABORT_FACTOR`, and
  // yet the laps below have results.
  run.rivals.push(simCar(1, { bestLapTimeSec: LAP_SEC / 1.3, onPitRoad: true, trackLoc: 'in-pit-stall' }));
  run.beginHotLap();
  run.driveTo(2.01);
  expect(run.view().result).toMatchObject({ kind: 'pending' });
  run.car.bestLapTimeSec = LAP_SEC;
  run.driveTo(3.01);
  expect(run.view().result).toMatchObject({ kind: 'pending' });
});

/**
 * Changes `trackLoc` alone: a car that vanishes from pit road keeps `onPitRoad` while it is away.
 */
const away = { trackLoc: 'not-in-world' } as const;
const inStall = { trackLoc: 'in-pit-stall', onPitRoad: true } as const;

test('a lap that looked given up has no result, but its sectors are known when it counts after all', () => {
  const run = openRun();
  run.setBest();
  run.driveTo(3);
  run.driveTo(3.25, 1.1 * LAP_SEC);
  // 22 seconds for the first quarter and 54 for the rest make 76, the 0.95 of 80 that the
  // simulator posts next.
  run.driveTo(4.01, 0.9 * LAP_SEC);
  run.car.bestLapTimeSec = 0.95 * LAP_SEC;
  run.driveTo(4.3, 0.95 * LAP_SEC);
  // Looks through the pictures sent so far, as a wrong verdict might have shown for a moment only.
  expect(run.sent.flatMap(({ qualifying }) => qualifying?.cars[0]?.result?.kind ?? [])).not.toContain(
    'improved',
  );
  expect(run.view()).toMatchObject({ result: null, best: 0.95 * LAP_SEC });
  // The lap of 76 took 22 seconds for its first sector and this one about 19, so the car is some 3
  // seconds ahead of itself.
  expect(run.view().onPace?.pbDelta).toBeCloseTo((0.95 - 1.1) * 0.25 * LAP_SEC, 0);
});

test('a car that stops on a hot lap is shown as stopped until it drives on', () => {
  const run = openRun();
  run.beginHotLap();
  run.driveTo(1.3);
  // Two seconds are short of the 2.5 of `STANDSTILL_SEC`; the one after that goes past it.
  run.wait(2);
  expect(run.view().halt).toBeUndefined();
  run.wait(1);
  // 24 seconds is when the car came to a stop: the three it has stood since aren't in it.
  const halt = { kind: 'stopped', sector: 1, elapsed: expect.closeTo(0.3 * LAP_SEC, 0) };
  expect(run.view()).toMatchObject({ halt, result: null });
  run.driveTo(1.4);
  expect(run.view()).toMatchObject({ phase: 'aborted' });
  expect(run.view().halt).toBeUndefined();
});

test('where the simulator tells nothing of the pits, a car that stands has given up its lap, and no more', () => {
  const run = openRun();
  run.session.capabilities = simCapabilities['assetto-corsa'];
  run.beginHotLap();
  run.driveTo(1.3);
  // Four times `STANDSTILL_SEC`, which ends the lap here but must not show a `halt`.
  run.wait(10);
  expect(run.view()).toMatchObject({ phase: 'aborted' });
  expect(run.sent.some(({ qualifying }) => qualifying?.cars.some((car) => car.halt))).toBe(false);
});

test.each<[how: string, standsSec: number]>([
  ['a stop', 4],
  ['giving up at speed', 0],
])('a car that is back in its stall after %s was towed', (_how, standsSec) => {
  const run = openRun();
  run.beginHotLap();
  run.driveTo(1.3);
  // Zero gives no frame at all: the car vanishes at speed, and being away for longer than
  // `VANISHED_SEC` has to do for a stop.
  run.wait(standsSec);
  Object.assign(run.car, away);
  run.wait(6);
  expect(run.view().halt).toMatchObject({ kind: 'stopped', sector: 1 });
  run.jumpTo(1.98);
  Object.assign(run.car, inStall);
  run.wait(1);
  // The sector is still the one where the lap ended, though the stall at 1.98 lies in the last.
  expect(run.view().halt).toMatchObject({ kind: 'towed', sector: 1 });
  run.wait(6);
  expect(run.view().halt).toBeUndefined();
});

test('nobody is towed from the pit lane', () => {
  const run = openRun();
  run.beginHotLap();
  // On pit road before it vanishes, unlike the cars above; the way into the stall is the same.
  run.driveTo(1.9);
  run.car.onPitRoad = true;
  run.wait(1);
  Object.assign(run.car, away);
  run.wait(5);
  Object.assign(run.car, inStall);
  run.wait(1);
  expect(run.sent.some(({ qualifying }) => qualifying?.cars.some((car) => car.halt))).toBe(false);
});

test('a session keeps its mode, but takes one that brings the graphics on', () => {
  const run = openRun();
  const modeIn = (mode: ShowcallerSettings['qualifying']['mode']) => {
    run.input.settings = settingsWith({ mode });
    run.wait(0.3);
    const { mode: shown, active } = run.engine.snapshot().qualifying ?? {};
    return [shown, active];
  };
  expect(modeIn('off')).toEqual(['off', false]);
  expect(modeIn('auto')).toEqual(['auto', true]);
  // Not taken: 'auto' has the graphics on in this session, and they stay.
  expect(modeIn('off')).toEqual(['auto', true]);
  // With a new session the kept mode is gone, so the same 'off' now holds.
  run.session.sessionNum = 2;
  expect(modeIn('off')).toEqual(['off', false]);
});

test('a sector is the best only when it beats those from before the show-caller was on', () => {
  const run = openRun();
  // At a steady 80 the car takes 20 and 20, so it loses the first sector to the 19 and wins the
  // second against the 21.
  run.input.driven = new Map([[0, [{ lap: 1, timeSec: 81, sectors: [19, 21, 41] }]]]);
  run.beginHotLap();
  run.driveTo(1.8);
  expect(run.view().states).toEqual(['slower', 'overall', 'live']);
});

test('a sector that was driven slower than before is no best, also when the lap before came to nothing', () => {
  const run = openRun();
  run.setBest();
  run.driveTo(3.01);
  run.driveTo(3.26, 0.9 * LAP_SEC);
  expect(run.view().states[0]).toBe('overall');
  run.driveTo(4.01, 1.1 * LAP_SEC);
  // About 19.1 seconds: quicker than the 20 of the best lap, but not than the 18.1 of the lap
  // before, which brought no new best.
  run.driveTo(4.26, 0.95 * LAP_SEC);
  expect(run.view().states[0]).toBe('slower');
  run.driveTo(5.01, 1.05 * LAP_SEC);
  // About 17.2 seconds, which beats the 18.1 as well.
  run.driveTo(5.26, 0.85 * LAP_SEC);
  expect(run.view().states[0]).toBe('overall');
});

test('a sector of a lap that was struck out is no longer to be beaten', () => {
  const run = openRun();
  run.setBest();
  // A lap of 64 with a first sector of 16. The simulator's best stays at 80, so in the end this
  // lap doesn't count.
  run.driveTo(4.01, 0.8 * LAP_SEC);
  run.driveTo(4.26, 0.95 * LAP_SEC);
  expect(run.view().states[0], 'it may still count').toBe('slower');
  run.driveTo(5.01, 1.1 * LAP_SEC);
  // About 18.2 seconds: slower than the 16 that was struck out, but quicker than the 18.9 of the
  // lap in between.
  run.driveTo(5.26, 0.9 * LAP_SEC);
  expect(run.view().states[0]).toBe('overall');
});

test('a rival whose best lap was not timed here has a place in the forecast', () => {
  const field = ['a', 'b', 'c'].map((key, i) => ({ ...simCar(i), key })) as never;
  const timed = { time: 80, cum: [20, 40, 80] };
  const paceOf = (best: Record<string, BestLap>, elapsed: number) =>
    paceAt(1, elapsed, 'a', field, new Map(Object.entries(best)))?.pos;
  const rivals = { b: timed, c: { time: 82, cum: null } };
  // b passes this line at 40. A lap of 82 in the proportions of b's 80 passes it at 40 * 82 / 80 =
  // 41, so the three times fall before, between and behind the two.
  expect([39, 40.5, 41.5].map((sec) => paceOf(rivals, sec))).toEqual([1, 2, 3]);
  // With no timed rival there are no proportions to go by, and so no forecast.
  expect(paceOf({ c: rivals.c }, 39)).toBeUndefined();
});

test('replays are not called, and switched off the graphics go once', () => {
  const run = openRun();
  run.wait(1);
  const { length } = run.sent;
  run.input.live = false;
  run.driveTo(1);
  expect(run.sent).toHaveLength(length);
  run.input.settings = settingsWith({}, false);
  run.wait(1);
  // One empty picture for ten frames, and it goes out although `live` is still false.
  expect(run.sent.slice(length)).toEqual([{ v: 1, sessionKey: '', qualifying: null }]);
  expect(run.engine.isRunning()).toBe(false);
});

test('on a machine that shows another one’s race, that one calls', () => {
  const run = openRun();
  run.wait(1);
  const { length } = run.sent;
  const theirs: ShowcallerSnapshot = { v: 1, sessionKey: '9:1', qualifying: null };
  // Mirroring isn't on yet, so this picture isn't passed on, and the length below stays the same.
  run.engine.mirror(theirs);
  run.engine.setMirror(true);
  run.wait(1);
  expect(run.sent).toHaveLength(length);
  run.engine.mirror(theirs);
  // Null is answered with a picture too, so that pages aren't left with the one before.
  run.engine.mirror(null);
  expect(run.sent.slice(length)).toEqual([theirs, { ...theirs, sessionKey: '' }]);
});
