// What is known of a driver beyond this race: laps led, career, recent form and profile. Works for drivers who aren't
// in the session too.
import type { BoundValue } from '../../domain/data/binding.ts';
import type {
  DriverProfile,
  DriverSocials,
  SessionPayload,
  StandingsCar,
} from '../../domain/live/payloads.ts';
import type { LeaderEntry } from '../../domain/live/raceRecords.ts';
import { finiteOrNull } from '../../lib/finiteOrNull.ts';
import { sum } from '../../lib/sum.ts';
import { textOrNull } from './context.ts';

/**
 * Called only with a session at hand and an id above 0; driverContextValue checks both first.
 */
type Reader = (session: SessionPayload, custId: number) => BoundValue;

/**
 * Maps the public field name to the member of the profile. `satisfies` has the compiler check each
 * member name and still keeps the exact literals, so that they can index a profile. Both tables
 * must stand above `readers`, which goes through them while the module loads.
 */
const profileFields = {
  profileDisplayName: 'displayName',
  profileNationality: 'nationality',
  profileNumber: 'carNumber',
  profileTeam: 'team',
  profileSponsor: 'sponsor',
  profileHometown: 'hometown',
  profileBio: 'bio',
  profileHighlights: 'highlights',
  profileFavCar: 'favCar',
  profileFavTrack: 'favTrack',
} satisfies Record<string, keyof DriverProfile>;

const socialFields = {
  profileSocialTwitch: 'twitch',
  profileSocialYoutube: 'youtube',
  profileSocialX: 'x',
  profileSocialInstagram: 'instagram',
  profileSocialTiktok: 'tiktok',
  profileSocialDiscord: 'discord',
} satisfies Record<string, keyof DriverSocials>;

/**
 * One reader for each field that this module answers. Being a Map, it finds no inherited names: a
 * field called 'toString' is unknown here, as it should be.
 */
const readers = new Map<string, Reader>([
  ['lapsLed', (session, custId) => lapsLedBy(session, (leader) => leader.custId === custId)],
  ['careerStarts', (session, custId) => finiteOrNull(career(session, custId)?.starts)],
  ['careerWins', (session, custId) => finiteOrNull(career(session, custId)?.wins)],
  ['careerPoles', (session, custId) => finiteOrNull(career(session, custId)?.poles)],
  ['careerAvgFinish', (session, custId) => finiteOrNull(career(session, custId)?.avgFinish)],
  ['formLastFinish', (session, custId) => finiteOrNull(form(session, custId)[0]?.finish)],
  ['formAvgFinish', (session, custId) => mean(finite(form(session, custId).map((race) => race.finish)))],
  ['formIrDelta', iRatingChange],
  ...Object.entries(profileFields).map(([field, key]): [string, Reader] => [
    field,
    (session, custId) => {
      const text = profileText(session.driverProfiles?.[custId]?.[key]);
      // Only the nationality is put in capitals, so 'de' becomes 'DE'; the other texts keep their
      // case.
      return key === 'nationality' ? (text?.toUpperCase() ?? null) : text;
    },
  ]),
  ...Object.entries(socialFields).map(([field, key]): [string, Reader] => [
    field,
    (session, custId) => profileText(session.driverProfiles?.[custId]?.socials?.[key]),
  ]),
]);

/** undefined: the field is none of a driver's. */
export function driverContextValue(
  field: string,
  custId: number | null | undefined,
  session: SessionPayload | null | undefined,
  car?: StandingsCar | null,
): BoundValue | undefined {
  // The field is checked before the session, so that an unknown field gives undefined even without
  // a session. A known field without data gives null, and callers can tell the two apart.
  const read = readers.get(field);
  if (!read) return undefined;
  if (!session) return null;
  // Ids of 0 and below don't reach the readers. Such a driver can still be told the laps led,
  // found by car index and name together, as long as a car is given.
  if (custId && custId > 0) return read(session, custId);
  // Some simulators have no member ids, but laps are led all the same.
  return field === 'lapsLed' && car
    ? lapsLedBy(session, ({ carIdx, name }) => carIdx === car.carIdx && name === car.driverName)
    : null;
}

/** Known only when counted from the start of the race; then a driver who isn't in the list has led none. */
function lapsLedBy({ raceStats }: SessionPayload, isMeant: (leader: LeaderEntry) => boolean): number | null {
  // Counting that began on lap 5 may have missed earlier leaders, so the answer is null. Counted
  // from lap 1, a driver missing from the list has surely led 0 laps.
  if (!raceStats || raceStats.countedFromLap > 1) return null;
  return raceStats.leaders.find(isMeant)?.lapsLed ?? 0;
}

/** The record of the category that the track belongs to. */
function career({ driverContext, trackCategory }: SessionPayload, custId: number) {
  const category = normalise(trackCategory);
  // A blank category has to stop here, or it would match a career record whose category is blank
  // too.
  if (!category) return undefined;
  return driverContext?.[custId]?.career?.find((record) => normalise(record.category) === category);
}

/**
 * Lets ' Road' and 'road' count as the same category; both sides of the comparison go through it.
 */
function normalise(category: string): string {
  return category.trim().toLowerCase();
}

/** The newest race first. */
function form({ driverContext }: SessionPayload, custId: number) {
  // The empty list lets readers go on without a check: its first race is undefined and its mean is
  // null.
  return driverContext?.[custId]?.recentForm ?? [];
}

/**
 * Adds up the changes over the recent races, so 30 and -12 give 18. Races without a number are
 * left out, and if none has one the result is null, as 0 would claim an unchanged rating.
 */
function iRatingChange(session: SessionPayload, custId: number): number | null {
  const changes = finite(form(session, custId).map((race) => race.irDelta));
  return changes.length > 0 ? sum(changes) : null;
}

function profileText(value: string | undefined): string | null {
  return textOrNull(value)?.trim() ?? null;
}

function finite(values: readonly unknown[]): number[] {
  // `??` drops only missing numbers, so a 0 stays in the list and counts in sums and means.
  return values.flatMap((value) => finiteOrNull(value) ?? []);
}

function mean(values: readonly number[]): number | null {
  // Dividing by the length of an empty list would give NaN, hence null. Finishes of 3, 8 and 4
  // give 15 / 3 = 5.
  return values.length > 0 ? sum(values) / values.length : null;
}
