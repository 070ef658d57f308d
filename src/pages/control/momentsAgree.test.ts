// The moments of an evening, told by every graphic: none of them tells of one that hasn't come, or is over.
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { emptySimState, type FinishRecord, type SimState } from '#common/domain/live/simState.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { bannerFlag } from '#common/race/cardContent.ts';
import { finalLapReading } from '#common/race/finalLapReading.ts';
import { leaderLap } from '#common/race/laps.ts';
import { finishSeen, isFinalLapNow } from '#common/race/raceStates.ts';
import { pictureOfSession } from '#common/race/sceneMoment.ts';
import { simCar } from '../../../tests/lib/simCar.ts';
import { RaceModel } from '../../service/race/model/raceModel.ts';
import { translateIn } from '../core/texts/translate.ts';
import { finishedRaceLaps } from '../logic/race/lapDisplay.ts';
import { endOfSessionLabel } from '../logic/race/sessionEnd.ts';
import { statusProgress } from '../logic/race/statusReadout.ts';
import { type FerroFlagInput, ferroBandState } from '../overlays/timing/ferro/ferroBands.ts';
import { hlbProgress } from '../overlays/timing/horizontal/hlbProgress.ts';
import { openWheelState } from '../overlays/timing/openWheel/openWheelState.ts';
import { pylonHeaderModel } from '../overlays/timing/pylon/head/headerModel.ts';
import { touringCarStatus } from '../overlays/timing/touringCar/touringCarStatus.ts';
import { towerProgress } from '../overlays/timing/tower/towerProgress.ts';

/**
 * Fixed to English, because wordOf recognises the moments by English words.
 */
const t: Translate = (key, vars) => translateIn('en', key, vars);
const LAPS = 20;

/** What pages are told after these snapshots of the race. */
function published(patches: readonly Partial<SimState>[]) {
  // The sink drops whatever the model sends; the test reads the payloads from its snapshots
  // instead.
  const model = new RaceModel({ sink: () => {}, hasReaders: () => true, log: () => {} });
  // A race under green with 9 of 20 laps to go. The model never gets this state itself, which is
  // why even the plain race needs one empty patch.
  const begun: SimState = {
    ...emptySimState(),
    ...{ subSessionId: 7, sessionNum: 2, sessionKind: 'race', racePhase: 'racing', flag: 'green' },
    ...{ sessionLapsTotal: LAPS, sessionLapsRemaining: 9, cars: field() },
  };
  let state = begun;
  for (const patch of patches) {
    // Patches add up: a field set by one snapshot holds in those after it until another patch sets
    // it again. Each snapshot is one second later than the last.
    state = { ...state, ...patch, sessionTime: state.sessionTime + 1 };
    model.setState(state);
  }
  const payload = <T extends 'session' | 'standings' | 'liveData'>(topic: T) => model.snapshot(topic).payload;
  const { cars } = payload('standings');
  return { session: payload('session'), cars, flag: payload('liveData').flag };
}
type Told = ReturnType<typeof published>;

/**
 * Without a status, three cars are on lap 20 with 19 completed. With one, all have completed 20
 * and stand on lap 21; the first has finished in either case, and the status applies to the other
 * two.
 */
function field(status?: FinishRecord['status']) {
  const finish = { lapsDown: 0, gapToWinnerSec: 0, intervalSec: null, classIntervalSec: null };
  // The finish must be spread after the running laps to replace them; spreading an undefined
  // status adds nothing.
  return [0, 1, 2].map((index) =>
    simCar(index, {
      ...{ lap: LAPS, lapsCompleted: LAPS - 1 },
      ...(status && {
        lapsCompleted: LAPS,
        lap: LAPS + 1,
        finish: { ...finish, status: index === 0 ? 'finished' : status, source: 'provisional' },
      }),
    }),
  );
}

/**
 * Undefined when no car is in position 1, so the readers below allow for a missing leader.
 */
const leaderOf = (cars: readonly StandingsCar[]) => cars.find(({ position }) => position === 1);

