// Figures of the league on the Norvane driver's card: what the operator can pick, and what it says of a driver.
import { findCustomField, readCustomField } from '#common/document/data/readCustomField.ts';
import type { CalculatedSnapshot, LiveCustomData } from '#common/document/data/types.ts';
import type { DriverProfile, LeagueHistory, StandingsCar } from '#common/domain/live/payloads.ts';
import { normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import type { NorvaneLeagueCell } from '#common/domain/scene/norvane/leagueData.ts';
import { careerModel } from '#common/race/leagueHistoryCards.ts';
import type { DriverStanding } from '../championship/driverStanding.ts';

/** Key → caption. */
export const leagueProfileKeys = {
  nationality: 'NATION',
  team: 'TEAM',
  hometown: 'HOMETOWN',
  sponsor: 'SPONSOR',
  favCar: 'FAVOURITE CAR',
  favTrack: 'FAVOURITE TRACK',
} as const satisfies Partial<Record<keyof DriverProfile, string>>;

/**
 * Rank and points are read from the championship standing. The other keys are looked up under the
 * same name in the result of careerModel, so renaming one here empties its cell.
 */
export const leagueRecordKeys = {
  rank: 'CHAMPIONSHIP',
  points: 'POINTS',
  starts: 'STARTS',
  wins: 'WINS',
  podiums: 'PODIUMS',
  poles: 'POLES',
  fastestLaps: 'FASTEST LAPS',
  lapsLed: 'LAPS LED',
  bestFinish: 'BEST FINISH',
  avgFinish: 'AVG FINISH',
} as const;

/**
 * All that the three sources need. A null means that nothing is known, and leads to an empty text
 * and so to no cell.
 */
export interface LeagueCellContext {
  readonly car: StandingsCar;
  readonly profile: DriverProfile | null;
  readonly history: LeagueHistory | null;
  /**
   * Unchecked settings; normalizeStatCardData gives them their shape before use.
   */
  readonly historySettings: unknown;
  readonly standing: DriverStanding | null;
  readonly customData: LiveCustomData | null;
  readonly calculatedData: CalculatedSnapshot | null;
}

export interface LeagueCell {
  /**
   * Source and key, as in "profile:team", so that equal keys of different sources stay apart.
   * Picking the same cell twice gives the same id twice.
   */
  readonly id: string;
  readonly label: string;
  readonly text: string;
}

/** Without those that have nothing to tell. */
export function leagueCells(cells: readonly NorvaneLeagueCell[], context: LeagueCellContext): LeagueCell[] {
  return cells.flatMap((cell) => {
    const { source, key } = cell;
    const text = textOf(cell, context).trim();
    // Only a missing label falls back to the caption. One that is empty or blank stays so, and the
    // cell is dropped below.
    const label = (cell.label ?? captionOf(cell, context)).trim();
    return text && label ? [{ id: `${source}:${key}`, label, text }] : [];
  });
}

/**
 * A custom field is captioned with its own name in capitals; the others have fixed captions. An
 * unknown key gives '', which drops the cell unless the operator has set a label.
 */
function captionOf({ source, key }: NorvaneLeagueCell, { customData }: LeagueCellContext): string {
  if (source === 'field') {
    const found = findCustomField({ scope: 'car', field: key }, customData?.collections ?? []);
    return found?.field.name.toUpperCase() ?? '';
  }
  const captions: Readonly<Record<string, string>> =
    source === 'profile' ? leagueProfileKeys : leagueRecordKeys;
  // Only own keys count: a key such as "constructor" would otherwise find what every object
  // inherits.
  return Object.hasOwn(captions, key) ? (captions[key] ?? '') : '';
}

function textOf({ source, key }: NorvaneLeagueCell, context: LeagueCellContext): string {
  const { car, profile } = context;
  if (source === 'field') {
    const value = readCustomField({ scope: 'car', field: key }, context, { car, custId: car.custId });
    // Only null is empty; a 0 or false is a value and is shown as text.
    return value === null ? '' : String(value);
  }
  if (source === 'record') return recordText(key, context);
  return isProfileKey(key) ? (profile?.[key] ?? '') : '';
}

/**
 * Narrows the key, so that the profile can be read with it without a cast.
 */
function isProfileKey(key: string): key is keyof typeof leagueProfileKeys {
  return Object.hasOwn(leagueProfileKeys, key);
}

function recordText(key: string, context: LeagueCellContext): string {
  const { car, history, historySettings, standing } = context;
  if (key === 'rank' || key === 'points') {
    // Without a rank, or with rank 0, the points are left out too.
    if (!standing?.row.rank) return '';
    return key === 'rank' ? `P${standing.row.rank}` : String(standing.points ?? '');
  }
  const career = careerModel(history, car.custId, normalizeStatCardData(historySettings));
  const value = career && Object.hasOwn(leagueRecordKeys, key) ? career[key as keyof typeof career] : null;
  // Missing figures and those that aren't numbers are dropped, but 0 wins becomes "0", which is
  // not an empty text, and stays on the card.
  if (typeof value !== 'number') return '';
  // A best finish of 3 reads "P3"; 3 wins read "3".
  return key === 'bestFinish' ? `P${value}` : String(value);
}
