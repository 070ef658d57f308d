/*
 * Plays races to the director and checks which cars it cuts to, and when. The first test runs a
 * whole simulated race; most others go through watch, which steps the director four times a second
 * over a calm field, notes each cut in the memory and shows that car as the focused one on the
 * next tick. A test changes the calm view by a function of the seconds gone by. The expected times
 * rest on the default settings, so a new default for a shot's length can move them.
 */
import { expect, test } from 'vitest';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { directRace } from '../../../../tests/lib/directedRace.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { newDirectorMemory, noteCut } from './directorMemory.ts';
import type { DirectorView } from './directorTick.ts';
import { stepDirector } from './stepDirector.ts';

/**
 * Without armed the director would only tell its next car and not cut.
 */
const settings: AutoDirector = { ...defaultSceneConfig.autoDirector, enabled: true, armed: true };
/** Thousands of snapshots: long on a busy machine. */
const timeout = 60_000;

test('a whole race is worth watching', { timeout }, () => {
  const mishaps = [
    { kind: 'spin', at: 40, carIdx: 11, force: 0.5 },
    { kind: 'contact', at: 110, carIdx: 8, force: 0.5 },
    { kind: 'wall', at: 200, carIdx: 3, force: 0.5 },
  ] as const;
  const { cuts, happened, finishGapSec, endedAt, fieldSize } = directRace(settings, {
    event: 'road',
    seed: 4,
    mishaps,
  });
  // A shot lasts until the next cut, the last one until the end of the race.
  const shots = cuts.map((cut, i) => ({ ...cut, sec: (cuts[i + 1]?.time ?? endedAt) - cut.time }));

  // One of the two cars has to be on air at the event or at most 2 s later. For an event at 40 a
  // shot that begins at 42 counts, one that ends at 40 does not.
  const isSeen = ({ time, carIdx, otherCarIdx }: (typeof happened)[number]) =>
    shots.some(
      (shot) =>
        (shot.carIdx === carIdx || shot.carIdx === otherCarIdx) &&
        shot.time <= time + 2 &&
        shot.time + shot.sec > time,
    );
  // Without events the next check would pass on an empty list.
  expect(happened.length).toBeGreaterThan(4);
  expect(happened.filter((one) => !isSeen(one))).toEqual([]);

  // Only an incident ends a shot that has just begun.
  const enders = shots.flatMap(({ sec }, i) =>
    sec < settings.config.minOnAirSec ? (cuts[i + 1]?.situation ?? []) : [],
  );
  // Equal sets also ask for at least one shot that was cut short; with none the set would be empty
  // and the test would fail.
  expect(new Set(enders)).toEqual(new Set(['incident']));
  // An incident is worth going back for.
  const isPingPong = ({ situation }: (typeof cuts)[number], i: number) =>
    i > 2 &&
    situation !== 'incident' &&
    cuts[i]?.carIdx === cuts[i - 2]?.carIdx &&
    cuts[i - 1]?.carIdx === cuts[i - 3]?.carIdx;
  // Cars A, B, A, B in a row are caught at the fourth cut; A, B, A is still allowed.
  expect(cuts.filter(isPingPong)).toEqual([]);

  const backmarkers = shots.filter(({ position }) => position > (2 / 3) * fieldSize);
  expect(backmarkers.reduce((sum, { sec }) => sum + sec, 0) / endedAt).toBeGreaterThan(0.05);
  expect(finishGapSec).toBeLessThan(1);
});

/** Twenty cars with gaps of three seconds; nobody fights. */
const field = Array.from({ length: 20 }, (_, i) =>
  simCar(i, { gapToLeaderSec: 3 * i, lapDistPct: 0.5, lastLapTimeSec: 90, carNumber: `${i}` }),
);
/**
 * Time passes in watch, but this view stands still: the cars keep their gaps and 20 laps remain
 * unless a test says otherwise.
 */
const race: DirectorView = {
  standings: field,
  focusedCarIdx: null,
  inReplay: false,
  isOperatorsShot: false,
  sessionKind: 'race',
  flag: 'none',
  startLight: false,
  oneToGreen: false,
  radioTransmitCarIdx: null,
  lapsRemaining: 20,
  timeRemainingSec: null,
  finalLap: false,
  incidents: [],
  fastestLaps: [],
  fastestSectors: [],
};

