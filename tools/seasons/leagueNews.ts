// What changes in a league between two races.
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { readResults } from '../../src/pages/settings/championship/championshipCsv.ts';
import { withEntry } from '../../src/pages/settings/championship/changes.ts';
import { addDrivers } from '../../src/pages/settings/championship/rounds.ts';
import { type Lot, picker } from '../shows/lot.ts';
import { type DrawPerson, type League, type LeagueCar, listOf, teamNames } from './randomLeague.ts';

/**
 * The same change for both sides: `league` is what the reckoning goes by from now on, and `step`
 * brings it into the championship as the operator would.
 */
export interface News {
  readonly text: string;
  readonly league: League;
  readonly step: (championship: ChampionshipStore) => ChampionshipStore;
}

/**
 * Draws a car, a number and a team in any case, then picks one kind of news. The league passed in
 * is left as it is; the news carries a changed copy.
 */
export function randomNews(lot: Lot, league: League, people: DrawPerson): News {
  const pick = picker(lot);
  const car = pick(league.cars);
  // The new car's drivers are listed under it, replacing their earlier entries. A driver who has
  // left the car stays listed with the old one.
  const replace = (next: LeagueCar): League => ({
    ...league,
    cars: league.cars.map((one) => (one === car ? next : one)),
    listed: new Map([...league.listed, ...next.drivers.map(({ custId }) => [custId, next] as const)]),
  });
  // Patches the entries of the car's drivers one after another, looking each up in the result of
  // the last patch. A driver without an entry changes nothing.
  const typed = (patch: Parameters<typeof withEntry>[2]) => (championship: ChampionshipStore) =>
    car.drivers.reduce((done, driver) => {
      const entry = done.config.entries.find(
        ({ custId, displayName, carNumber }) =>
          custId === driver.custId ||
          (custId < 0 && carNumber === car.number && driver.names.includes(displayName)),
      );
      return entry ? withEntry(done, entry.custId, patch) : done;
    }, championship);
  const inFile = (text: string, next: League): News => ({
    text: `a new list: ${text}`,
    league: next,
    // The list is drawn when the step runs, not when the news is made, so the lot moves on at that
    // moment.
    step: (championship) => addDrivers(championship, readResults(listOf(next, lot))),
  });

  // From 800 to 899: a draw of 0.42 gives 842. If a car already has it, the two kinds that change
  // a number aren't offered.
  const number = String(800 + Math.floor(lot() * 100));
  const hasNumber = league.cars.some((one) => one.number === number);
  const team = pick(teamNames);
  // Functions, so that only the chosen kind draws further people. The two about teams have to stay
  // first, because the end of this method cuts them off by position for a league without teams.
  const kinds: (() => News)[] = [
    () => ({
      text: `#${car.number} drives for ${team}`,
      league: replace({ ...car, team }),
      step: typed({ team }),
    }),
    () => inFile(`#${car.number} drives for ${team}`, replace({ ...car, team })),
    () => {
      const [driver] = car.drivers;
      const next = people(true);
      const drivers = car.drivers.map((one) => (one === driver ? next : one));
      return inFile(`${next.listName} drives #${car.number}`, replace({ ...car, drivers }));
    },
    () => {
      const outside = new Set([...league.outside, ...car.drivers.map(({ custId }) => custId)]);
      return {
        text: `#${car.number} is a guest`,
        league: { ...league, outside },
        step: typed({ excluded: true }),
      };
    },
  ];
  if (!hasNumber)
    kinds.push(
      () => ({
        text: `#${car.number} is #${number}`,
        league: replace({ ...car, number }),
        step: typed({ carNumber: number }),
      }),
      () => inFile(`#${car.number} is #${number}`, replace({ ...car, number })),
    );
  // Without teams in its list a league has none.
  return pick(league.hasTeams ? kinds : kinds.slice(2))();
}
