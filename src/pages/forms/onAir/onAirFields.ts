// What can be overridden of a driver on air, and how differences between rosters become an override.
import type { OnAirDifference } from '#common/domain/bridge/roster.ts';
import type { OnAirOverride } from '#common/domain/scene/scalars.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

export type OnAirField = OnAirDifference['field'];

export const onAirFields: readonly { readonly field: OnAirField; readonly maxLength: number }[] = [
  { field: 'name', maxLength: 80 },
  { field: 'number', maxLength: 8 },
  { field: 'team', maxLength: 80 },
  { field: 'country', maxLength: 6 },
  { field: 'carClass', maxLength: 80 },
];

export function fieldLabel(t: Translate, field: OnAirField): string {
  return t(`control.onAir.field.${field}`);
}

/** Of the field that one types into: a country's name would bring no flag. */
export function typedLabel(t: Translate, field: OnAirField): string {
  return field === 'country' ? t('control.onAir.countryCode') : fieldLabel(t, field);
}

/** What stays of the typed text: countries are codes such as DE or GB-ENG, numbers have no signs. */
export function typedValue(field: OnAirField, typed: string): string {
  if (field === 'country') return typed.toUpperCase().replace(/[^A-Z-]/g, '');
  return field === 'number' ? typed.replace(/[^\p{L}\p{N}]/gu, '') : typed;
}

export type OnAirDraft = Readonly<Partial<Record<OnAirField, string>>>;

/** Without blank fields: they would blank a name on air. Null when nothing is left. */
export function overrideOf(draft: OnAirDraft, now: Date): OnAirOverride | null {
  const filled = onAirFields.flatMap(({ field }) => {
    const text = draft[field]?.trim();
    return text ? [[field, text] as const] : [];
  });
  return filled.length > 0 ? { ...Object.fromEntries(filled), setAt: now.toISOString() } : null;
}

/** Brings back what viewers read before: the new values are on air without an override. */
export function rowsToOverride(
  rows: readonly OnAirDifference[],
  existing: OnAirOverride | undefined,
  now: Date,
): OnAirOverride | null {
  const before = Object.fromEntries(rows.map((row) => [row.field, row.before]));
  return overrideOf({ ...existing, ...before }, now);
}

export interface Entrant {
  readonly custId: number;
  readonly driver: string;
  readonly rows: readonly OnAirDifference[];
}

export function byEntrant(rows: readonly OnAirDifference[]): Entrant[] {
  const entrants = new Map<number, Entrant & { rows: OnAirDifference[] }>();
  for (const row of rows) {
    const known = entrants.get(row.custId);
    if (known) known.rows.push(row);
    else entrants.set(row.custId, { custId: row.custId, driver: row.driver, rows: [row] });
  }
  return [...entrants.values()];
}
