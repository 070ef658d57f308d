// Whole races without pages, many in a few minutes, drawn by lot with all that can happen in them: whether what the service
// counts and measures is what happened, and whether the race report says so.
import { isFlagOut } from '#common/race/raceStates.ts';
import { RaceModel } from '../../src/service/race/model/raceModel.ts';
import type { Mishap, MishapKind } from '../../src/service/sim/mock/mishaps.ts';
import { obeyChatLine } from '../../src/service/sim/mock/raceAdmin.ts';
import { STEP_SEC } from '../../src/service/sim/mock/session.ts';
import { MockSimulator, type Weekend } from '../../src/service/sim/mock/simulator.ts';
import { type Lot, lotOf, picker } from '../shows/lot.ts';
import { OwnCount, type Tell } from './ownCount.ts';

const weekends = ['oval', 'road', 'endurance', 'club', 'oval heats', 'road heats'];
/** Twelve and more: the first eight of a heat change places. */
const fields = [12, 20, 26, 40, 60];
/** "#" is a car; a replay, an absence and a restart of the service last a while. */
const happenings = [
  'replay',
  'away',
  'restart',
  '!yellow',
  '!black # 20',
  '!black # D',
  '!black # L1',
  '!clear #',
  '!dq #',
  '!remove #',
];
const mishaps: readonly MishapKind[] = [
  ...(['spin', 'contact', 'wall', 'off', 'stopped', 'breakdown', 'tow', 'mistake'] as const),
];
const MISHAPS = 12;
const CHECK_EVERY_STEPS = 20;
const FRAMES_PER_SEC = 60;
/** Steps until something happens again, and for which nobody sees the race: at least, and at most so many more. */
const CALM_STEPS = [300, 1500] as const;
const UNSEEN_STEPS = [50, 800] as const;

/** The same race for the same seed. How often it was compared. */
export function countRace(seed: number, tell: Tell): number {
  const lot = lotOf(seed);
  const pick = picker(lot);
  const between = ([least, more]: readonly [number, number]) => Math.round(least + more * lot());
  const [event = '', heats] = pick(weekends).split(' ');
  const cars = pick(fields);
  let clock = 0;
  const now = () => clock;
  const sim = new MockSimulator({
    ...{ log: { debug() {}, error: console.error }, now, cars, seed, start: 'qualifying' },
    ...{
      event: event as Weekend,
      heats: Boolean(heats),
      trackLimits: lot() < 0.3,
      mishaps: mishapsBy(lot, cars),
    },
  });
  const model = new RaceModel({ sink() {}, hasReaders: () => false, log() {}, now });
  const { weekend } = sim;
  const happened: string[] = [];
  let own: OwnCount | null = null;
  let run: unknown = null;
  let checks = 0;
  let calm = 0;
  let unseen = 0;

  function happen(): void {
    const what = pick(happenings);
    happened.push(`${what} at ${Math.round(weekend.time)} s`);
    if (what === 'replay') sim.deck.seek(sim.tape, sim.tape.lastFrame - FRAMES_PER_SEC * (10 + 50 * lot()));
    else if (what === 'away' || what === 'restart') sim.setOverrides({ away: true });
    else obeyChatLine(weekend, what.replace('#', `#${pick(weekend.racers).who.carNumber}`));
    if (what === 'restart') sim.restart();
    if (!what.startsWith('!')) unseen = between(UNSEEN_STEPS);
    calm = between(CALM_STEPS);
  }

  for (;;) {
    clock += 1000 * STEP_SEC;
    sim.advance(STEP_SEC);
    if (sim.weekend !== weekend) return checks;
    const state = sim.getSnapshot();
    if (state && !sim.getOverrides().away) model.setState(state);
    if (weekend.session.kind !== 'race') continue;
    if (weekend.run !== run || !own) {
      own = new OwnCount(weekend);
      calm = between(CALM_STEPS);
    }
    ({ run } = weekend);
    own.note(unseen > 0);
    if (unseen > 0) {
      unseen -= 1;
      if (unseen > 0) continue;
      sim.clearAllOverrides();
      sim.deck.goLive();
      continue;
    }
    const told = model.latestState();
    if (!told || told.racePhase === 'pre') continue;
    const moment = `${event}, ${cars} cars, seed ${seed}, ${weekend.session.name} ${Math.round(weekend.time)} s`;
    const say: Tell = (kind, what) => tell(kind, `${what} (${[moment, ...happened].join('; ')})`);
    const isDue = weekend.steps % CHECK_EVERY_STEPS === 0 && !isFlagOut(told.racePhase);
    if (isDue) own.compare(told, say);
    if (weekend.run.isOver) own.compareResult(told, say);
    checks += Number(isDue || weekend.run.isOver);
    calm -= 1;
    if (calm <= 0 && !weekend.run.isOver) happen();
  }
}

function mishapsBy(lot: Lot, cars: number): Mishap[] {
  return Array.from({ length: MISHAPS }, () => ({
    kind: picker(lot)(mishaps),
    ...{ at: 600 * lot(), carIdx: Math.floor(cars * lot()), force: lot() },
  }));
}
