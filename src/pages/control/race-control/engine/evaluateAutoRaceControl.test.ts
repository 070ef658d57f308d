/*
 * Drives the evaluator through made-up races and compares the chat lines it answers with. A helper
 * turns a patch of settings and a list of looks into snapshots, feeds them in order to one state
 * and puts the returned keys into a done set that later looks see. A second pass begins with a new
 * state but keeps that set, as a reloaded page would. A table of cases is run both ways; tests
 * that need their own done or unsent keys, or whole races, follow it.
 */
import { expect, test } from 'vitest';
import { paceFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type AutoRaceControlConfig, autoRaceControl } from '#common/domain/scene/autoRaceControl.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { evaluateAutoRaceControl } from './evaluateAutoRaceControl.ts';
import { type AutoRaceControlSnapshot, createAutoRaceControlState } from './raceControlState.ts';
import { ruleActionCommand } from './ruleActionCommand.ts';

type Patch = Record<string, unknown>;
type Look = Partial<AutoRaceControlSnapshot> & { row?: (carIdx: number) => Partial<StandingsCar> };

/** A race of six cars, one look a second; the lines that race control would send. */
function lines(config: Patch, looks: readonly Look[], passes = 1): string[] {
  const settings = autoRaceControl.parse({ config }) as { config: AutoRaceControlConfig };
  // Outside the loop over passes, unlike the state: what the first pass answered must keep the
  // second one silent.
  const done = new Set<string>();
  const sent: string[] = [];
  for (let pass = 0; pass < passes; pass++) {
    const state = createAutoRaceControlState();
    looks.forEach(({ row, ...look }, index) => {
      const cars = Array.from({ length: 6 }, (_, i) =>
        simCar(i, { lapsCompleted: 9, incidentCount: 0, startPosition: i + 1, ...row?.(i) }),
      );
      // The look is spread last, so it may replace any default, also the clock and the done set.
      // Left alone, it shows the leader on lap 10 of 50, 600 seconds after green.
      const snapshot: AutoRaceControlSnapshot = {
        now: 1_000_000 + index * 1000,
        isRace: true,
        flag: 'none',
        leaderLap: 10,
        lapsRemaining: 40,
        lapsTotal: 50,
        timeRemainingSec: null,
        raceSec: 600 + index,
        countdownBinding: 'laps',
        sessionId: '7:2',
        incidents: [],
        cars,
        racePhase: 'racing',
        paceMode: 4,
        oneToGreen: false,
        cautionCount: 1,
        done,
        unsent: new Set<string>(),
        observeOnly: false,
        ...look,
      };
      for (const { key, line } of evaluateAutoRaceControl(state, snapshot, settings.config)) {
        // The evaluator leaves it to its caller to remember the answers: without this, a key could
        // come back as new in the next look.
        done.add(key);
        sent.push(line);
      }
    });
  }
  return sent;
}

/**
 * Half a second after the first look's clock of 1_000_000, so half a second old in the second
 * look. The session time 600 gives the key caution:600.
 */
const incident = (id: number, patch: Partial<IncidentRow> = {}) =>
  ({
    ...{
      id,
      kind: 'contact',
      source: 'predicted',
      sessionTime: 600,
      wallTime: 1_000_500,
      carIdx: 3,
      lap: 10,
    },
    carNumber: '4',
    driverName: 'D',
    confidence: 1,
    evidence: [],
    delta: 4,
    ...patch,
  }) as IncidentRow;
const contact = { incidents: [incident(1, { otherCarIdx: 4, otherCarNumber: '5' })] };

const rules = (trigger: Patch, action: Patch, more: Patch = {}) => ({
  caution: { enabled: false },
  rules: [{ name: 'R', trigger, action, ...more }],
});
const points = (...counts: number[]): Look[] =>
  counts.map((incidentCount) => ({ row: (i) => (i === 2 ? { incidentCount } : {}) }));

