// Which picture belongs to which car, when many are given at once: told by their file names, corrected by the operator.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import { numberArtEntryKey, numberArtProfileKey } from '../../../overlays/kit/numberArt.ts';

export interface ArtCandidate {
  readonly custId: number;
  /**
   * The name shown. The operator's list comes before the track's spelling.
   */
  readonly name: string;
  /** Also what others call the driver. */
  readonly names: readonly string[];
  /**
   * As the track gives it; null for a driver who is on the list but not running.
   */
  readonly number: string | null;
}

export type ArtTarget =
  | {
      readonly kind: 'driver';
      readonly custId: number;
      readonly name: string;
      /**
       * Null until the track or the operator gives one; without it the picture can't be ready.
       */
      readonly number: string | null;
    }
  | { readonly kind: 'number'; readonly number: string };

/** "driver:" and a customer id in place of the last. */
export type ArtChoice = 'auto' | 'skip' | 'number' | `driver:${number}`;

export type ArtFault = 'type' | 'size' | 'decode' | 'dims';
export type ArtCheck =
  | { readonly state: 'pending' | 'ok' | Exclude<ArtFault, 'dims'> }
  | { readonly state: 'dims'; readonly w: number; readonly h: number };

export interface ArtRow {
  readonly fileName: string;
  readonly check: ArtCheck;
  readonly choice: ArtChoice;
  /** Typed by the operator. */
  readonly number: string;
}

export interface ArtStatus {
  readonly status: 'skipped' | 'checking' | ArtFault | 'noMatch' | 'needsNumber' | 'conflict' | 'ready';
  /**
   * Found even while the check runs or after it failed, so that the row can say whom the picture
   * is for. Null if skipped or unmatched.
   */
  readonly target: ArtTarget | null;
  /** Under which the picture is stored; only for those that are ready. */
  readonly key: string | null;
}

type RunningCar = Pick<StandingsCar, 'custId' | 'driverName' | 'carNumber'>;

/** The drivers of the operator's list and those on the track, by name. */
export function artCandidates(
  roster: readonly { readonly custId: number; readonly name: string }[],
  cars: readonly RunningCar[],
): ArtCandidate[] {
  // Keyed by customer id, so a driver in both lists becomes one candidate with the names of both.
  const known = new Map<number, ArtCandidate>();
  for (const { custId, name } of roster)
    if (custId > 0 && name) known.set(custId, { custId, name, names: [name], number: null });
  for (const { custId, driverName, carNumber } of cars) {
    const before = known.get(custId);
    // Written as a negation so that NaN is turned away as well. A driver from the list may lack a
    // name on the track, but one known from nowhere else needs it.
    if (!(custId > 0) || (!before && !driverName)) continue;
    // The set drops a name that both sources spell alike, and the filter drops empty ones.
    const names = new Set([...(before?.names ?? []), driverName].filter(Boolean));
    known.set(custId, {
      custId,
      name: before?.name ?? driverName,
      names: [...names],
      number: carNumber || null,
    });
  }
  return [...known.values()].sort((a, b) => a.name.localeCompare(b.name));
}

/** "0042.png" is no number of a car, but "42.png", "#42.png" and "car 42.png" are. */
const numberName = /^(?:(?:car|no|nr|num|number) ?)?(\d{1,3})$/;
/**
 * Four or more digits are an id with or without a word before them; fewer need "id". So "1001" and
 * "id 42" are ids, but "42" is left to the pattern above. Both patterns expect text from
 * plainName, in lower case with single spaces.
 */
const memberName = /^(?:(?:cust|customer|member)? ?(?:id)? ?(\d{4,})|(?:cust|customer|member)? ?id ?(\d+))$/;

/**
 * Tries a customer id, then a car number, then a driver's name.
 */
