/*
 * Runs the whole reader against a simulator made in memory. Frames of a made-up race or weekend
 * are written into an image of the shared memory, read back by `IracingReader`, and compared with
 * what `SnapshotBuilder` makes of the same frames directly. Other tests cover a simulator that
 * vanishes, session text that can't be used, the search for paints, camera commands and the count
 * of missing cars. Time is a plain number that the tests move, so waiting costs nothing.
 */
import equal from 'fast-deep-equal';
import { expect, test } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { IMAGE_BYTES, IracingImage } from '../../../../tests/lib/iracingImage.ts';
import { iracingText, iracingVariables } from '../../../../tests/lib/iracingWords.ts';
import { rawRace } from '../../../../tests/lib/rawRace.ts';
import { endurance } from '../mock/events.ts';
import { MockWeekend } from '../mock/weekend.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { RawCar } from '../types.ts';
import { broadcasts } from './broadcasts.ts';
import { IracingMemory } from './memory.ts';
import type { FromWorker } from './messages.ts';
import { unpackState } from './packedState.ts';
import { IracingReader } from './reader.ts';

const log = { debug: () => {} };
const config = {
  liveOrder: false,
  gridInvert: { heat: 'auto', feature: 'auto' },
  gridInvertApi: null,
} as const;

/**
 * Gives one reader with everything around it under the test's control: the image it reads, the
 * text, the clock, whether the simulator counts as running, and lists of what it sent, posted and
 * asked paints for.
 */
function simulator(cars = 5) {
  const race = rawRace({ cars });
  const image = new IracingImage(Buffer.alloc(IMAGE_BYTES));
  const script = { text: iracingText(race.frame(15)), sent: [] as number[][] };
  const posted: FromWorker[] = [];
  const painted: string[] = [];
  // The clock starts far from 0, so the first state is at once due for saving.
  const clock = { ms: 100_000, isUp: true };
  const reader = new IracingReader({
    memory: new IracingMemory(image.shared()),
    broadcast: (...message) => void script.sent.push(message),
    isSimulatorUp: async () => clock.isUp,
    post: (message) => void posted.push(message),
    paintUrl(car) {
      painted.push(car.carNumber);
      return null;
    },
    config,
    restore: null,
    log,
    now: () => clock.ms,
  });
  let last: SimState | null = null;
  /** Answers the state that was made of what the simulator shows, if any. */
  const step = async (): Promise<SimState | undefined> => {
    // One step is a tenth of a second, the same as a tick of the race below.
    clock.ms += 100;
    // Emptied in place, because the reader goes on pushing into this very array. Afterwards it
    // holds only what the latest step posted.
    posted.length = 0;
    await reader.step();
    const packed = posted.find((message) => message.type === 'state')?.state;
    // A packed state is unpacked against the one before it, so every posted state has to pass
    // through here, in order.
    if (packed) last = unpackState(packed, last);
    // Undefined when this step posted no state, even if an earlier one did.
    return packed && (last ?? undefined);
  };
  // Shows a new frame together with the present text, then steps. Calling `step` alone means that
  // the simulator shows nothing new.
  const read = (time: number, patch?: (car: RawCar) => Partial<RawCar>) => {
    image.show(iracingVariables(race.frame(time, patch)), script.text);
    return step();
  };
  return { race, image, script, posted, painted, clock, reader, read, step };
}

test('a race read from the simulator is the race that was driven', async () => {
  const { race, read, posted } = simulator();
  const builder = new SnapshotBuilder({ log });
  const saves: number[] = [];
  // Counts in whole ticks and divides, since adding 0.1 again and again would drift away from the
  // exact times.
  for (let tick = 150; tick <= (race.finishAt + 5) * 10; tick++) {
    const time = tick / 10;
    const state = await read(time);
    // This builder gets the frame without the detour through memory, and has to see each one too,
    // as it builds on earlier frames.
    const driven = builder.build(race.frame(time));
    expect(state?.cars, `at ${time}`).toEqual(driven.cars);
    expect(state).toMatchObject({ racePhase: driven.racePhase, countdownBinding: null, trackLengthM: 2400 });
    if (posted.some((message) => message.type === 'state-snapshot')) saves.push(time);
  }
  // Every 5 s, and as soon as the race is won.
  expect(saves.slice(0, 4)).toEqual([15, 20, 25, 30]);
  expect(saves.find((time) => time >= race.finishAt)).toBeLessThan(race.finishAt + 0.5);
});

test('a weekend of four classes is the same on air, read from the simulator or not', async () => {
  const { image, step } = simulator();
  const builder = new SnapshotBuilder({ log });
  const weekend = new MockWeekend({
    event: endurance,
    carCount: 24,
    seed: 1,
    subSessionId: 7,
    paintUrl: () => null,
  });
  const replay = { state: 'live', speed: 1, slowMotion: false, frame: 0, framesToLive: 0 } as const;
  // Runs through all sessions of the weekend, comparing after every fifth step.
  for (;;) {
    for (let steps = 0; steps < 5; steps++) weekend.step();
    if (weekend.isOver) return;
    const frame = weekend.frame();
    // A driver who takes over is in the simulator's results of the running session at once.
    const blocks = frame.blocks.map((block) => ({ ...block, rows: block.rows.map((row) => ({ ...row })) }));
    // Works on the copied rows, so the weekend's own results stay untouched.
    for (const row of blocks[weekend.sessionNum]?.rows ?? []) {
      const { custId, driverName } = frame.cars.find(({ who }) => who.carIdx === row.carIdx)?.who ?? row;
      Object.assign(row, { custId, driverName });
    }
    frame.blocks = blocks;
    // The same changed frame goes to both sides: into the image, and straight to the builder.
    Object.assign(frame.state, { replay, camCameraState: 0, windSpeedKph: 18 });
    // Speeds are worked out here, too.
    for (const car of frame.cars) car.speedKph = null;
    image.show(iracingVariables(frame), iracingText(frame));
    const state = await step();
    const driven = Object.entries(builder.build(frame));
    // Keeps only the fields that differ, so a failure names those instead of printing two whole
    // states.
    const others = driven.filter(([field, value]) => !equal(state?.[field as keyof SimState], value));
    expect(others, `session ${weekend.sessionNum} at ${weekend.time} s`).toEqual([]);
  }
});

