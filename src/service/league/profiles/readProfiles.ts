// Reads what drivers say of themselves, and leagues of their drivers, as the backend hands it out.
import type { OwnProfile } from '#common/domain/bridge/account.ts';
import type { LeagueRosterEntry, RosterStub } from '#common/domain/bridge/league.ts';
import { parseCountryCode } from '#common/domain/countries.ts';
import { profileLimits, socialLimits } from '#common/domain/league/profileLimits.ts';
import { cleanLeagueText, leagueTextLimits, parseCustId } from '#common/domain/league/text.ts';
import type { DriverProfile, DriverSocials } from '#common/domain/live/payloads.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import type { LeagueStub } from '../contracts.ts';
import { recordOf, recordsOf, textOf } from '../hosted/fields.ts';

type Profile = Omit<DriverProfile, 'photoHash'>;

const lines = ['displayName', 'shortName', 'pronunciation', 'team', 'sponsor', 'hometown'] as const;
const favourites = ['favCar', 'favTrack'] as const;
/** Of several lines. */
const texts = ['bio', 'highlights'] as const;
const verifications = ['self_claimed', 'sim_verified', 'admin_verified'] as const;

/** Null for a driver who has told nothing. The photo comes beside the profile. */
export function readDriverProfile(value: unknown): Profile | null {
  if (!isRecord(value)) return null;
  const verification = verificationOf(value.verification);
  const socials = filled<DriverSocials>(
    Object.entries(socialLimits).map(([site, most]) => [site, line(recordOf(value.socials)[site], most)]),
  );
  const profile: Profile = {
    ...filled<Profile>([
      ...[...lines, ...favourites].map((key) => [key, line(value[key], profileLimits[key])] as const),
      ...texts.map((key) => [key, text(value[key], profileLimits[key])] as const),
      ['nationality', countryOf(value.nationality)],
      ['carNumber', carNumberOf(value.carNumber)],
    ]),
    ...(Object.keys(socials).length > 0 && { socials }),
    ...(value.claimed === true && { claimed: true }),
    ...(verification && { verification }),
  };
  return Object.keys(profile).length > 0 ? profile : null;
}

/** Null when the league has noted nothing. */
export function readLeagueStub(value: unknown): LeagueStub | null {
  if (!isRecord(value)) return null;
  const stub: LeagueStub = {
    ...stubTexts(value),
    ...filled<LeagueStub>([['notes', text(value.notes, profileLimits.notes)]]),
    ...(value.photoApproved === true && { photoApproved: true }),
    ...(value.changedSinceReview === true && { changedSinceReview: true }),
  };
  return Object.keys(stub).length > 0 ? stub : null;
}

function stubTexts(value: Fields): Omit<RosterStub, 'custId'> {
  return filled([
    ['stubDisplayName', line(value.stubDisplayName, profileLimits.displayName)],
    ['stubTeam', line(value.stubTeam, profileLimits.team)],
    ['stubCarNumber', carNumberOf(value.stubCarNumber)],
    ['stubCountry', countryOf(value.stubCountry)],
    ['stubHometown', line(value.stubHometown, profileLimits.stubHometown)],
  ]);
}

/** A driver as he is added to a league's list. */
export function buildRosterStub(
  custId: number,
  driver: {
    displayName?: string | null;
    team?: string | null;
    carNumber?: string | null;
    country?: string | null;
    hometown?: string | null;
  },
): RosterStub {
  return {
    custId,
    ...stubTexts({
      stubDisplayName: driver.displayName,
      stubTeam: driver.team,
      stubCarNumber: driver.carNumber,
      stubCountry: driver.country,
      stubHometown: driver.hometown,
    }),
  };
}

export function parseLeagueRosterList(drivers: unknown): LeagueRosterEntry[] {
  return recordsOf(drivers).flatMap(({ custId: id, profile, verification, context, photoUrl }) => {
    const custId = parseCustId(id);
    if (custId === null) return [];
    const { photoHash } = recordOf(profile);
    const known = readDriverProfile(isRecord(profile) ? { verification, ...profile } : null);
    return {
      custId,
      profile: known && { ...known, ...(typeof photoHash === 'string' && { photoHash }) },
      context: readLeagueStub(context) ?? {},
      photoUrl: textOf(photoUrl) || null,
    };
  });
}

export function parseOwnProfileReply(reply: Fields): OwnProfile {
  const fields = recordOf(reply.profile);
  const { visibility, published, profileVersion, photoHash } = fields;
  const verification = verificationOf(reply.verification);
  const profile = readDriverProfile({ ...fields, verification });
  return {
    custId: isWholeWithin(reply.custId, 1) ? reply.custId : null,
    ...(verification && { verification }),
    disputed: reply.disputed === true,
    ...(profile && { profile }),
    published: published === true,
    ...(isRecord(visibility) && { visibility }),
    ...(isWholeWithin(profileVersion, 1) && { profileVersion }),
    photoHash: textOf(photoHash) || null,
    signedPhotoUrl: textOf(reply.photoUrl) || null,
  };
}

/** Letters and digits, as they stand on the car; undefined for anything else. */
export function carNumberOf(value: unknown): string | undefined {
  const number = line(value, Number.POSITIVE_INFINITY)?.replace(/^#\s*/, '') ?? '';
  return /^[a-z0-9]+$/i.test(number) && number.length <= leagueTextLimits.carNumber ? number : undefined;
}

function countryOf(value: unknown): string | undefined {
  return parseCountryCode(textOf(value));
}

function verificationOf(value: unknown) {
  return verifications.find((known) => known === value);
}

function line(value: unknown, most: number): string | undefined {
  return cleanLeagueText(textOf(value), most) || undefined;
}

function text(value: unknown, most: number): string | undefined {
  return textOf(value).trim().slice(0, most).trim() || undefined;
}

/** Only the fields that hold something. */
function filled<T extends object>(fields: readonly (readonly [string, string | undefined])[]): Partial<T> {
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined)) as Partial<T>;
}
