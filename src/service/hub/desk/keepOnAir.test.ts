/*
 * Restarts a hub over one folder and checks which things that were put on air by hand come back.
 * Each run opens its own memory on that folder and must end it before the next run opens, so that
 * what was kept is there to be read. Race states pushed after the restart then decide what may
 * stay.
 */
import { expect, onTestFinished, test } from 'vitest';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { penaltyOffer } from '#common/race/raceControlFeed.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { startHub } from '../../../../tests/lib/testHub.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import type { RememberedRace } from '../../race/model/raceMemory.ts';
import { RaceModel } from '../../race/model/raceModel.ts';
import { nothingOnAir, openOnAirMemory } from '../../race/store/onAirMemory.ts';
import type { HubOptions } from '../contracts.ts';

const frame = { layout: {} } as never;

/**
 * `laterMs` moves only the clock of the memory; the hub itself goes on reading the real one. The
 * memory must be there before the hub starts, since starting is what puts the remembered things
 * back on air. Tests call `end` themselves to play a restart, and it runs once more when the test
 * finishes.
 */
async function openRun(folder: string, laterMs = 0, options: Partial<HubOptions> = {}) {
  const onAirMemory = await openOnAirMemory(folder, { warn: console.error }, () => Date.now() + laterMs);
  const { hub, stop } = await startHub({ onAirMemory, ...options });
  hub.start();
  const end = () => onAirMemory.dispose();
  onTestFinished(async () => {
    await stop();
    await end();
  });
  return { hub, onAirMemory, end };
}

test('a restart goes on with what is on air by hand; whoever starts later begins anew', async () => {
  const folder = tempFolder();
  const open = async (laterMs = 0) => {
    const { hub, end } = await openRun(folder, laterMs);
    // Picks from the hub's state just the fields that the memory knows, so a field added to
    // `nothingOnAir` is compared without a change here.
    const onAir = () =>
      Object.fromEntries(
        Object.keys(nothingOnAir).flatMap((key) =>
          key in hub.meta ? [[key, hub.meta[key as keyof typeof hub.meta]]] : [],
        ),
      );
    return { hub, onAir, end };
  };
  const first = await open();
  const items = [{ id: 'ad', role: 'ad', kind: 'card', holdMs: 60_000 }];
  first.hub.setSceneConfig({ media: { enabled: true, items } });
  first.hub.applyAnnouncement('Drive safely', 60_000);
  first.hub.setPitLane('closed', 'operator');
  first.hub.triggerBumper('ad');
  first.hub.applyStateMessage({ kind: 'setSequenceState', id: 'opener', frame, holdMs: 30_000 });
  first.hub.applyStateMessage({ kind: 'setCautionCause', cause: { carNumber: '7' } });
  const before = first.onAir();
  expect(before).toMatchObject({ announcement: 'Drive safely', activeBumper: { ids: ['ad'], nonce: 1 } });
  await first.end();

  // A minute on for the memory, but hardly any time for the hub, so the 60 seconds of the
  // announcement aren't over.
  const second = await open(60_000);
  expect(second.onAir()).toEqual(before);
  // Pages tell adverts apart by their numbers.
  second.hub.setSceneConfig({ media: { enabled: true } });
  second.hub.triggerBumper('ad');
  // The resumed advert had number 1. Counting anew would give this one the same number, and pages
  // would take it for the advert they know.
  expect(second.hub.meta.activeBumper?.nonce).toBe(2);
  await second.end();
  // It holds for a second restart, too.
  const third = await open(2 * 60_000);
  expect(third.onAir()).toMatchObject({ announcement: 'Drive safely' });
  await third.end();
  // What a sequence has switched stays in the scene: it can still be ended.
  expect((await open(6 * 60_000)).onAir()).toEqual({
    announcement: null,
    activeBumper: null,
    cautionCause: null,
    pitLane: null,
    activeSequences: [{ id: 'opener', frame }],
  });
});

test('the words of a test end with the run, as all else in it does', async () => {
  // Holding all tests puts a sample announcement on air. The keeper knows it by its text and
  // stores null in its place, while the pit lane, closed by hand, is kept.
  const folder = tempFolder();
  const { hub, end } = await openRun(folder);
  hub.applyStateMessage({ kind: 'setTestHoldAll', on: true });
  hub.setPitLane('closed', 'operator');
  await end();
  const { pitLane, announcement } = (await openRun(folder)).hub.meta;
  expect([pitLane?.state, announcement]).toEqual(['closed', null]);
});