/** Follows its own cuts for some seconds, four ticks each, and gives what each car had of the air time. */
function watch(
  chosen: AutoDirector,
  sec: number,
  viewAt: (sec: number) => Partial<DirectorView> = () => ({}),
) {
  // Each run has its own memory, so runs with different settings can be compared.
  const memory = newDirectorMemory();
  const airTime = new Map<number, number>();
  const cuts: { at: number; carIdx: number; situation: string }[] = [];
  for (let tick = 0; tick < 4 * sec; tick++) {
    const now = tick * 250;
    // The order counts: what a test gives comes last and can replace the focused car, as an
    // operator's shot does.
    const view = { ...race, focusedCarIdx: memory.currentCarIdx, ...viewAt(now / 1000) };
    const { cut } = stepDirector(memory, view, chosen, now);
    if (cut) {
      // stepDirector only proposes a cut. Unless it is noted before the next tick, the memory does
      // not know the new car or when its shot began.
      noteCut(memory, cut.carIdx, cut.situation, chosen, false, now);
      cuts.push({ at: now / 1000, carIdx: cut.carIdx, situation: cut.situation });
    }
    // Counted after the cut, so a car gets the tick on which it comes on air; -1 collects ticks
    // before the first cut.
    const shown = memory.currentCarIdx ?? -1;
    airTime.set(shown, (airTime.get(shown) ?? 0) + 1 / (4 * sec));
  }
  const shareOf = (cars: (carIdx: number) => boolean) =>
    [...airTime].reduce((sum, [carIdx, share]) => sum + (cars(carIdx) ? share : 0), 0);
  return { cuts, shareOf };
}

/**
 * The config is merged one level deep: whoever passes weights has to pass all of them.
 */
const withConfig = (
  config: Partial<AutoDirector['config']>,
  others: Partial<AutoDirector> = {},
): AutoDirector => ({
  ...settings,
  ...others,
  config: { ...settings.config, ...config },
});

test('bands of places and selected cars get the air time that the operator gives them', () => {
  const bands = [
    { from: 1, to: 5, share: 0.5 },
    { from: 6, to: null, share: 0.5 },
  ];
  // Places 1 to 5 are the cars 0 to 4. Their share may lie between 0.4 and 0.6, as whole shots do
  // not divide the time exactly.
  const half = watch(withConfig({ positionBands: { basis: 'overall', bands } }), 900);
  expect(Math.abs(half.shareOf((carIdx) => carIdx < 5) - 0.5)).toBeLessThan(0.1);

  const selection = { ...settings.selection, carNumbers: ['12', '15'] };
  const mine = watch(withConfig({ selectionBias: 0.5 }, { selection }), 900);
  expect(Math.abs(mine.shareOf((carIdx) => carIdx === 12 || carIdx === 15) - 0.5)).toBeLessThan(0.1);
  const only = watch(withConfig({}, { selection, selectionScope: 'constrain' }), 300);
  expect(only.shareOf((carIdx) => carIdx === 12 || carIdx === 15)).toBeCloseTo(1);

  const ofLastWeek = { ...settings.selection, carNumbers: ['99'], teams: ['Gone Racing'] };
  const whoever = withConfig({}, { selection: ofLastWeek, selectionScope: 'constrain' });
  // Nobody here fits this selection, so stepDirector puts an empty one in its place. Even
  // 'constrain' then gives the same cuts as the plain settings.
  expect(watch(whoever, 100).cuts).toEqual(watch(settings, 100).cuts);
});

test('the camera waits for a voice, but not for a crash; it rests while a replay plays', () => {
  const crash = { id: 1, carIdx: 9, kind: 'contact', wallTime: 21_000 } as const;
  const { cuts } = watch(withConfig({ followRadio: true }), 40, (sec) => ({
    radioTransmitCarIdx: sec >= 2 && sec < 9 ? 7 : null,
    incidents: sec >= 21 ? [crash] : [],
    inReplay: sec >= 24,
  }));
  // The voice begins at 2 s but has to wait until the first shot has had its shortest time, at 6
  // s. The crash at 21 s ends a shot only 3 s old. From 24 s on the replay stops all cuts, though
  // the run goes on to 40 s.
  expect(cuts).toEqual([
    { at: 0, carIdx: 0, situation: 'leader' },
    { at: 6, carIdx: 7, situation: 'radio' },
    { at: 18, carIdx: 1, situation: 'default' },
    { at: 21, carIdx: 9, situation: 'incident' },
  ]);
});

