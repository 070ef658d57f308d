import { expect, test } from 'vitest';
import { type AutoRaceControl, autoRaceControl } from '#common/domain/scene/autoRaceControl.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { RuledRace } from './actionLog.ts';
import { createRaceControlDesk, type DeskFrame } from './raceControlDesk.ts';

type Patch = Record<string, unknown>;

/**
 * The patch is spread last, so a test can override enabled, armed and mode; the schema's parse
 * handles what is left out.
 */
const settingsOf = (patch: Patch, config: Patch = {}): AutoRaceControl =>
  autoRaceControl.parse({ enabled: true, armed: true, mode: 'auto', config, ...patch }) as AutoRaceControl;

const rule = (trigger: Patch, action: Patch, more: Patch = {}) => ({
  name: 'Rule',
  trigger,
  action,
  ...more,
});
const eightPoints = { rules: [rule({ type: 'carTotalInc', points: 8 }, { type: 'driveThrough' })] };

/** A race at a desk whose page can be loaded anew. */
function openRace(refusal?: string) {
  const sent: string[] = [];
  let kept: RuledRace | null = null;
  let wall = 1_000_000;
  const log = () => kept?.log ?? [];
  const open = () =>
    createRaceControlDesk({
      keep: (race) => {
        kept = race;
      },
      recall: () => kept,
      send: async ({ line }) => {
        // Noted before the answer, so refused attempts count in `sent` too.
        sent.push(line);
        return refusal ? { ok: false, error: refusal } : { ok: true };
      },
      stop: () => {},
      now: () => wall,
    });
  let desk = open();
  return {
    sent,
    log,
    statuses: () => log().map(({ status }) => status),
    reload: () => {
      desk = open();
    },
    // Answers the first entry of the log, which is the newest; with an empty log the key matches
    // nothing.
    answer: (request: 'confirm' | 'dismiss' | 'veto') =>
      desk.answer({ do: request, key: log()[0]?.key ?? '' }),
    /** A second later, car 1 has so many points. */
    async second(points: number, settings: AutoRaceControl, patch: Partial<DeskFrame> = {}) {
      // As long as the desk's LOOK_MS. The desk skips only looks that come sooner than that, so a
      // shorter step could leave frames unevaluated.
      wall += 1000;
      const cars = [simCar(0, { incidentCount: points, lapsCompleted: 9 }), simCar(1, { incidentCount: 0 })];
      // Session time runs along with the wall clock: at 1,001,000 ms it is 101 s, which puts the
      // start at 900,000 ms, and so it does in every later frame. Otherwise the desk would take
      // the frame for another race and empty its log.
      desk.look({ ...quietRace, sessionTime: wall / 1000 - 900, cars, ...patch }, settings);
      // Sends are chained on promises. These turns let them settle, so that the log is up to date
      // when the test reads it.
      for (let turn = 0; turn < 9; turn++) await Promise.resolve();
    },
  };
}

const quietRace: DeskFrame = {
  isRace: true,
  flag: 'none',
  leaderLap: 10,
  lapsRemaining: 40,
  lapsTotal: 50,
  timeRemainingSec: null,
  ...{
    raceSec: 600,
    countdownBinding: 'laps',
    sessionId: '7:2',
    incidents: [],
    cars: [],
    racePhase: 'racing',
  },
  paceMode: 4,
  oneToGreen: false,
  cautionCount: 0,
  observeOnly: false,
  sessionTime: 0,
  chatLines: [],
  raceAdmin: 'yes',
  epoch: 0,
};

test.each<[string, Patch, string[], string[]]>([
  ['at once', {}, ['!black #1 D'], ['fired']],
  ['only as a suggestion', { mode: 'suggest', actionDelaySec: 5 }, [], ['suggested']],
  ['after a confirmation', { confirmEachFire: true }, [], ['pending']],
  ['after a delay', { actionDelaySec: 5 }, [], ['armed']],
  ['not at all while disarmed', { armed: false }, [], []],
])('a rule acts %s', async (_, patch, sent, statuses) => {
  const race = openRace();
  const settings = settingsOf(patch, eightPoints);
  // Crosses the limit at the third frame; the fourth stays above it and must not add a second
  // entry.
  for (const points of [4, 7, 8, 9]) await race.second(points, settings);
  expect(race.sent).toEqual(sent);
  expect(race.statuses()).toEqual(statuses);
});

test('nothing is sent twice: not on a page that is loaded anew, nor after a replay', async () => {
  const race = openRace();
  const settings = settingsOf({}, eightPoints);
  for (const points of [4, 8]) await race.second(points, settings);
  race.reload();
  for (const points of [8, 9]) await race.second(points, settings);
  // The replay shows fewer points, so the 9 that follows could pass for a new crossing. The one
  // line already sent must remain the only one.
  await race.second(3, settings, { observeOnly: true });
  await race.second(9, settings);
  expect(race.sent).toEqual(['!black #1 D']);
  expect(race.statuses()).toEqual(['fired']);
});

