// What a league would know of the made-up drivers. It depends on the driver's id alone.
import type { DriverContext, DriverProfile } from '#common/domain/live/payloads.ts';
import {
  FIRST_CUST_ID,
  MAX_DRIVERS,
  mockDriver,
  mockSecondDriver,
  SECOND_DRIVER_ID_STEP,
} from './drivers.ts';
import { oval, road } from './events.ts';
import { type Random, randomFor } from './random.ts';

const RECENT_RACES = 5;

// biome-ignore format: one list each
const towns: Readonly<Record<string, readonly string[]>> = {
  NZ: ['Whangarei', 'Timaru', 'Napier'], US: ['Asheville', 'Duluth', 'Boise'], AU: ['Ballarat', 'Bunbury', 'Dubbo'],
  GB: ['Kendal', 'Whitby', 'Ludlow'], DE: ['Celle', 'Fulda', 'Passau'], BR: ['Londrina', 'Sorocaba', 'Blumenau'],
};
/**
 * Picks go by index, so a changed length or order in any of these lists gives existing drivers
 * other profiles.
 */
const jobs = ['boat builder', 'school teacher', 'baker', 'train driver', 'surveyor', 'nurse', 'luthier'];
const habits = [
  'Never lifts before the marker.',
  'Saves the tyres and comes late.',
  'Best known for last-lap passes.',
  'Quick when it rains.',
  'Starts from the back, finishes in front.',
];
const cars = ['Stock car', 'GT3', 'Prototype', 'Touring car'];
const highlights = [
  'Two wins in a row last autumn',
  'Pole at the season opener',
  'Champion of the winter series',
  'Thirty races without a retirement',
];

/** Without a display name: it would hide the names that a designer tries out. */
export function mockDriverProfiles(custIds: readonly number[]): Record<number, DriverProfile> {
  return byDriver(custIds, (custId, driver) => {
    // Seeded by the id, so a driver gets the same profile at each call. The draws come in a fixed
    // order: one added in between shifts all that follow.
    const random = randomFor('profile', custId);
    // A country without towns gives an empty string, and still uses up one draw.
    const hometown = pick(random, towns[driver.country] ?? []);
    // A name like "Ab Cd" becomes "ab.cd", and "abcd" where the dot is taken out below.
    const handle = driver.name.toLowerCase().replace(' ', '.');
    return {
      nationality: driver.country,
      team: driver.team,
      hometown,
      bio: `A ${pick(random, jobs)} from ${hometown}. ${pick(random, habits)}`,
      favCar: pick(random, cars),
      favTrack: pick(random, [oval.trackName, road.trackName]),
      highlights: pick(random, highlights),
      socials: { instagram: handle, twitch: handle.replace('.', '') },
    };
  });
}

/** Recent races and career lines. */
export function mockDriverContext(custIds: readonly number[]): Record<number, DriverContext> {
  return byDriver(custIds, (custId) => {
    // A label of its own keeps these draws apart from the profile's, so changes to one don't
    // disturb the other.
    const random = randomFor('career', custId);
    // Whole numbers from 0 to `limit` - 1: `below(121) - 55` runs from -55 to 65.
    const below = (limit: number) => Math.floor(random() * limit);
    return {
      recentForm: Array.from({ length: RECENT_RACES }, (_, race) => ({
        finish: 1 + below(20),
        start: 1 + below(20),
        incidents: below(9),
        irDelta: below(121) - 55,
        series: 'Mock Series',
        track: (race % 2 === 0 ? oval : road).trackName,
      })),
      career: [oval, road].map(({ trackCategory: category }) => {
        const starts = 40 + below(300);
        // Less than 15% of the starts. With 200 starts and a draw of 0.5 it is 15 wins, and `top5`
        // becomes 2 * 15 + 20 = 50. That sum stays at or below 40% of the starts, so the figures
        // can't contradict each other.
        const wins = Math.floor(starts * random() * 0.15);
        return {
          category,
          starts,
          wins,
          top5: wins * 2 + Math.floor(starts * 0.1),
          poles: Math.floor(starts * random() * 0.1),
          avgFinish: Math.round(50 + below(110)) / 10,
        };
      }),
    };
  });
}

function byDriver<T>(
  custIds: readonly number[],
  make: (custId: number, driver: ReturnType<typeof mockDriver>) => T,
): Record<number, T> {
  // Ids that belong to no made-up driver are left out of the result, so a caller must expect
  // missing keys. A repeated id ends as one entry.
  const entries = custIds.flatMap((custId) => {
    const driver = driverOf(custId);
    return driver ? [[custId, make(custId, driver)] as const] : [];
  });
  return Object.fromEntries(entries);
}

function driverOf(custId: number): ReturnType<typeof mockDriver> | null {
  const number = custId - FIRST_CUST_ID;
  // A second driver's id lies one step above that of the first: offset 3 and offset step + 3 both
  // give index 3, and the size of the offset then decides between them.
  const index = number % SECOND_DRIVER_ID_STEP;
  if (!Number.isInteger(number) || number < 0 || index >= MAX_DRIVERS) return null;
  return number < SECOND_DRIVER_ID_STEP ? mockDriver(index) : mockSecondDriver(index);
}

/**
 * An empty list gives an empty string instead of undefined.
 */
function pick(random: Random, list: readonly string[]): string {
  return list[Math.floor(random() * list.length)] ?? '';
}
