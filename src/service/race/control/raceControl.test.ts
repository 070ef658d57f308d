/*
 * Drives race control through made-up races and checks the cues, yellow zones, penalties and race
 * time in its block. `follow` builds a control and one simulator state, and its `run` steps both
 * in quarter seconds, so tests read as a script of stretches in order, each starting where the
 * last one ended. A patch stays in the state for later stretches; a tried flag lasts for its own
 * stretch. Penalty tests send chat lines between stretches, so the session clock decides what is
 * still recent. The last test steps behind a replay instead, without `follow`.
 */
import { expect, test } from 'vitest';
import type { PenaltyType, SimFlag } from '#common/domain/enums.ts';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { isPenaltyOpen } from '#common/race/openPenalties.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  annotatePenalty,
  blockForPages,
  createRaceControl,
  raceControlBlock,
  recordIssuedPenalty,
  stepBehindReplay,
  stepRaceControl,
} from './raceControl.ts';

const corners = [
  { lapPct: 0.1, name: 'Turn 1', dx: 0, dy: 0 },
  { lapPct: 0.5, name: 'Turn 2', dx: 0, dy: 0 },
];
const inRace = { subSessionId: 1, sessionNum: 2, sessionKind: 'race', racePhase: 'racing' } as const;
/**
 * Three sectors: a car at 0.4 or 0.6 of the lap is in the second one, from 0.33 to 0.66, which
 * zones count as sector 2.
 */
const sectorStartPct = [0, 0.33, 0.66];

/** Follows a race of 40 laps; `run` gives the cues of that stretch as "kind@second". `tried`: a flag that only viewers see. */
function follow(first: Partial<SimState> = {}) {
  const control = createRaceControl(1);
  let state: SimState = {
    ...emptySimState(),
    ...inRace,
    sectorStartPct,
    sessionLapsTotal: 40,
    cars: [simCar(0), simCar(1)],
    ...first,
  };
  function run(seconds: number, patch: Partial<SimState> = {}, tried?: SimFlag): string[] {
    // Taken before the stretch, so that cues of earlier stretches are left out of the answer.
    const { lastSeq } = raceControlBlock(control);
    for (const end = state.sessionTime + seconds; state.sessionTime < end; ) {
      state = { ...state, ...patch, sessionTime: state.sessionTime + 0.25 };
      stepRaceControl(control, { state, flag: tried ?? state.flag, corners, now: 0 });
    }
    const { cues } = raceControlBlock(control);
    return cues.filter((cue) => cue.seq > lastSeq).map((cue) => `${cue.kind}@${Math.ceil(cue.sessionTime)}`);
  }
  run(1);
  /** Nothing comes from the simulator. */
  const pause = (seconds: number) => {
    // The clock jumps without a step, so the next step finds its previous snapshot this many
    // seconds back.
    state = { ...state, sessionTime: state.sessionTime + seconds };
  };
  return { control, run, pause, block: () => raceControlBlock(control) };
}

const onLap = (lap: number, patch: Partial<SimCar> = {}) => [
  simCar(0, { lapsCompleted: lap - 1, ...patch }),
  simCar(1),
];

