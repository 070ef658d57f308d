// Some overlays show only at their moment. Their pictures show it while the race around them is an ordinary one.
import { paceFlag } from '#common/domain/enums.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { type Race, sortedCars, withCars, withSession } from './field.ts';
import { inRace, withMoves, withPlacesByLap } from './placesWon.ts';
import { raceForPurpose } from './purposeRace.ts';
import { findSituation } from './situations.ts';

type Moment = (race: Race) => Race;

const underCaution: Moment = (race) => findSituation('caution').apply(race, 0);

const moments: { readonly [K in OverlayKey]?: Moment } = {
  battle: (race) => raceForPurpose(race, 'battle'),
  'battle-card': (race) => raceForPurpose(race, 'battle'),
  'replay-badge': (race) => raceForPurpose(race, 'replay'),
  'restart-grid': (race) => withSession(underCaution(race), { oneToGreen: true }),
  'free-pass': (race) => {
    const slow = underCaution(race);
    const cars = sortedCars(slow);
    const lucky = Math.floor(cars.length / 2);
    const marked = cars.map((car, index) => {
      const isWaved = index > lucky && index >= cars.length - WAVED_AROUND;
      return { ...car, paceFlags: index === lucky ? paceFlag.freePass : isWaved ? paceFlag.wavedAround : 0 };
    });
    return withSession(withCars(slow, marked), { projectedFreePassCarIdx: cars[lucky]?.carIdx ?? null });
  },
  // Since the start: a race without a restart has places, too.
  movers: (race) => withSession(withMoves(race), { raceStats: null }),
  'ones-to-watch': withMoves,
  'position-chart': (race) => withPlacesByLap(withMoves(race)),
  'race-recap': inRace,
  'stage-counter': (race) => {
    const laps = race.session?.sessionLapsTotal ?? LAPS;
    const ends = [0.25, 0.5, 1].map((share) => Math.round(laps * share));
    return withSession(inRace(race), { sessionLapsTotal: laps, stageBoundariesFrozen: ends });
  },
};

const LAPS = 40;
const WAVED_AROUND = 3;

/** The race as the overlay waits for it; the very same race for those that always show. */
export function raceForOverlay(race: Race, key: OverlayKey): Race {
  const moment = moments[key];
  return moment ? momentsOf(race)(key, moment) : race;
}

/** A picture is drawn again only with a new race. */
const momentsOf = oncePer((race: Race) => {
  const made = new Map<OverlayKey, Race>();
  return (key: OverlayKey, moment: Moment) => {
    const known = made.get(key) ?? moment(race);
    made.set(key, known);
    return known;
  };
});