test('what is armed fires in time, unless it is stopped, race control disarmed or the page loaded anew', async () => {
  const settings = settingsOf({ actionDelaySec: 3 }, eightPoints);
  // Arms the penalty at 8 points, lets something happen, then runs four more seconds, which is
  // past the delay of 3. The result is the sent lines followed by the statuses, so a lone status
  // means that nothing went out.
  const outcome = async (meanwhile: (race: ReturnType<typeof openRace>) => unknown) => {
    const race = openRace();
    for (const points of [4, 8]) await race.second(points, settings);
    await meanwhile(race);
    for (const points of [8, 8, 8, 8]) await race.second(points, settings);
    return [...race.sent, ...race.statuses()];
  };
  expect(await outcome(() => {})).toEqual(['!black #1 D', 'fired']);
  // A replay that begins meanwhile doesn't hold it up.
  const replay = async (race: ReturnType<typeof openRace>) => {
    // Three seconds of replay are enough to reach the due time, so the line must have gone out
    // before the live frames return.
    for (const points of [3, 3, 3]) await race.second(points, settings, { observeOnly: true });
    expect(race.sent).toEqual(['!black #1 D']);
  };
  expect(await outcome(replay)).toEqual(['!black #1 D', 'fired']);
  expect(await outcome((race) => race.answer('veto'))).toEqual(['dropped']);
  expect(await outcome((race) => race.second(8, { ...settings, armed: false }))).toEqual(['dropped']);
  // A countdown doesn't survive the reload: the entry comes back waiting for a confirmation, even
  // though the four seconds pass.
  expect(await outcome((race) => race.reload())).toEqual(['pending']);
});

test('a ruling names its driver as the live league does, and nobody who takes the wheel later', async () => {
  const race = openRace();
  const settings = settingsOf({}, eightPoints);
  const nameAfter = async (custId: number, driverName: string) => {
    const cars = [simCar(0, { incidentCount: 8, custId, driverName })];
    await race.second(8, settings, { cars });
    return race.log()[0]?.driverName;
  };
  await race.second(4, settings, { cars: [simCar(0, { incidentCount: 4, custId: 7 })] });
  expect(await nameAfter(7, 'Ann Lee')).toBe('Ann Lee');
  expect(await nameAfter(7, 'A. Lee')).toBe('A. Lee');
  // The same custId may change its spelling, as above, but another custId in the same car leaves
  // the entry with the earlier driver.
  expect(await nameAfter(8, 'Bob Ray')).toBe('A. Lee');
});

test.each<[string, Partial<DeskFrame>]>([
  ['that somebody has thrown meanwhile', { flag: 'caution' }],
  ['after the race', { flag: 'checkered' }],
])('a caution %s is no longer offered', async (_, patch) => {
  const race = openRace();
  const fcy = { rules: [rule({ type: 'carTotalInc', points: 8 }, { type: 'fcy' })] };
  const settings = settingsOf({ mode: 'suggest' }, fcy);
  for (const points of [4, 8]) await race.second(points, settings);
  expect(race.statuses()).toEqual(['suggested']);
  await race.second(8, settings, patch);
  expect(race.statuses()).toEqual(['dropped']);
});

test('an order is no longer offered once its opposite is due, or the race goes on', async () => {
  const race = openRace();
  const pits = { enabled: true, closeOnCaution: true, openAfterSec: 3 };
  // Confirmation keeps every order pending, so the log shows what is on offer and nothing is sent.
  const settings = settingsOf({ confirmEachFire: true }, { pits, restart: { defaultPacelaps: 2 } });
  const offered = () => race.log().flatMap(({ kind, status }) => (status === 'pending' ? [kind] : []));
  const seconds = async (flags: DeskFrame['flag'][]) => {
    for (const flag of flags) await race.second(0, settings, { flag });
  };
  await seconds(['none', 'caution', 'caution']);
  expect(offered()).toEqual(['pacelaps', 'pitclose']);
  // The fourth frame of caution comes 3 s after the first, which is openAfterSec: the opening
  // replaces the closing, while the pace laps stay on offer.
  await seconds(['caution', 'caution']);
  expect(offered()).toEqual(['pitopen', 'pacelaps']);
  // Green ends the offer of pace laps but not that of opening the pits; that one goes when the
  // next caution asks for them to be closed.
  await seconds(['none']);
  expect(offered()).toEqual(['pitopen']);
  await seconds(['none', 'caution']);
  expect(offered()).toEqual(['pacelaps', 'pitclose']);
  expect(race.sent).toEqual([]);
});

test('a refused penalty says why, and can be sent again', async () => {
  const race = openRace('the simulator refuses keys');
  const settings = settingsOf({}, eightPoints);
  for (const points of [4, 8]) await race.second(points, settings);
  expect(race.log()).toMatchObject([{ status: 'refused', refusal: 'the simulator refuses keys' }]);
  race.answer('confirm');
  await race.second(8, settings);
  expect(race.sent).toHaveLength(2);
  // The desk judges by the latest frame, so the missing admin rights must be shown to it before
  // the confirmation. The entry is then refused without a call to `send`, and the count stays at
  // 2.
  await race.second(8, settings, { raceAdmin: 'no' });
  race.answer('confirm');
  await race.second(8, settings, { raceAdmin: 'no' });
  expect(race.sent).toHaveLength(2);
  expect(race.log()).toMatchObject([{ status: 'refused', refusal: 'notAdmin' }]);
});