test('the cues of a race come once, when the flag or the leader says so', () => {
  const { run, block } = follow({ racePhase: 'pre' });
  // Before the start neither caution nor red is called, because both cues depend on the race
  // phase.
  expect(run(9, { flag: 'caution' }).concat(run(10, { flag: 'red' }), run(10, { flag: 'none' }))).toEqual([]);
  expect(run(10, { racePhase: 'racing', flag: 'green' })).toEqual(['green@31']);
  expect(run(10, { flag: 'caution' })).toEqual(['safetyCar@41']);
  // The second announcement stays silent because the safety car's return is told once in a
  // caution; a green flag or a new safety car cue allows it again.
  const comesIn = [run(2, { oneToGreen: true }), run(2, { oneToGreen: false }), run(2, { oneToGreen: true })];
  expect(comesIn).toEqual([['safetyCarIn@51'], [], []]);
  expect(run(10, { flag: 'green' })).toEqual(['green@57']);
  expect(run(100, { flag: 'red' }).concat(run(100, { flag: 'green' }))).toEqual(['red@67', 'green@167']);

  // White flag and lap count both point to lap 40 here, and one cue comes. The distance 40 is then
  // noted, so the count can't announce it again once the 30 seconds of spacing are over.
  expect(run(40, { flag: 'white', cars: onLap(40) })).toEqual(['finalLap@267']);
  // A long last lap with a local yellow in the middle.
  expect(run(40, { flag: 'yellow' }).concat(run(40, { flag: 'white' }))).toEqual([]);
  // Overtime.
  expect(run(40, { sessionLapsTotal: 42, cars: onLap(42) })).toEqual(['finalLap@387']);

  const finish = { status: 'finished', lapsDown: 0, gapToWinnerSec: 0, source: '' } as const;
  const home = onLap(43, { finish: { ...finish, intervalSec: null, classIntervalSec: null } });
  expect(run(10, { flag: 'checkered', racePhase: 'checkered', cars: home })).toEqual(['chequered@427']);
  expect(run(90, { racePhase: 'cooldown' })).toEqual([]);
  expect(block().cues.at(-1)).toMatchObject({ lap: 42 });
  const raceTime = () => blockForPages(block(), 600)?.raceTime;
  // Green came at 30.25 and the chequered flag at 426.25, which makes 396 seconds.
  expect(raceTime()).toMatchObject({ winnerCarIdx: 0, elapsedSec: 396 });
  // A penalty makes another one the winner: he has a time of his own.
  const second = { ...finish, intervalSec: null, classIntervalSec: null };
  const [first, next] = home;
  // While the first car still leads, the second one's arrival is noted as 426.25 + 2.8 = 429.05.
  // This has to come before the swap, as the gap is 0 once that car is the winner.
  run(1, { cars: [first as SimCar, simCar(1, { finish: { ...second, gapToWinnerSec: 2.8 } })] });
  run(1, { cars: [{ ...(next as SimCar), position: 1, finish: second }] });
  // 429.05 less the start at 30.25 gives 398.8; the moment of the swap plays no part.
  expect(raceTime()).toMatchObject({ winnerCarIdx: 1, elapsedSec: 398.8 });

  expect(run(1, { sessionNum: 3 })).toEqual([]);
  expect(block()).toMatchObject({ sessionKey: '1:0:3', cues: [], raceTime: null });
});

test('a flag that is tried out is called, and ends no race', () => {
  const { run, block } = follow({ racePhase: 'pre' });
  expect(run(9, { racePhase: 'racing', flag: 'green' })).toEqual(['green@2']);
  // The state's own flag stays green. The watch's record of the final lap is put back after the
  // cue, which lets the real one be announced at 201.
  expect(run(40, {}, 'white')).toEqual(['finalLap@11']);
  expect(run(50, {}, 'checkered')).toEqual(['chequered@51']);
  expect(run(100)).toEqual([]);
  expect(block().raceTime).toMatchObject({ finished: false });
  expect(run(40, { cars: onLap(40) })).toEqual(['finalLap@201']);
  expect(run(10, { flag: 'checkered' })).toEqual(['chequered@241']);
  // No car has a finish here, so the leader at the flag is taken as the winner: 240.25 - 1.25 =
  // 239.
  expect(block().raceTime).toMatchObject({ finished: true, winnerTimeSec: 239 });
});

test('who comes late to a race is told of nothing that is past', () => {
  const { run } = follow({ flag: 'caution', oneToGreen: true });
  // The caution and the one-to-green signal were there in the first snapshot, so neither is a
  // change.
  expect(run(10)).toEqual([]);
  expect(run(10, { flag: 'green' })).toEqual(['green@12']);
});

test('only a restart that came while the simulator was away is old when it is told', () => {
  const { run, pause, block } = follow({ flag: 'caution' });
  run(10, { flag: 'green' });
  run(60, { flag: 'caution' });
  // The next step is 40.25 seconds after the last one, more than the 3 that count as fresh, so
  // that restart is late.
  pause(40);
  run(10, { flag: 'green' });
  run(60, { flag: 'caution' });
  pause(40);
  // Two ticks still under caution renew the previous time. The green that follows is then a
  // quarter second old, although the pause was just as long.
  run(0.5);
  run(10, { flag: 'green' });
  const restarts = block().cues.filter((cue) => cue.kind === 'green');
  expect(restarts.map(({ late = false }) => late)).toEqual([false, true, false]);
});

test('a flag that flickers gives one cue', () => {
  const { run } = follow({ flag: 'green' });
  const flags = ['caution', 'green', 'caution', 'green', 'caution'] as const;
  // The last caution comes at 5.25, 4 seconds after the cue at 1.25 and so within the spacing of
  // 5. The greens between are silent too, since a restart also keeps its distance from the safety
  // car cue.
  expect(flags.flatMap((flag) => run(1, { flag }))).toEqual(['safetyCar@2']);
});