// Each row holds a name, a patch of settings, the looks and the lines expected over all of them.
// The first case repeats its contact: the second look uses up its id, so the third finds nothing.
// A new state finds it again, but under the same key.
test.each<[string, Patch, Look[], string[]]>([
  ['a contact brings one caution', {}, [{}, contact, contact], ['!yellow Incident: #4, #5']],
  ['none in the last laps', {}, [{}, { ...contact, lapsRemaining: 3 }], []],
  [
    'none on the last lap by the clock',
    {},
    [{}, { ...contact, countdownBinding: 'time', timeRemainingSec: 0 }],
    [],
  ],
  [
    'none while the field is behind the pace car',
    {},
    [{}, { ...contact, paceMode: 3, racePhase: 'pre' }],
    [],
  ],
  [
    'a stage ends with a caution and its pace laps',
    { scheduler: { stageCautions: { enabled: true, everyNLaps: 10, pacelaps: 2, message: 'Stage' } } },
    [{}, { leaderLap: 11 }, { leaderLap: 11 }],
    ['!yellow Stage', '!pacelaps 2'],
  ],
  [
    'a stage that ends under a caution has had its own',
    { scheduler: { stageCautions: { enabled: true, everyNLaps: 10, message: 'Stage' } } },
    [{}, { flag: 'caution' }, { flag: 'caution', leaderLap: 11 }, { leaderLap: 11 }, { leaderLap: 21 }],
    ['!yellow Stage'],
  ],
  [
    'a caution closes the pit lane, and opens it later',
    { pits: { enabled: true, openAfterSec: 2 } },
    [{}, ...Array.from({ length: 4 }, () => ({ flag: 'caution' as const }))],
    ['!pitclose', '!pitopen'],
  ],
  [
    'also in a replay, and while the operator corrects the number of cautions',
    { pits: { enabled: true, openAfterSec: 2 } },
    [
      {},
      { flag: 'caution', cautionCount: 2 },
      { flag: 'caution' },
      { flag: 'caution', observeOnly: true },
      {},
      { flag: 'caution', cautionCount: 2 },
      ...Array.from({ length: 2 }, () => ({ flag: 'caution' as const, cautionCount: 5 })),
    ],
    ['!pitclose', '!pitopen', '!pitclose', '!pitopen'],
  ],
  [
    'lapped cars are waved by once the field is bunched, but none that is penalised or has its lap back',
    { waveby: { enabled: true, maxPerCaution: 1 } },
    // At the line the place in the lap begins anew before the lap is counted.
    [0, 1, 1.5, 2].map((laps) => ({
      flag: 'caution',
      leaderLap: 10 + Math.floor(laps),
      row: (i) => {
        // Cars 2 to 5 are a lap down. In the third look car 0 is at 9.5 + 1.5 = 11, so its place
        // is 0 while the 0.02 below leaves it at 10 laps. Car 2 has the free pass and car 3 a
        // black flag, so car 4 is the first left: #5.
        const dist = 9.5 + laps - i / 100 - (i > 1 ? 1 : 0);
        const marks = { paceFlags: i === 2 ? paceFlag.freePass : paceFlag.endOfLine };
        const flag = i === 3 && { carFlag: 'black' as const };
        return { lapsCompleted: Math.floor(dist - 0.02), lapDistPct: dist % 1, ...marks, ...flag };
      },
    })),
    ['!waveby #5'],
  ],
  [
    'a car that gained places before the start goes to the end',
    { jumpStart: { enabled: true } },
    [{ racePhase: 'pre' }, { row: (i) => (i === 4 ? { position: 1 } : {}) }, {}],
    ['!eol #5'],
  ],
  [
    'nobody gains the places of those who don’t start',
    { jumpStart: { enabled: true } },
    [
      { racePhase: 'pre' },
      { row: (i) => (i < 3 ? { position: i + 4, onPitRoad: true } : { position: i - 2 }) },
    ],
    [],
  ],
  [
    'points of a crash count once the race goes on',
    { penalties: { enabled: true } },
    [7, 7, 13, 13].map((incidentCount, index) => ({
      flag: index === 1 || index === 2 ? 'caution' : 'green',
      // The step from 7 to 13 happens under caution and passes the limits of both the warning and
      // the drive-through; the green look at the end brings the graver one alone.
      row: (i) => (i === 2 ? { incidentCount } : {}),
    })),
    ['!black #3 D'],
  ],
  [
    'two rules without a name',
    {
      caution: { enabled: false },
      rules: [8, 16].map((limit) => ({
        name: '',
        trigger: { type: 'carTotalInc', points: limit },
        action: { type: 'driveThrough' },
      })),
    },
    points(7, 8, 16),
    ['!black #3 D', '!black #3 D'],
  ],
  [
    'points bring a warning, then a drive-through, to the simulator’s own number',
    { penalties: { enabled: true } },
    [7, 8, 12, 13].map((incidentCount) => ({
      // 7 to 8 reaches the warning, 8 to 12 nothing new, 12 to 13 the drive-through.
      row: (i) => (i === 2 ? { incidentCount, carNumber: '303', simCarNumber: '3' } : {}),
    })),
    ['/rc #3 warning', '!black #3 D'],
  ],
  [
    'a rule doesn’t punish what is long over',
    rules({ type: 'carTotalInc' }, { type: 'dsq' }),
    points(9, 10),
    [],
  ],
  [
    'a rule for other classes',
    rules({ type: 'carTotalInc' }, { type: 'dsq' }, { scope: { classes: ['GT3'] } }),
    points(7, 9),
    [],
  ],
  [
    'every second incident',
    rules({ type: 'carEveryNthInc', n: 2 }, { type: 'stopGo', holdSec: 10 }),
    [0, 1, 2, 3, 4].map((count) => ({
      incidents: Array.from({ length: count }, (_, id) => incident(id)),
    })),
    ['!black #4 10', '!black #4 10'],
  ],
  [
    'clean laps',
    rules({ type: 'cleanDriving', laps: 2 }, { type: 'incDrop', points: 1 }),
    [9, 10, 11, 12, 13].map((lapsCompleted) => ({
      // Four laps after the first look, with one credit for every two, make two credits.
      row: (i) => ({ lapsCompleted: i === 2 ? lapsCompleted : 9 }),
    })),
    ['/rc #3 incident credit 1', '/rc #3 incident credit 1'],
  ],
  [
    'a lapped car in the way',
    rules({ type: 'blueFlagHeld', minTimeSec: 2 }, { type: 'warning', text: 'Blue flag' }),
    Array.from({ length: 4 }, () => ({
      // Car 0 is 0.01 of a lap behind car 5, which is 0.9 seconds at a 90 second lap, and a lap
      // ahead of it. Four looks span three seconds, enough for one hold of two.
      row: (i) => ({
        lapDistPct: [0.49, 0.1, 0.2, 0.3, 0.4, 0.5][i],
        lapsCompleted: i === 5 ? 8 : 9,
        lastLapTimeSec: 90,
      }),
    })),
    ['/rc Blue flag'],
  ],
])('%s', (_, config, looks, expected) => {
  expect(lines(config, looks)).toEqual(expected);
  // A page that is loaded anew goes through the same moments.
  expect(lines(config, looks, 2)).toEqual(expected);
});