test('a pass far back does not end a fight for the lead', () => {
  const { cuts } = watch(settings, 15, (sec) => {
    const standings = field.map((car) => {
      const { carIdx } = car;
      if (carIdx === 1) return { ...car, gapToLeaderSec: 0.3 };
      if (carIdx < 16 || carIdx > 17) return car;
      // The comparison with 12 is done first: car 16 is 17th before 12 s and 18th after, car 17
      // the other way round.
      const position = (carIdx === 16) === sec < 12 ? 17 : 18;
      return { ...car, position, classPosition: position, gapToLeaderSec: position === 17 ? 48 : 48.3 };
    });
    return { standings };
  });
  // Cars 0 and 1 are 0.3 s apart all the while, so the pass at 12 s must not bring a second cut.
  expect(cuts.map(({ at, carIdx }) => [at, carIdx])).toEqual([[0, 0]]);
});

const fightAhead = field.map((car) => (car.carIdx === 1 ? { ...car, gapToLeaderSec: 0.3 } : car));
const weights = { ...settings.config.weights, leader: 2 };

test.each([
  [
    'the fight for the lead stays on air, from the other car when the time on one is up',
    settings,
    [
      [0, 0],
      [30, 1],
      [60, 0],
    ],
  ],
  ['a leader who is worth more than any fight stays himself', withConfig({ weights }), [[0, 0]]],
])('%s', (_, chosen, expected) => {
  // This fastest lap is in the view for the whole run, and neither row expects a cut to car 7.
  const fastestLaps = [{ id: 1, carIdx: 7, wallTime: 15_000 }];
  const { cuts } = watch(chosen, 70, () => ({ standings: fightAhead, fastestLaps }));
  expect(cuts.map(({ at, carIdx }) => [at, carIdx])).toEqual(expected);
});

test('with chosen cars only they are heard', () => {
  const selection = { ...settings.selection, carNumbers: ['12', '15'] };
  const talk = (carIdx: number) =>
    watch(withConfig({ followRadio: true }, { selection }), 60, () => ({ radioTransmitCarIdx: carIdx })).cuts;
  // With a selection mayTalk asks for a selected car: 12 is one, 7 is not, though it talks for the
  // whole minute.
  expect(talk(12).map(({ situation }) => situation)).toContain('radio');
  expect(talk(7).map(({ situation }) => situation)).not.toContain('radio');
});

test('a person keeps the camera; the director goes on afterwards, and from the start only when told to', () => {
  const operators = (sec: number) => sec >= 8 && sec < 23;
  const { cuts } = watch(settings, 30, (sec) => ({
    isOperatorsShot: operators(sec),
    ...(operators(sec) && { focusedCarIdx: 17 }),
    incidents: sec >= 10 && sec < 23 ? [{ id: 1, carIdx: 9, kind: 'contact', wallTime: 10_000 }] : [],
  }));
  // The first tick without the operator's shot is at 23 s, and the director cuts at once. It goes
  // to car 1 and not to car 9, whose crash came and went while the operator had the camera.
  expect(cuts.map(({ at, carIdx }) => [at, carIdx])).toEqual([
    [0, 0],
    [23, 1],
  ]);
  expect(watch({ ...settings, armed: false }, 60).cuts).toEqual([]);
});

test('on the last lap a fight further back makes room for those in front', () => {
  // Puts car 12 at 0.3 s behind car 11, which is 33 s behind the leader.
  const standings = field.map((car) => (car.carIdx === 12 ? { ...car, gapToLeaderSec: 33.3 } : car));
  const { cuts } = watch(settings, 90, (sec) => ({ standings, finalLap: sec >= 30 }));
  const shownAt = (sec: number) => cuts.findLast(({ at }) => at <= sec)?.carIdx;
  expect([11, 12]).toContain(shownAt(30));
  // From the last lap on only the front-running places are left as candidates. This would also
  // pass without any cut, so the check below makes sure that the picture has moved to the front.
  expect(
    cuts.filter(({ at }) => at > 30).map(({ carIdx }) => carIdx < settings.config.frontRunningTo),
  ).not.toContain(false);
  expect(shownAt(60)).toBeLessThan(5);
});

const finish = {
  status: 'finished',
  lapsDown: 0,
  gapToWinnerSec: 0,
  intervalSec: null,
  classIntervalSec: null,
  source: '',
} as const;