test('cars in trouble open a zone in their sector, which clears when they are gone', () => {
  const { run, block } = follow({ flag: 'yellow' });
  const stopped = { speedKph: 0, lapDistPct: 0.4 };
  const [leader, first, second] = [simCar(0), simCar(1, stopped), simCar(2, { ...stopped, lapDistPct: 0.6 })];
  const inPit = simCar(3, { ...stopped, onPitRoad: true });
  // Stopped since 1.25, the car has stood for 1.25 seconds at the end of this stretch; a stopped
  // car matters after 2, at 3.25.
  expect(run(1.5, { cars: [leader, first, inPit] })).toEqual([]);
  expect(run(5)).toEqual(['localYellow@4']);
  expect(block().localYellows).toMatchObject([{ sector: 2, sectorCount: 3, turn: 'Turn 1' }]);
  // A second car in the same sector joins the open zone, which changes its list of cars but gives
  // no cue.
  expect(run(5, { cars: [leader, first, second, inPit] })).toEqual([]);
  expect(block().localYellows[0]?.cars.map((car) => car.carIdx)).toEqual([1, 2]);
  // The sector is empty from 12.75 and clears 3 seconds later, at 15.75.
  expect(run(5, { cars: [leader, simCar(1), simCar(2)] })).toEqual(['sectorClear@16']);
  expect(block().localYellows).toEqual([]);

  expect(run(3, { cars: [leader, first] })).toEqual(['localYellow@20']);
  // A green flag clears the zone at once, without the 3 seconds of waiting.
  expect(run(3, { flag: 'green' })).toEqual(['sectorClear@21']);
  // The time in trouble is counted under green as well, so the car that never moved opens a zone
  // on the first yellow tick.
  expect(run(3, { flag: 'yellow' })).toEqual(['localYellow@24']);
  // The zone is dropped without a "clear" cue, because the whole track is now yellow.
  expect(run(3, { flag: 'caution' })).toEqual(['safetyCar@27']);
  expect(block().localYellows).toEqual([]);
});

const steward = { reason: null, source: 'operator', now: 0 } as const;

test.each<[line: string, recorded: object | null]>([
  ['!black #12', { type: 'stopGo', seconds: null, laps: null }],
  ['!black #12 D', { type: 'driveThrough' }],
  ['!black #12 30', { type: 'stopGo', seconds: 30 }],
  ['!black #12 L2', { type: 'lapPenalty', laps: 2, seconds: null }],
  ['!black #12 X', null],
  ['!black #99', null],
  ['!dq Ann.Lee  pushed  off', { type: 'disqualified', reason: 'pushed off' }],
  ['!eol #12', { type: 'endOfLine', reason: null }],
  ['/all hello', null],
])('"%s" records %o', (line, recorded) => {
  // Number 12 has car index 3, so a mix-up of the two would show. Ann Lee is also found as
  // "Ann.Lee", with a dot for the space.
  const { control } = follow({
    cars: [simCar(0, { lapsCompleted: 4 }), simCar(3, { carNumber: '12', driverName: 'Ann Lee' })],
  });
  const penalty = recordIssuedPenalty(control, { ...steward, line });
  if (recorded) expect(penalty).toMatchObject({ carIdx: 3, lap: 5, ...recorded });
  else expect(penalty).toBeNull();
});

test("the sender's word goes before that of the line; the reason can be changed", () => {
  const { control, block } = follow();
  const said = { ...steward, type: 'timePenalty' as PenaltyType, carNumber: '2', reason: ' cut  the track ' };
  expect(recordIssuedPenalty(control, { ...said, line: '/rc 5 s for car 2' })).toMatchObject({
    carIdx: 1,
    type: 'timePenalty',
    reason: 'cut the track',
  });
  // Neither the same values nor an unknown number changes a penalty, so the revision is 1 after
  // the one real change below.
  expect(annotatePenalty(control, { type: 'timePenalty', reason: 'cut the track' })).toBe(false);
  expect(annotatePenalty(control, { seq: 9, reason: 'x' })).toBe(false);
  expect(annotatePenalty(control, { reason: null })).toBe(true);
  expect(block().penalties).toMatchObject([{ type: 'timePenalty', reason: null, revision: 1 }]);
});

test.each<PenaltyType>(['blackFlag', 'other'])(
  'a penalty that was given as %s and is called a drive-through is open while the car shows it',
  (type) => {
    const { control, block } = follow();
    recordIssuedPenalty(control, { ...steward, type, carNumber: '2', line: '/rc car 2' });
    annotatePenalty(control, { type: 'driveThrough' });
    const [penalty] = block().penalties;
    // At second 1000 the penalty is long past, so what keeps it open is the black flag on the car.
    expect(penalty && isPenaltyOpen(penalty, simCar(1), 1000)).toBe(false);
    expect(penalty && isPenaltyOpen(penalty, simCar(1, { carFlag: 'black' }), 1000)).toBe(true);
  },
);