/** How far the session has come. */
const heads: Readonly<Record<string, (told: Told) => string | null | undefined>> = {
  tower: ({ session, cars, flag }) => {
    const { sessionKind: kind, racePhase: phase } = session;
    // Translated only if there is such a label; otherwise the empty value is passed on as it is.
    const end = endOfSessionLabel(kind, phase, flag);
    const race = { isRace: kind === 'race', nonRaceEnd: end && t(end), mode: 'auto', flag, cars } as const;
    const lap = leaderLap(session, leaderOf(cars)?.lap);
    // The fields of race come after those of session and win where both have the same name.
    return towerProgress({ ...session, ...race, finalLapByClock: false, leaderLap: lap, lapsToGoFrom: 5 }, t)
      ?.text;
  },
  'status strip': ({ session, cars, flag }) =>
    statusProgress(
      {
        ...{ session, flag, mode: 'auto', lapsToGoFrom: 5 },
        finishSeen: finishSeen(cars),
      },
      t,
    ).main,
  pylon: ({ session, cars, flag }) =>
    pylonHeaderModel(
      {
        ...{ session, flag, leader: leaderOf(cars), settings: defaultSceneConfig.ovalPylon },
        ...{ texts: { seriesText: '', eventTitle: '' }, finishSeen: finishSeen(cars) },
        ...{ resultsLatched: false, isRestart: false, lapLines: true, lapsToGoFrom: 5 },
      },
      t,
    ).header.text,
  strip: ({ session, cars, flag }) => {
    const { sessionKind, racePhase } = session;
    const isFinal = isFinalLapNow(sessionKind, racePhase, flag, finishSeen(cars));
    const lap = leaderLap(session, leaderOf(cars)?.lap);
    const said = hlbProgress(session, lap, 5, t, finishedRaceLaps(session, cars), isFinal);
    // Label and value are joined, since the telling word may stand in either of them.
    return said && `${said.label} ${said.value}`;
  },
  'touring cars': ({ session, cars, flag }) => {
    const { sessionKind: kind, racePhase: phase } = session;
    const said = touringCarStatus(session, { kind, phase, flag, field: cars }, '', t);
    // The status is either a text or a lap number. A bare number gives no word in wordOf, so it
    // counts as silence.
    return 'text' in said ? said.text : `${said.lap}`;
  },
};

/** Whether the chequered flag is out. */
const flags: Readonly<Record<string, (told: Told) => boolean>> = {
  banner: ({ session, flag }) => {
    const { sessionKind: kind, racePhase: phase, sessionLapsRemaining: lapsRemaining } = session;
    // Judges the flag as the banner would show it after finalLapReading, not the raw flag of the
    // session.
    return bannerFlag(flag, finalLapReading({ kind, phase, flag, lapsRemaining })) === 'checkered';
  },
  'band of the Ferro tower': ({ session, flag }) =>
    ferroBandState(
      {
        ...{ isRace: session.sessionKind === 'race', flag, racePhase: session.racePhase },
        ...{ yellowZones: [], offTrack: [], lap: null, total: null, penalty: null, fastest: null },
      } as unknown as FerroFlagInput,
      null,
    ).band?.kind === 'chq',
};

/** Whether somebody has won. */
const winners: Readonly<Record<string, (told: Told) => boolean>> = {
  'open wheel': ({ session, cars, flag }) =>
    openWheelState({
      ...{ flag, racePhase: session.racePhase, sessionKind: session.sessionKind, oneToGreen: false, cars },
      ...{ greenSinceMs: 0, fastestLap: null, leader: leaderOf(cars) ?? null, nowMs: 0 },
    }).kind === 'race-winner',
  'results that come by themselves': ({ session }) => pictureOfSession(session).raceOver,
};

/**
 * Reduces the wording of a graphic to the moment it tells of, so that different looks can be
 * compared. "End of race" gives "over", "Final lap" gives "last lap", "End of practice" gives
 * "end", and "Lap 12" gives nothing. The race has to be tested first, because "end of race" would
 * also match the general "end of" at the bottom.
 */
