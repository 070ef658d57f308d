// A made-up scoring service, whose drivers are those of the made-up race.
import type { Fields } from '#common/lib/isRecord.ts';
import type { Route } from '../../hub/contracts.ts';
import { FIRST_CUST_ID, mockDriver } from '../../sim/mock/drivers.ts';
import type { YazrekCredentials } from './keyStore.ts';

/**
 * A season at one moment. Scored rounds have results loaded; run is how many have taken place, so
 * in 'behind' two of five still wait for their points.
 */
export interface MockScenario {
  name: string;
  rounds: number;
  scored: number;
  run: number;
  /**
   * Negative for a date to come: with nothing scored, -3 puts the first round three days ahead.
   */
  lastScoredDaysAgo: number;
}

const scenarios: readonly MockScenario[] = [
  { name: 'new', rounds: 10, scored: 0, run: 0, lastScoredDaysAgo: -3 },
  { name: 'running', rounds: 10, scored: 4, run: 4, lastScoredDaysAgo: 3 },
  { name: 'behind', rounds: 10, scored: 3, run: 5, lastScoredDaysAgo: 16 },
  { name: 'over', rounds: 8, scored: 8, run: 8, lastScoredDaysAgo: 5 },
];
/**
 * The ids match those that the mock's own replies give for the organization and the series.
 */
export const mockCredentials: YazrekCredentials = {
  apiKey: 'made-up',
  organizationId: 'mock-org',
  seriesId: 'mock-series',
};

const DAY_MS = 86_400_000;
const DRIVERS = 20;
const countries = ['NZ', 'US', 'AU', 'GB', 'DE', 'BR'];
const tracks = ['Cobalt Ridge', 'Harrow Vale', 'Saltmere', 'Veldmoor', 'Pine Hollow', 'Ironbridge'];
const ART = 'https://scoring.invalid/art';

/**
 * Null for an unknown name, so the caller has to decide what to do without a scenario.
 */
export const mockScenarioOf = (name: string) => scenarios.find((scenario) => scenario.name === name) ?? null;

/**
 * Takes the place of fetch, so the client and the mappers behind it run as they do with a real
 * service. The clock can be passed in, as the dates of the rounds hang on it.
 */
export function mockYazrekFetch(scenario: MockScenario, now: () => number = Date.now): typeof fetch {
  const { name, rounds, scored } = scenario;
  const season = { name: `Mock Season (${name})`, scheduledRaces: rounds, completedRaces: scored };

  // Picks the reply by the shape of the path alone; ids in it aren't checked. Null becomes a 404
  // below.
  function answer(path: string): Fields | null {
    if (path.endsWith('/organizations'))
      return { Organizations: [{ id: 'mock-org', name: 'Mock Racing League' }] };
    if (/\/organizations\/[^/]+\/series$/.test(path)) {
      const series = {
        id: 'mock-series',
        name: `Mock Series (${name})`,
        leagueId: '11390',
        status: 'Active',
      };
      return { Series: [series] };
    }
    if (path.endsWith('/seasons')) return { Seasons: [{ id: 'mock-season', active: true, ...season }] };
    if (path.endsWith('/events')) return { Events: mockYazrekEvents(scenario, now()) };
    if (path.endsWith('/rosters'))
      return { SeriesName: `Mock Series (${name})`, Entries: mockYazrekEntries() };
    if (path.includes('/racestandings/')) return { Standings: { events: [], driverStandings: [] } };
    if (path.includes('/standings/')) {
      // The standings know only the scored rounds, while the calendar above lists all of them.
      const events = mockYazrekEvents(scenario, now()).slice(0, scored);
      const results = mockYazrekStandingsRows(scored);
      return {
        Season: { seasonName: season.name },
        Standings: {
          events: events.map(({ name, eventDate }) => ({ name, eventDate })),
          driverStandings: [{ level: 'Overall', results }],
        },
      };
    }
    if (/\/seasons\/[^/]+$/.test(path)) {
      // The index serves as the order, so PRO gets 0 and AM gets 1.
      const classEntries = ['PRO', 'AM'].map((className, classOrder) => ({ className, classOrder }));
      return { Season: { ...season, isMultiClass: true, classes: { classEntries } } };
    }
    return null;
  }

  // Looks only at the path: method, headers and query have no effect. The input must be an
  // absolute address, else the URL can't be built.
  return async (input) => {
    const body = answer(new URL(String(input)).pathname);
    return body
      ? Response.json({ Status: 'Success', ...body })
      : Response.json({ Status: 'NotFound' }, { status: 404 });
  };
}