test('the simulator goes and comes back', async () => {
  const { read, step, image, clock, posted } = simulator();
  expect(await read(30)).toBeDefined();
  image.end();
  // The memory has ended but the simulator still counts as running, as while it loads, so nothing
  // is announced yet.
  expect(await step()).toBeUndefined();
  expect(posted).toEqual([]);
  clock.isUp = false;
  await step();
  // The search is announced once; the next step stays silent.
  expect(posted).toEqual([{ type: 'searching' }]);
  await step();
  expect(posted).toEqual([]);
  // A frame at session time 0 is passed over and gives no state.
  expect(await read(0)).toBeUndefined();
  expect(await read(35)).toMatchObject({ eventEpoch: 0, cars: { length: 5 } });

  // Ended by force: its memory stays as it was.
  expect(await step()).toBeUndefined();
  expect(posted).toEqual([]);
  // Just now a missing frame was no reason to let go. After three more seconds without one the
  // connection is dropped, and the search is announced again because a state was posted in
  // between.
  clock.ms += 3000;
  await step();
  expect(posted).toEqual([{ type: 'searching' }]);
  expect(await read(36)).toBeDefined();
});

test('text that can not be used is reported after a while, and the last good one stays', async () => {
  const { read, script, clock, reader } = simulator();
  await read(30);
  // A text without drivers gives no event, so the five cars of the earlier text remain.
  script.text = 'WeekendInfo:\n TrackName: here\n';
  expect((await read(31))?.cars).toHaveLength(5);
  expect(reader.diagnostics().sessionParseFailing).toBe(false);
  // The fault is reported only once it has lasted, as a single bad text may be followed by a good
  // one.
  clock.ms += 10_000;
  expect(reader.diagnostics().sessionParseFailing).toBe(true);
  script.text = iracingText(rawRace({ cars: 6 }).frame(15));
  expect((await read(32))?.cars).toHaveLength(6);
  expect(reader.diagnostics().sessionParseFailing).toBe(false);
});

test('a simulator whose text can never be used is connected, without a session', async () => {
  const { read, script, clock, reader } = simulator();
  script.text = 'WeekendInfo:\n TrackName: here\n';
  // Nothing is posted at first, and after ten seconds an empty state that only says which
  // simulator it is.
  expect(await read(30)).toBeUndefined();
  clock.ms += 10_000;
  expect(await read(40)).toMatchObject({ sim: 'iracing', sessionKind: 'unknown', cars: [] });
  expect(reader.diagnostics().sessionParseFailing).toBe(true);
});

test('new results are read without another search for all paints', async () => {
  const { read, script, painted } = simulator(2);
  await read(30);
  // `$&` puts the found word back and adds a row behind it. The driver section stays the same, so
  // no paint is asked for again.
  script.text = script.text.replace('ResultsPositions:', '$&\n   - CarIdx: 1\n     Position: 1');
  expect((await read(31))?.sessionResults?.[0]?.rows).toMatchObject([{ carNumber: '2', position: 1 }]);
  expect(painted).toEqual(['1', '2']);
  // This changes the driver section, and both cars are looked up anew, not just the renamed one.
  script.text = script.text.replace('CarNumber: "2"', 'CarNumber: "22"');
  await read(32);
  expect(painted).toEqual(['1', '2', '1', '22']);
});

test('a camera finds a car by its number as shown', async () => {
  const { read, script, reader } = simulator();
  script.text = script.text.replace(
    'CarNumber: "3"\n   CarNumberRaw: 3',
    'CarNumber: "03"\n   CarNumberRaw: 2003',
  );
  await read(30);
  // No car is shown as '3' any more, so of the three commands only two are sent, the first with
  // the raw number 2003.
  for (const carNumber of ['03', '3', '4'])
    reader.take({ type: 'camToCarNumber', carNumber, group: 9, camera: 0 });
  expect(script.sent).toEqual([
    [broadcasts.camSwitchNum, 2003, 9, 0],
    [broadcasts.camSwitchNum, 4, 9, 0],
  ]);
});

test('cars that the simulator leaves out of its world are counted', async () => {
  const { read, script, reader } = simulator();
  const text = script.text;
  // Car 4 gains a lap in the results at every call, while the telemetry says where it is.
  const readAfter = async (laps: number, loc: RawCar['loc']) => {
    script.text = text.replace('ResultsPositions:', `$&\n   - CarIdx: 4\n     LapsComplete: ${laps}`);
    await read(60 + laps, (car) => (car.who.carIdx === 4 ? { loc } : {}));
    return reader.diagnostics().maxCars;
  };
  // One reading is not enough. At the second the car has gained a lap without being in the world,
  // which proves that it drives unseen: 4 of 5 cars are there.
  expect(await readAfter(1, 'not-in-world')).toBeNull();
  expect(await readAfter(2, 'not-in-world')).toEqual({ field: 5, inWorld: 4 });
  expect(await readAfter(3, 'on-track')).toBeNull();
});