test('a caution that the operator hasn’t sent doesn’t count as one, nor silences the next', () => {
  const config = { caution: { maxPerRace: 1 } };
  const done = new Set(['caution:9']);
  // The key turns up in the second look and counts as sent, which uses up the one caution allowed.
  // Listed as unsent, it leaves that one free.
  expect(lines(config, [{}, { ...contact, done }])).toEqual([]);
  expect(lines(config, [{}, { ...contact, done, unsent: done }])).toEqual(['!yellow Incident: #4, #5']);

  // The second one is still the first crash.
  const crashes = [1, 4, 40].map((sec) => {
    const when = { sessionTime: 600 + sec, wallTime: 1_000_000 + sec * 1000 };
    const incidents = [incident(sec, { otherCarIdx: 4, otherCarNumber: '5', ...when })];
    return { now: when.wallTime, incidents };
  });
  // Keys of the crashes at 1 and 40 seconds. The one at 4 seconds is expected to bring none.
  const unsent = new Set(['caution:601', 'caution:640']);
  // Once the first is sent, its cooldown still runs at 40 seconds; unsent, it starts none, and the
  // last crash gets its own caution.
  expect(lines({}, [{}, ...crashes])).toHaveLength(1);
  expect(lines({}, [{ unsent }, ...crashes.map((crash) => ({ ...crash, unsent }))])).toHaveLength(2);
});

test('planned by chance, the cautions come in their window and stay the same', () => {
  // All 50 laps pass in 50 seconds of this clock, so a gap in seconds could hold the later ones
  // back.
  const scheduler = { randomCautions: { enabled: true, count: 3, minGapSec: 0, message: 'Random' } };
  const laps = Array.from({ length: 50 }, (_, lap) => ({ leaderLap: lap + 1, lapsRemaining: 50 - lap }));
  expect(lines({ scheduler }, laps, 2)).toEqual(['!yellow Random', '!yellow Random', '!yellow Random']);
  // 45 minutes, but at most 100 laps.
  const minutes = Array.from({ length: 45 }, (_, min) => ({
    ...{ leaderLap: 1 + Math.floor(min / 2), lapsTotal: 100, countdownBinding: 'time' as const },
    ...{ raceSec: min * 60, timeRemainingSec: (45 - min) * 60 },
  }));
  // The leader only comes to lap 23, so a plan spread over 100 laps could leave some out; by the
  // clock all three come.
  expect(lines({ scheduler }, minutes)).toHaveLength(3);
});

test('penalties need a car', () => {
  expect(ruleActionCommand({ type: 'timePenalty', sec: 5 }, null, 'R')).toBeNull();
  expect(ruleActionCommand({ type: 'warning' }, { carNumber: '7' }, 'R')).toMatchObject({
    command: { message: '#7 warning' },
    reason: 'R: warning #7',
  });
});