function mockYazrekEvents({ rounds, scored, run, lastScoredDaysAgo }: MockScenario, now: number) {
  // Index of the round that lastScoredDaysAgo dates. With none scored it is the last one run, or
  // the first of all.
  const reference = scored > 0 ? scored - 1 : Math.max(0, run - 1);
  // To the hour, else each answer would be news.
  const lastScoredAt = Math.floor(now / 3_600_000) * 3_600_000 - lastScoredDaysAgo * DAY_MS;
  return Array.from({ length: rounds }, (_, index) => {
    // Rounds are a week apart. In 'behind' the third lies 16 days back, so the fourth was 9 and
    // the fifth 2 days ago, and the sixth is 5 days ahead.
    const at = lastScoredAt + (index - reference) * 7 * DAY_MS;
    return {
      id: `mock-ev-${index + 1}`,
      name: `Round ${index + 1}`,
      eventDate: new Date(at).toISOString(),
      raceResultsLoaded: index < scored,
      track: { id: `mock-tr-${index + 1}`, name: tracks[index % tracks.length] },
      raceLengthStr: '40 laps',
      eventLogoPath: `${ART}/${index + 1}-light.png`,
      eventLogoPathDark: `${ART}/${index + 1}-dark.png`,
      broadcastText: 'Yorrik',
      broadcastDate: new Date(at + 3_600_000).toISOString(),
      broadcastLink: 'https://scoring.invalid/live',
      sponsor: 'Saltmere Tools',
    };
  });
}

/**
 * The id is text because the reader of driver ids accepts no numbers.
 */
function mockIdentity(index: number) {
  const { name } = mockDriver(index);
  // Takes the first two words of the name; a name of one word leaves lastName empty.
  const [firstName = '', lastName = ''] = name.split(' ');
  return { iRacingId: String(FIRST_CUST_ID + index), displayName: name, firstName, lastName };
}

/**
 * Cars 3, 6, 9 and so on with one driver each. Some teams and countries are left blank on purpose
 * of the data: index 0 has no team, index 4 neither team nor country.
 */
function mockYazrekEntries() {
  return Array.from({ length: DRIVERS }, (_, index) => {
    const driver = mockIdentity(index);
    return {
      carNumber: String((index + 1) * 3),
      className: index % 3 === 0 ? 'PRO' : 'AM',
      name: index % 4 === 0 ? '' : `${driver.lastName} Motorsport`,
      car: { make: 'Cadillac', model: 'V-Series.R GTP' },
      primaryDrivers: [{ ...driver, country: index % 5 === 4 ? '' : countries[index % 6] }],
    };
  });
}

/**
 * Rows for the same drivers as the entries, as both count the same indexes through mockIdentity.
 */
function mockYazrekStandingsRows(scored: number) {
  return Array.from({ length: DRIVERS }, (_, index) => {
    // Nothing falls below zero, and before the first scored round all is zero. Points run from 400
    // in steps of 17 down to 77 for the last driver.
    const ofSeason = (value: number) => (scored > 0 ? Math.max(0, value) : 0);
    // Second and third place are swapped against the points: index 1 has 383 points but stands
    // third, behind index 2 with 366. A table that sorts by points alone would show it.
    return {
      position: [1, 3, 2][index] ?? index + 1,
      driver: mockIdentity(index),
      totalPoints: ofSeason(400 - 17 * index),
      wins: ofSeason(4 - Math.floor(index / 2)),
      poles: ofSeason(3 - Math.floor(index / 3)),
      top3: ofSeason(7 - index),
      top5: ofSeason(9 - index),
      top10: ofSeason(12 - index),
      bestFinish: ofSeason(Math.min(20, index + 1)),
      averageFinish: ofSeason(4.5 + 0.8 * index),
      incidents: ofSeason(3 + index),
      raceCounted: scored,
      ...(index % 4 !== 3 && {
        standingsChange: scored > 0 ? Math.round((DRIVERS / 2 - index) / 2) : 0,
      }),
    };
  });
}

/** The posters of the made-up rounds, at the address where pages look for real ones. */
export const mockEventArtRoutes: Route[] = [
  {
    method: 'GET',
    path: '/assets/yazrek/event/:round',
    handle({ params, url, response }) {
      // The path's text becomes a number before it is drawn, so other text shows as NaN and never
      // enters the markup.
      const round = Number(params.round);
      const isDark = url.searchParams.get('dark') === '1';
      // Dark swaps ground and ink; the red stripe stays the same.
      const [ground, ink] = isDark ? ['#10243a', '#f2f4f5'] : ['#f2f4f5', '#10243a'];
      response.writeHead(200, { 'Content-Type': 'image/svg+xml', 'Access-Control-Allow-Origin': '*' });
      response.end(
        `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 450"><path fill="${ground}" d="M0 0h800v450H0z"/><path fill="#d9322c" d="M0 450 340 0h110L110 450z"/><text x="400" y="290" text-anchor="middle" font-family="sans-serif" font-weight="800" font-size="190" fill="${ink}">R${round}</text></svg>`,
      );
    },
  },
];
