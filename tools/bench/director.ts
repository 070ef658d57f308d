/*
 * Plays simulated road and oval races under three presets of the automatic director and prints how
 * often the picture held what a viewer would want. For each race watchRace gives the frames shown
 * while racing and the cuts, and the counting helpers add them to tallies that run on over all the
 * races. Within a race the "balanced" run has to come first, because its first frame supplies the
 * car numbers that "myTeam" then follows. The percentages are printed at the end; no limit is
 * checked against them.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { autoDirectorPresets } from '../../src/pages/control/auto-director/autoDirectorPresets.ts';
import { directRace, type ShownFrame } from '../../tests/lib/directedRace.ts';

export const name = 'What viewers see of a race under the automatic director';

/**
 * Six seeds for two kinds of event make twelve races. The literal types are kept because watchRace
 * takes its parameter type from this list.
 */
const races = [301, 302, 303, 304, 305, 306].flatMap((seed) => [
  { event: 'road', seed } as const,
  { event: 'oval', seed } as const,
]);
/** The chosen cars of "My team" start here. */
const CHOSEN_PLACES = [8, 15];
/** A rival this near is in the picture. */
const NEAR_SEC = 1;
/** A fight that is worth a cut lasts this long. */
const FIGHT_SEC = 4;
const LONG_SHOT_SEC = 30;

/**
 * `of` counts the chances and `hits` those that were taken.
 */
interface Share {
  hits: number;
  of: number;
}

export async function run(): Promise<void> {
  const lead = newShare();
  const inFight = newShare();
  const battleCuts = newShare();
  const longShots = newShare();
  const team = newShare();
  const first = newShare();
  const leadOfLeader = newShare();
  for (const race of races) {
    const { frames, cuts } = watchRace(preset('balanced'), race);
    countLeadChanges(lead, frames);
    for (const frame of frames) count(inFight, hasRival(frame.cars, frame.carIdx));
    for (const [i, { situation, carIdx, time }] of cuts.entries()) {
      // A shot lasts until the next cut. The last cut has none after it, so its length is 0 and it
      // counts as not long.
      count(longShots, (cuts[i + 1]?.time ?? time) - time > LONG_SHOT_SEC);
      // The first racing frame at least four seconds on. A battle cut too near the end has no such
      // frame and is left out of the tally.
      const later = frames.find((frame) => frame.time >= time + FIGHT_SEC);
      if (situation === 'battle' && later) count(battleCuts, hasRival(later.cars, carIdx));
    }

    // Places are turned into car numbers once, at the first racing frame, so the choice stays the
    // same however the order changes later. A place that nobody holds adds nothing.
    const carNumbers = CHOSEN_PLACES.flatMap(
      (place) => frames[0]?.cars.find(({ position }) => position === place)?.carNumber ?? [],
    );
    const mine = watchRace(preset('myTeam', { selection: { carNumbers } }), race);
    for (const { cars, carIdx } of mine.frames)
      count(team, carNumbers.includes(carByIdx(cars, carIdx)?.carNumber ?? ''));

    const leader = watchRace(preset('leader'), race);
    countLeadChanges(leadOfLeader, leader.frames);
    for (const { cars, carIdx } of leader.frames) count(first, carByIdx(cars, carIdx)?.position === 1);
  }
  console.log(`  Changes of the lead on air: ${percent(lead)}`);
  console.log(`  A fight in the picture: ${percent(inFight)}`);
  console.log(`  Cuts to a battle that still shows one ${FIGHT_SEC} s later: ${percent(battleCuts)}`);
  console.log(`  Shots longer than ${LONG_SHOT_SEC} s: ${percent(longShots)}`);
  console.log(`  "My team", two chosen cars on air: ${percent(team)}`);
  console.log(
    `  "Leader", the first on air: ${percent(first)}, changes of the lead: ${percent(leadOfLeader)}`,
  );
}

/** The moments of a race in which cars fight for places. */
function watchRace(settings: AutoDirector, race: (typeof races)[number]) {
  const frames: ShownFrame[] = [];
  const { cuts } = directRace(settings, race, (frame) => {
    // Frames outside racing are dropped, so two neighbours in the list can lie on either side of a
    // pause. The cuts are not filtered.
    if (frame.isRacing) frames.push(frame);
  });
  return { frames, cuts };
}

function preset(id: string, own: ScenePatch['autoDirector'] = {}): AutoDirector {
  const patch = autoDirectorPresets.find((one) => one.id === id)?.patch;
  // The preset is merged into the defaults first and the caller's own settings second. `enabled`
  // and `armed` stand after the spread, so `own` cannot switch them off.
  return [patch, { ...own, enabled: true, armed: true }].reduce(
    (config, autoDirector) => mergeSceneConfig(config, { autoDirector }),
    defaultSceneConfig,
  ).autoDirector;
}

/** On the track: who falls back because he pits is no loss for a viewer. */
function countLeadChanges(share: Share, frames: readonly ShownFrame[]): void {
  for (const [i, { cars, carIdx }] of frames.entries()) {
    const before = frames[i - 1]?.cars.find(({ position }) => position === 1);
    const leader = cars.find(({ position }) => position === 1);
    // The former leader as he is in the present frame, because whether he is in the pits matters
    // now and not a frame ago.
    const passed = carByIdx(cars, before?.carIdx);
    if (!leader || !passed || leader === passed || !isOut(leader) || !isOut(passed)) continue;
    // Either car will do: if car 7 led a frame ago and car 12 leads now, a picture of 7 or of 12
    // is a hit.
    count(share, carIdx === leader.carIdx || carIdx === passed.carIdx);
  }
}

function hasRival(cars: readonly StandingsCar[], carIdx: number | null): boolean {
  const car = carByIdx(cars, carIdx);
  if (!car || !isOut(car)) return false;
  // The interval is read from the car behind. With 1.4 s to the car ahead and a follower at 0.6 s,
  // the follower makes it a fight. An unknown interval counts as infinite, so never as near.
  const near = (ahead: StandingsCar | undefined, behind: StandingsCar | undefined) =>
    ahead && behind && isOut(ahead) && isOut(behind) && (behind.classIntervalSec ?? Infinity) <= NEAR_SEC;
  const neighbour = (step: number) =>
    cars.find((one) => one.classId === car.classId && one.classPosition === car.classPosition + step);
  return Boolean(near(neighbour(-1), car) || near(car, neighbour(1)));
}

/**
 * A car that has slid off the track is still out there; one on pit road is not, whatever its
 * location says.
 */
function isOut({ onPitRoad, trackLoc }: StandingsCar): boolean {
  return !onPitRoad && (trackLoc === 'on-track' || trackLoc === 'off-track');
}

function newShare(): Share {
  return { hits: 0, of: 0 };
}

function count(share: Share, isHit: boolean): void {
  share.hits += isHit ? 1 : 0;
  share.of += 1;
}

/**
 * 37 hits of 48 give 77.08, printed as "77 % of 48". A tally without chances prints NaN.
 */
function percent({ hits, of }: Share): string {
  return `${Math.round((100 * hits) / of)} % of ${of}`;
}
