// How the operator wants the grid of cars; kept on this machine.
import { NAME_FORMATS, type NameFormat } from '#common/domain/scene/scalars.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';

/**
 * Lists rather than bare types, because the check of stored values needs the words at run time;
 * the types are derived from them and can't drift apart.
 */
export const gridFaces = ['livery', 'number'] as const;
export type GridFace = (typeof gridFaces)[number];

export const gridSorts = ['position', 'classPosition', 'name', 'lastName', 'team', 'car', 'iRating'] as const;
export type GridSort = (typeof gridSorts)[number];

/**
 * `step` takes no part in the check of stored values: 85 is accepted as well as 80 and 90.
 */
export const sizeRange = { min: 80, max: 320, step: 10 } as const;
export const dropPlacesRange = { min: 2, max: 20 } as const;

/**
 * Its keys also decide what is read back from storage. The casts widen the single words, or the
 * type derived from this would allow no other face, order or name style.
 */
export const driverGridDefaults = {
  face: 'livery' as GridFace,
  sort: 'position' as GridSort,
  nameStyle: 'surname' as NameFormat,
  autoFit: true,
  /** Width of a tile in px, where they aren't made to fit. */
  size: 150,
  showDelta: true,
  showDrop: true,
  /** Lost within a minute. */
  dropPlaces: 4,
  showFastest: true,
  showFlags: true,
  showPaceCar: false,
  showPosition: true,
  showClassColor: true,
};
export type DriverGridPrefs = Readonly<typeof driverGridDefaults>;

/**
 * Both ends count: for `dropPlaces` 2 and 20 pass, 21 doesn't. The type is tested first, so the
 * text '5' fails too.
 */
const isWithin =
  ({ min, max }: { min: number; max: number }) =>
  (value: unknown) =>
    typeof value === 'number' && value >= min && value <= max;
/**
 * `includes` compares strictly, so the cast does no harm: a number or null just isn't found.
 */
const isOneOf = (words: readonly string[]) => (value: unknown) => words.includes(value as string);

/**
 * A key without an entry is taken for a switch. A new preference that isn't a boolean needs its
 * own check here, or its stored value would be dropped at each reading.
 */
const checks: Partial<Record<keyof DriverGridPrefs, (value: unknown) => boolean>> = {
  face: isOneOf(gridFaces),
  sort: isOneOf(gridSorts),
  nameStyle: isOneOf(NAME_FORMATS),
  size: isWithin(sizeRange),
  dropPlaces: isWithin(dropPlacesRange),
};
const isSwitch = (value: unknown) => typeof value === 'boolean';

/** What can't be used is as at first. */
export function parseDriverGridPrefs(text: string | null): DriverGridPrefs {
  const stored = parseRecord(text);
  const keys = Object.keys(driverGridDefaults) as (keyof DriverGridPrefs)[];
  // A key that isn't stored is undefined and fails its check, so preferences added later start
  // from their defaults.
  const usable = keys.filter((key) => (checks[key] ?? isSwitch)(stored[key]));
  // Only keys of the defaults are copied, so leftovers in storage vanish here.
  return { ...driverGridDefaults, ...Object.fromEntries(usable.map((key) => [key, stored[key]])) };
}

function parseRecord(text: string | null): Readonly<Record<string, unknown>> {
  try {
    // `JSON.parse` may return a list, a number or null; what isn't a record counts as nothing
    // stored.
    const value: unknown = JSON.parse(text ?? '{}');
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}

export function useDriverGridPrefs(): [DriverGridPrefs, (patch: Partial<DriverGridPrefs>) => void] {
  const [prefs, set] = useStoredState('qor.driverGrid.v1', parseDriverGridPrefs, JSON.stringify);
  // The stored value is the whole object, so a patch is first laid over the current preferences.
  return [prefs, (patch) => set({ ...prefs, ...patch })];
}