function wordOf(text: string | null | undefined): string {
  if (/end of race|unofficial/i.test(text ?? '')) return 'over';
  if (/final/i.test(text ?? '')) return 'last lap';
  return /end of/i.test(text ?? '') ? 'end' : '';
}

/**
 * Kept apart so that a case can go back from a replay to the live picture.
 */
const live = emptySimState().replay;
const replay = { ...live, state: 'playing' } as const;
const lastLap = { flag: 'white', sessionLapsRemaining: 1 } as const;
/**
 * Leaves the cars alone: after lastLap the leader still has 19 of 20 laps completed, which makes
 * this the flag with the winner on his way.
 */
const flagOut = { flag: 'checkered', racePhase: 'checkered', sessionLapsRemaining: 0 } as const;
/**
 * The winner has finished while the other two are still marked as running.
 */
const home = { ...flagOut, cars: field('running') };
const allHome = { ...flagOut, racePhase: 'cooldown', cars: field('finished') } as const;
/**
 * Sets the cars too, because the finish records of an earlier patch would otherwise live on into
 * the new race.
 */
const grid = { racePhase: 'pre', flag: 'none', sessionLapsRemaining: LAPS, cars: field() } as const;
/**
 * Built on the grid for its fresh cars and full lap count; the phase is then overwritten.
 */
const practice = { ...grid, sessionKind: 'practice', racePhase: 'racing' } as const;

/**
 * The words are everything that may be said at the last snapshot, and each must be said by
 * somebody. A case without words demands silence from all graphics.
 */
type Case = [moment: string, patches: Partial<SimState>[], ...words: string[]];
test.each<Case>([
  ['practice', [practice]],
  ['the end of practice', [{ ...flagOut, sessionKind: 'practice' }], 'end', 'flag'],
  ['the end of qualifying', [{ ...allHome, sessionKind: 'qualifying' }], 'end', 'flag'],
  ['the grid', [grid]],
  ['the race', [{}]],
  ['the last lap', [lastLap], 'last lap'],
  ['a red flag in the last lap', [lastLap, { flag: 'red' }], 'last lap'],
  ['the flag, with the winner on his way', [lastLap, flagOut], 'last lap', 'flag'],
  ['the winner at home', [lastLap, home], 'over', 'flag', 'won'],
  ['everybody at home', [home, allHome], 'over', 'flag', 'won'],
  ['official results', [home, { ...allHome, resultsOfficial: true }], 'over', 'flag', 'won'],
  ['the same race run again', [allHome, { ...grid, eventEpoch: 1 }]],
  ['the next event', [allHome, { ...practice, subSessionId: 8, sessionNum: 0 }]],
  ['a replay of the last lap, with the flag behind it', [lastLap, { ...flagOut, replay }], 'last lap'],
  ['the same, with all home behind it', [lastLap, { ...allHome, cars: field(), replay }], 'last lap'],
  [
    'the picture live again',
    [lastLap, { ...flagOut, replay }, { ...allHome, replay: live }],
    'over',
    'flag',
    'won',
  ],
  ['a replay after the flag', [home, { ...allHome, replay }], 'over', 'flag', 'won'],
])('%s', (_, patches, ...expected) => {
  // Only the state after the last patch is judged; the earlier ones give the model its history.
  const told = published(patches);
  // Keeps the name beside the word, so a failing comparison shows which graphic said what.
  const said = [
    ...Object.entries(heads).map(([graphic, tell]) => [graphic, wordOf(tell(told))] as const),
    ...Object.entries(flags).map(([graphic, tell]) => [graphic, tell(told) ? 'flag' : ''] as const),
    ...Object.entries(winners).map(([graphic, tell]) => [graphic, tell(told) ? 'won' : ''] as const),
  ];
  // Some looks have no words for a moment, and count the laps on.
  expect(said.filter(([, word]) => word !== '' && !expected.includes(word))).toEqual([]);
  // The other direction: silence is allowed to a single graphic, but not to all of them. With the
  // winner on his way, "won" from anyone fails the check above, and "last lap" from no one fails
  // this one.
  expect(expected.filter((word) => !said.some(([, other]) => other === word))).toEqual([]);
});