export function matchArtFileName(fileName: string, candidates: readonly ArtCandidate[]): ArtTarget | null {
  // Cuts from the last dot on: "#007.webp" becomes "007", and ".png" leaves nothing.
  const name = plainName(fileName.replace(/\.[^.]*$/, ''));
  if (!name) return null;
  const member = memberName.exec(name);
  if (member) {
    const custId = Number(member[1] ?? member[2]);
    if (!(custId > 0)) return null;
    const driver = candidates.find((one) => one.custId === custId);
    // An id that nobody has is still a driver, so the operator just has to add the number.
    return driver ? driverTarget(driver) : { kind: 'driver', custId, name: `ID ${custId}`, number: null };
  }
  const number = numberName.exec(name)?.[1];
  if (number) return { kind: 'number', number: normaliseCarNumber(number) };
  // Each candidate counts once, whichever of the names fits. If two drivers fit, nobody is chosen
  // and the operator has to decide.
  const [driver, ...others] = candidates.filter((one) =>
    one.names.some((other) => plainName(other) === name),
  );
  return driver && others.length === 0 ? driverTarget(driver) : null;
}

/** What becomes of each picture. Of those that want the same place none is ready. */
export function artImportStatuses(
  rows: readonly ArtRow[],
  candidates: readonly ArtCandidate[],
  profileId: string,
): ArtStatus[] {
  const statuses = rows.map((row) => statusOf(row, candidates, profileId));
  // Rows without a key share the group null, which is why null is ruled out below. Two unmatched
  // pictures would otherwise be a conflict.
  const wanted = Map.groupBy(statuses, ({ key }) => key);
  // A conflicting row keeps its key, so whether it may be stored is told by the status and not by
  // the key.
  return statuses.map((one) =>
    one.key !== null && (wanted.get(one.key)?.length ?? 0) > 1 ? { ...one, status: 'conflict' } : one,
  );
}

function statusOf(row: ArtRow, candidates: readonly ArtCandidate[], profileId: string): ArtStatus {
  const { choice, check } = row;
  // Comes first, so a skipped picture has no key, even a faulty one, and frees its place for the
  // other one that wanted it.
  if (choice === 'skip') return { status: 'skipped', target: null, key: null };
  const target = targetOf(row, candidates);
  if (check.state === 'pending') return { status: 'checking', target, key: null };
  if (check.state !== 'ok') return { status: check.state, target, key: null };
  if (!target) return { status: 'noMatch', target, key: null };
  // Catches both null and the empty text of a number not typed yet.
  if (!target.number) return { status: 'needsNumber', target, key: null };
  const key =
    target.kind === 'driver'
      ? numberArtEntryKey(profileId, target.custId, target.number)
      : numberArtProfileKey(profileId, target.number);
  return { status: 'ready', target, key };
}

function targetOf(row: ArtRow, candidates: readonly ArtCandidate[]): ArtTarget | null {
  // Blank input stays empty and isn't normalised, so it can be told from a number.
  const typed = row.number.trim() ? normaliseCarNumber(row.number) : '';
  if (row.choice === 'number') return { kind: 'number', number: typed };
  // A chosen driver who is no longer among the candidates gives no target, and the row becomes
  // noMatch.
  const chosen = candidates.find(({ custId }) => row.choice === `driver:${custId}`);
  const target =
    row.choice === 'auto' ? matchArtFileName(row.fileName, candidates) : chosen ? driverTarget(chosen) : null;
  // The typed number fills a gap and never replaces the driver's own. For 555555.png with "031"
  // typed, the target gets 31; for driver 1001 it would stay 07.
  return target?.kind === 'driver' && !target.number ? { ...target, number: typed || null } : target;
}

function driverTarget({ custId, name, number }: ArtCandidate): ArtTarget {
  return { kind: 'driver', custId, name, number };
}

/** Without accents, case and what separates words. */
function plainName(name: string): string {
  // NFD splits a letter from its accent so that the accent can be removed. This has to come before
  // the separators, or the loose accent would turn into a space: "Ána_Ruiz" gives "ana ruiz", not
  // "a na ruiz".
  return name
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}