test('the winner stays on air past the line, whatever begins behind him', () => {
  const { cuts } = watch(settings, 30, (sec) => {
    const isHome = sec >= 10;
    const standings = field.map((car) => {
      if (car.position === 1) return { ...car, lapDistPct: isHome ? 0.01 : 0.9, ...(isHome && { finish }) };
      return car.carIdx === 7 && isHome ? { ...car, gapToLeaderSec: 18.2 } : car;
    });
    // The flag comes with another message than the cars.
    const isFlagOut = sec >= 10.5;
    // For half a second the winner is home under a white flag, so his own finish has to tell of
    // the win.
    return { standings, finalLap: !isFlagOut, flag: isFlagOut ? 'checkered' : 'white' };
  });
  // The last tick before the line, at 9.75 s, holds the picture for 5 s more, until 14.75 s. Only
  // then may the fight that began at 10 s, car 7 at 0.2 s behind car 6, take it.
  expect(cuts.slice(0, 2).map(({ at, carIdx }) => [at, carIdx])).toEqual([
    [0, 0],
    [14.75, 6],
  ]);
});

test('a winner who comes past on the line gets the picture behind it', () => {
  const { cuts } = watch(settings, 20, (sec) => {
    const isHome = sec >= 10;
    const standings = field.map((car) => {
      if (car.carIdx > 1) return car;
      // Car 0 leads until 10 s, then car 1 does.
      const position = (car.carIdx === 0) === isHome ? 2 : 1;
      const end = isHome && { finish };
      return {
        ...car,
        position,
        classPosition: position,
        gapToLeaderSec: (position - 1) / 10,
        lapDistPct: 0.99,
        ...end,
      };
    });
    return { standings, finalLap: !isHome, flag: isHome ? 'checkered' : 'white' };
  });
  // The win is noted at 10 s and the line itself stays in the picture for 1.5 s, so the cut to the
  // new winner comes at 11.5 s.
  expect(cuts.slice(0, 2).map(({ at, carIdx }) => [at, carIdx])).toEqual([
    [0, 0],
    [11.5, 1],
  ]);
});

test('while others still fight their way to the line nobody watches those who are home', () => {
  const fights = [12, 16];
  // Cars 0 to 9 are home. Cars 12 and 16 are each 0.5 s behind the car in front: 33.5 against 33
  // and 45.5 against 45.
  const standings = field.map((car) => ({
    ...car,
    ...(car.carIdx < 10 && { finish }),
    ...(fights.includes(car.carIdx) && { gapToLeaderSec: 3 * car.carIdx - 2.5 }),
  }));
  const { cuts } = watch(settings, 120, () => ({ standings, flag: 'checkered', lapsRemaining: 0 }));
  // The first cut goes to the winner and is left out below, so this leaves at least two to check.
  expect(cuts.length).toBeGreaterThan(2);
  // The first one has just won.
  expect(cuts.slice(1).filter(({ carIdx }) => carIdx < 10)).toEqual([]);
});

test('nobody watches a car that stands in its stall for good', () => {
  const standing = { trackLoc: 'in-pit-stall', onPitRoad: true, pitTimeSec: 90 } as const;
  const out = [3, 4, 5];
  const watchField = (sessionKind: 'race' | 'qualifying', pitBoxTimeSec: number) => {
    const standings = field.map((car) =>
      out.includes(car.carIdx) ? car : { ...car, ...standing, pitBoxTimeSec },
    );
    return new Set(watch(settings, 120, () => ({ standings, sessionKind })).cuts.map(({ carIdx }) => carIdx));
  };
  expect(watchField('qualifying', 10)).toEqual(new Set(out));
  // In qualifying 10 s in the box are enough to leave a car out. In a race that may be a normal
  // stop, so the leader is still shown, and only a long stand such as 89.5 s rules him out. Equal
  // sets also ask that each of the three driving cars comes on air.
  expect(watchField('race', 89.5)).toEqual(new Set(out));
  expect(watchField('race', 10)).toContain(0);
});

test('the time on a shot follows the situation and the flag', () => {
  const { situations } = settings.cameraPrefs;
  const battle = { ...situations.battle, dwellSec: 20 };
  const cameraPrefs = { enabled: true, situations: { ...situations, battle } };
  const dwells = (['battle', 'leader'] as const).map((situation) => {
    const memory = newDirectorMemory();
    noteCut(memory, 3, situation, { ...settings, cameraPrefs }, true, 1000);
    // nextCutAt is a time on the same clock as the 1000 passed in, so that is taken off to get the
    // length of the shot.
    return memory.nextCutAt - 1000;
  });
  // The battle gets one and a half times the 20 s set above; the leader's time comes from the
  // default situations.
  expect(dwells).toEqual([30_000, 18_000]);
});
