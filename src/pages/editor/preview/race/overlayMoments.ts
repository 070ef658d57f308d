// Some overlays show only at their moment. Their pictures show it while the race around them is an ordinary one.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { type Race, sortedCars, withSession } from './field.ts';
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
    const cars = sortedCars(race);
    const lucky = cars[Math.ceil(cars.length / 2)];
    return withSession(underCaution(race), { projectedFreePassCarIdx: lucky?.carIdx ?? null });
  },
  'stage-counter': (race) => {
    const laps = race.session?.sessionLapsTotal ?? LAPS;
    const ends = [0.25, 0.5, 1].map((share) => Math.round(laps * share));
    return withSession(race, { sessionLapsTotal: laps, stageBoundariesFrozen: ends });
  },
};

const LAPS = 40;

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