const race = (patch: Partial<SimState>): SimState => ({
  ...emptySimState(),
  ...{ subSessionId: 7, sessionNum: 2, sessionKind: 'race', racePhase: 'racing' },
  cars: [simCar(1)],
  ...patch,
});

// The last column is the lane after the first state of the second run. Right after a restart, any
// flag but a caution counts as a green that was missed, hence `none` and `yellow` open the lane
// too.
test.each<[string, Partial<SimState>, string | undefined]>([
  ['the caution goes on', { flag: 'caution' }, 'closed'],
  ['it goes green', { flag: 'green' }, undefined],
  ['the green was while nobody looked', { flag: 'none' }, undefined],
  ['the same, and a corner has its yellow flag', { flag: 'yellow' }, undefined],
  ['the next session has come', { flag: 'caution', sessionNum: 3 }, undefined],
])('a pit lane that was closed for a caution, after a restart: %s', async (_, next, lane) => {
  const folder = tempFolder();
  const { hub, end } = await openRun(folder);
  // Green takes back only what `admin` has closed; a lane closed by `operator` would stay closed
  // in the second row.
  hub.setPitLane('closed', 'admin');
  hub.pushState(race({ flag: 'caution' }));
  await end();
  const after = (await openRun(folder)).hub;
  // Until a race state comes in, nothing can tell whether the caution is over, so the lane comes
  // back as it was left.
  expect(after.meta.pitLane?.state).toBe('closed');
  after.pushState(race(next));
  expect(after.meta.pitLane?.state).toBe(lane);
});

test('after a restart, too, words about a penalty leave the air with it', async () => {
  const folder = tempFolder();
  // Both runs share this race memory, so the second one knows the penalty that the first recorded.
  // Each entry is cloned, or later changes in the first run would reach what is already
  // remembered.
  const kept: RememberedRace[] = [];
  const memory = {
    recall: () => kept.at(-1) ?? null,
    keep: (one: RememberedRace) => void kept.push(structuredClone(one)),
  };
  const open = () =>
    openRun(folder, 0, { createRaceModel: (links) => new RaceModel({ ...links, memory, log: () => {} }) });
  const { hub, end } = await open();
  hub.pushState(race({}));
  const [{ carNumber } = simCar(1)] = race({}).cars;
  const say = (line: string) => ({ line, reason: null, source: 'operator' as const });
  hub.publisher.recordIssuedPenalty(say(`!black #${carNumber} D`));
  // The offer names the penalty by epoch and sequence number, so both are read straight after it
  // was recorded, before anything else can raise `lastSeq`.
  const { epoch = 0, lastSeq = 0 } = hub.publisher.raceControlBlock() ?? {};
  const offers = [penaltyOffer(epoch, lastSeq)];
  hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Drive-through', by: 'ann', offers });
  hub.pushState(race({}));
  await end();

  const after = (await open()).hub;
  after.pushState(race({}));
  expect(after.meta.announcement).toBe('Drive-through');
  after.publisher.recordIssuedPenalty(say(`!clear #${carNumber}`));
  // The words go when the next state is pushed, not at the moment the penalty is cleared.
  after.pushState(race({}));
  expect(after.meta.announcement).toBeNull();
});

// A league withdraws its season and its drivers' profiles one after the other.
test.each([1, 2])(
  'names that must be forgotten (%s×) are not kept for a restart, all else is',
  async (times) => {
    const folder = tempFolder();
    const { hub, onAirMemory, end } = await openRun(folder);
    hub.setPitLane('closed', 'operator');
    hub.applyAnnouncement('Ann Lee is investigated');
    const cause = { driverName: 'Ann Lee' };
    // The second cause is a copy: equal in content, but a new object.
    for (const again of [cause, { ...cause }])
      hub.applyStateMessage({ kind: 'setCautionCause', cause: again });
    for (let time = 0; time < times; time++) {
      await onAirMemory.forget(false);
      // A race that goes on gives the hub a reason to keep what is on air again, and the names
      // must not get back into the memory that way.
      hub.pushState(race({}));
    }
    await end();
    const { announcement, cautionCause, pitLane } = (await openRun(folder)).hub.meta;
    expect([announcement, cautionCause, pitLane?.state]).toEqual([null, null, 'closed']);
  },
);