test('a penalty names its driver as the league does that is live', () => {
  const driver = simCar(3, { custId: 7, carNumber: '9', driverName: 'Ann Lee' });
  const { control, run, block } = follow({ cars: [driver] });
  recordIssuedPenalty(control, { ...steward, line: '!black #9' });
  run(1, { cars: [{ ...driver, carNumber: '21', driverName: 'A. Lee' }] });
  const renamed = { carNumber: '21', driverName: 'A. Lee', revision: 1 };
  expect(block().penalties).toMatchObject([renamed]);
  // Same car but another customer number: the penalty stays with the driver who got it, and its
  // revision doesn't rise.
  run(1, { cars: [{ ...driver, custId: 8, driverName: 'Who took the wheel' }] });
  expect(block().penalties).toMatchObject([renamed]);
});

test('a clear takes back the penalties of one car or of all', () => {
  const { control, block } = follow();
  const say = (line: string) => recordIssuedPenalty(control, { ...steward, line });
  const cleared = () => block().penalties.map((penalty) => penalty.cleared);
  // No car has number 9, so that line clears nothing; it must not be taken for a clear of all.
  for (const line of ['!black #1', '!black #2', '!clear #9', '!clear #1']) say(line);
  expect(cleared()).toEqual([true, false]);
  say('!clearall');
  expect(cleared()).toEqual([true, true]);
  const before = block();
  say('!clearall');
  // The very same object: a clear that finds nothing open leaves the block as it was.
  expect(block()).toBe(before);
});

test('two hands disqualify a car once; two drive-throughs may be meant', () => {
  const { control, run, block } = follow();
  const say = (line: string) => recordIssuedPenalty(control, { ...steward, line });
  // The second line adds its reason to the standing disqualification, and the third, which has
  // none, doesn't erase it.
  for (const line of ['!dq #2', '!dq #2 unsafe rejoin', '!dq #2', '!black #1 D', '!black #1 D']) say(line);
  const given = () => block().penalties.map(({ carIdx, type, reason }) => [carIdx, type, reason]);
  const first = [
    [1, 'disqualified', 'unsafe rejoin'],
    [0, 'driveThrough', null],
    [0, 'driveThrough', null],
  ];
  expect(given()).toEqual(first);
  // The flag keeps the disqualification standing, however old it is. Once the flag is gone, age
  // counts again and the next line records a new one.
  run(60, { cars: [simCar(0), simCar(1, { carFlag: 'dsq' })] });
  say('!dq #2');
  expect(given()).toEqual(first);
  run(1, { cars: [simCar(0), simCar(1)] });
  say('!dq #2');
  expect(given()).toEqual([...first, [1, 'disqualified', null]]);
});

test('a flag on a car is a penalty, unless it only shows what a steward has just given', () => {
  // The first car is black from its first snapshot on, which is no new flag and therefore no
  // penalty.
  const { control, run, block } = follow({ cars: [simCar(0, { carFlag: 'black' }), simCar(1)] });
  recordIssuedPenalty(control, { ...steward, line: '!black #2 D' });
  const flagged = (carFlag: SimCar['carFlag']) => [simCar(0, { carFlag: 'black' }), simCar(1, { carFlag })];
  run(2, { cars: flagged('black') });
  expect(block().penalties).toHaveLength(1);
  // A meatball is no penalty, but it ends the black flag. When black returns after 60 seconds, the
  // steward's line is too old to explain it, and the simulator's own penalty is recorded.
  run(60, { cars: flagged('meatball') });
  run(2, { cars: flagged('black') });
  expect(block().penalties).toMatchObject([{}, { carIdx: 1, type: 'blackFlag', source: 'sim' }]);
});

// With 40 laps in all, one remaining means lap 40, and none remaining is still 40, not 41. A race
// cut short takes its completed distance, 38; one without a lap total takes the 39 laps of the
// first row in the results.
test.each<[string, Partial<SimState>, number]>([
  ['before the flag', { racePhase: 'racing', sessionLapsRemaining: 1 }, 40],
  ['after it', { racePhase: 'checkered', sessionLapsRemaining: 0 }, 40],
  ['after a race that was cut short', { racePhase: 'cooldown', raceDistanceCompleted: 38 }, 38],
  ['after a race by time', { racePhase: 'cooldown', sessionLapsTotal: null }, 39],
])('a penalty behind a replay has the lap of the race: %s', (_, patch, lap) => {
  const { control, block } = follow();
  const { replay } = emptySimState();
  const state: SimState = {
    ...{ ...emptySimState(), ...inRace, sessionLapsTotal: 40, ...patch },
    replay: { ...replay, state: 'playing' },
    sessionResults: [{ current: true, rows: [{ position: 1, lapsComplete: 39 }] } as SessionResult],
  };
  stepBehindReplay(control, { state, flag: 'checkered', now: 0 });
  recordIssuedPenalty(control, { line: '!black #1 D', reason: null, source: 'operator', now: 0 });
  expect(block().penalties.at(-1)?.lap).toBe(lap);
});
