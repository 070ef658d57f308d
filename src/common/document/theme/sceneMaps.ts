// The parts of a theme that name built-in overlays. Names that don't exist here are left out: the theme may come from a
// newer version.
import { isAllowedThemeDecl, isThemeCssProperty } from '../../domain/themes/styleRules.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { firstError, isFilledText } from '../validate/checks.ts';

/** The towers have 64 parts together, and each can look otherwise in even rows. */
const MAX_SLOTS = 128;
const MAX_DECLARATIONS = 32;

export interface Dropped {
  readonly sceneKeys: string[];
  readonly slotIds: string[];
}

type Cleaned = Readonly<Record<string, Fields>>;

/** Which published design stands in for an overlay. The changed field, nothing, or the code of a fault. */
export function keepKnownOverrides(
  theme: Fields,
  field: string,
  prefix: string,
  isKey: (key: string) => boolean,
  dropped: Dropped,
): Cleaned | string {
  const overrides = theme[field];
  if (overrides === undefined) return {};
  if (!isRecord(overrides)) return `${prefix}_invalid`;
  const known = knownEntries(overrides, field, isKey, dropped);
  if (!known.every(([, id]) => isFilledText(id))) return `${prefix}_invalid`;
  return known.length === Object.keys(overrides).length ? {} : { [field]: Object.fromEntries(known) };
}

/** What the theme writes into the parts of an overlay. The changed field, nothing, or the code of a fault. */
export function keepKnownStyles(
  theme: Fields,
  field: string,
  prefix: string,
  isKey: (key: string) => boolean,
  dropped: Dropped,
): Cleaned | string {
  const styles = theme[field];
  if (styles === undefined) return {};
  if (!isRecord(styles)) return `${prefix}_invalid`;
  const known = knownEntries(styles, field, isKey, dropped);
  let isChanged = known.length < Object.keys(styles).length;
  const kept: [string, Fields][] = [];
  for (const [scene, slots] of known) {
    if (!isRecord(slots)) return `${prefix}_invalid`;
    const all = Object.entries(slots);
    if (all.length > MAX_SLOTS) return `${prefix}_too_many_slots`;
    const named = all.filter(([slot]) => slot.trim() !== '');
    const error = firstError(named, ([slot, declarations]) => slotError(scene, slot, declarations, prefix));
    if (error !== null) return error;
    if (named.length < all.length) {
      isChanged = true;
      const blank = all.filter(([slot]) => slot.trim() === '');
      dropped.slotIds.push(...blank.map(([slot]) => `${field}.${scene}.${slot}`));
    }
    kept.push([scene, named.length < all.length ? Object.fromEntries(named) : slots]);
  }
  return isChanged ? { [field]: Object.fromEntries(kept) } : {};
}

function slotError(scene: string, slot: string, declarations: unknown, prefix: string): string | null {
  if (!isRecord(declarations)) return `${prefix}_invalid`;
  const all = Object.entries(declarations);
  if (all.length > MAX_DECLARATIONS) return `${prefix}_too_many_decls`;
  return firstError(all, ([property, value]) => {
    if (!isThemeCssProperty(property)) return `${prefix}_prop_unknown`;
    if (isAllowedThemeDecl(scene, slot, property, value)) return null;
    return property === 'display' ? `${prefix}_slot_not_hideable` : `${prefix}_value_invalid`;
  });
}

function knownEntries(
  record: Fields,
  field: string,
  isKey: (key: string) => boolean,
  dropped: Dropped,
): [string, unknown][] {
  return Object.entries(record).filter(([key]) => {
    const isKnown = isKey(key);
    if (!isKnown) dropped.sceneKeys.push(`${field}.${key}`);
    return isKnown;
  });
}
