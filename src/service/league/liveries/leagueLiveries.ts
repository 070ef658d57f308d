// What the league's backend answers about paints, checked field by field.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { numberOf, recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import type { LeagueImage, LeaguePaint, LiveryDriver, LiveryManifest } from './contracts.ts';
import { isCarPath } from './packFiles.ts';

/**
 * syncCars lists the cars of a league; packManifest then asks for the files of one of them.
 */
export type LiveryRequest =
  { action: 'syncCars'; leagueId: string } | { action: 'packManifest'; leagueId: string; carPath: string };

/**
 * When `refused` is left out it counts as false, and findLeagueCars lists the league as silent.
 */
export type LiveryReply =
  | { ok: true; body: Fields }
  /** `refused`: this league has nothing for this operator, and won't have when asked again. */
  | { ok: false; code: string; refused?: boolean };

export type CallLiveries = (request: LiveryRequest) => Promise<LiveryReply>;

/** A car model whose paints a league manages. */
export interface LeagueCar {
  /**
   * The name is the one from the league's answer, or else the one it was asked under.
   */
  league: { leagueId: string; name: string };
  carPath: string;
  carName: string;
  /** Changes with every file of the car. */
  stateHash: string;
  /**
   * What a driver without a usable paint gets.
   */
  noPaint: 'base' | 'default';
  rosterCount: number;
  /**
   * The least number of paints with which readManifest takes a pack for whole.
   */
  approvedCount: number;
  /** By customer id. */
  drivers: ReadonlyMap<number, LiveryDriver>;
}

/** A paint of the largest size that doesn't pack. */
export const MAX_IMAGE_BYTES = 32 * 1024 * 1024;

/**
 * Errors that mean no answer came at all. Both become OFFLINE; other codes pass through unchanged.
 */
const NO_ANSWER = new Set(['timeout', 'unreachable']);

/** Never rejects. */
export async function callLeagueLiveries(
  hosted: Pick<HostedBackend, 'call'>,
  request: LiveryRequest,
): Promise<LiveryReply> {
  const reply = await hosted.call('league-liveries', request, { bearer: true });
  // The body is still unchecked here; readLeagueCars and readManifest do that.
  if (reply.ok) return reply;
  const { error, status } = reply;
  // Only 403 and 404 are a final no. After a 409 or 500 the league still counts as one that should
  // have answered, which protects the paints it has already placed.
  return {
    ok: false,
    code: NO_ANSWER.has(error) ? 'OFFLINE' : error,
    refused: status === 403 || status === 404,
  };
}

/**
 * Unusable cars are dropped one by one, so a bad entry doesn't cost the league its others.
 */
export function readLeagueCars(body: Fields, league: { leagueId: string; name: string }): LeagueCar[] {
  const name = textOf(recordOf(body.league).name) || league.name;
  // All cars of the league share this one map. For a customer id that is listed twice the later
  // entry wins.
  const drivers = new Map(
    recordsOf(body.drivers).map((driver) => [Number(driver.custId), readDriver(driver)]),
  );
  return recordsOf(body.cars).flatMap((car): LeagueCar[] => {
    const { carPath, stateHash } = car;
    // The path becomes part of file names on disk, so one such as '../gt3' must not get past here.
    // Without a stateHash a change of the car couldn't be noticed.
    if (!isCarPath(carPath) || typeof stateHash !== 'string') return [];
    return [
      {
        league: { leagueId: league.leagueId, name },
        carPath,
        stateHash,
        drivers,
        carName: textOf(car.carName) || carPath,
        noPaint: noPaintOf(car),
        rosterCount: numberOf(car.rosterCount),
        approvedCount: numberOf(car.approvedCount),
      },
    ];
  });
}

/** Else why the league's list can't be used. */
export function readManifest(
  body: Fields,
  { league, carPath, carName, approvedCount }: LeagueCar,
): LiveryManifest | 'BAD_MANIFEST' | 'PACK_INCOMPLETE' {
  const car = recordOf(body.car);
  // An answer about another car must not end up in this car's folder.
  if (car.carPath !== carPath || !Array.isArray(body.drivers)) return 'BAD_MANIFEST';
  const drivers = recordsOf(body.drivers).map((driver) => ({
    custId: Number(driver.custId),
    name: textOf(driver.name),
    paint: isRecord(driver.paint) ? readPaint(driver.paint) : null,
  }));
  // Drivers without a paint drop out here but stay in `drivers`, since the no-paint rule applies
  // to them.
  const paints = drivers.flatMap(({ paint }) => paint ?? []);
  // With an approvedCount of 3, two paints are too few, while four pass. A single paint without
  // url or hash spoils the whole list.
  if (paints.length < approvedCount || paints.some(({ url, hash }) => !url || !hash))
    return 'PACK_INCOMPLETE';
  const banner = readImage(body.banner);
  return {
    leagueId: league.leagueId,
    leagueName: textOf(recordOf(body.league).name) || league.name,
    carPath,
    carName: textOf(car.carName) || carName,
    banner: banner && { ...banner, format: recordOf(body.banner).format === 'tga' ? 'tga' : 'png' },
    base: readImage(body.base),
    noPaint: noPaintOf(body),
    drivers,
  };
}

/**
 * Only the exact word 'base' selects the base paint; a missing or unknown value means 'default'.
 */
const noPaintOf = ({ noPaint }: Fields) => (noPaint === 'base' ? 'base' : 'default');

/**
 * Missing texts become empty ones; only an empty team becomes null.
 */
function readDriver(driver: Fields): LiveryDriver {
  return {
    name: textOf(driver.name),
    carNumber: textOf(driver.carNumber),
    team: textOf(driver.team) || null,
    flag: textOf(driver.flag),
  };
}

/**
 * Null when there is no such image. The hash is lowered so that its spelling doesn't matter when
 * it is compared with a hex digest.
 */
function readImage(value: unknown): LeagueImage | null {
  if (!isRecord(value)) return null;
  return { url: textOf(value.url), hash: textOf(value.hash).toLowerCase() };
}

/**
 * Without a specUrl there is no spec map, whatever the other spec fields say; one without a format
 * counts as 'tga'.
 */
function readPaint(paint: Fields): LeaguePaint {
  const specUrl = textOf(paint.specUrl);
  const spec = { url: specUrl, hash: textOf(paint.specHash).toLowerCase() };
  return {
    url: textOf(paint.url),
    hash: textOf(paint.hash).toLowerCase(),
    hasNumber: paint.kind === 'car_num',
    size: numberOf(paint.size),
    spec: specUrl ? { ...spec, format: textOf(paint.specFormat) || 'tga' } : null,
    specSkipped: Boolean(paint.specSkipped),
  };
}
