import { canonicalJson } from '#common/lib/canonicalJson.ts';
import type { CustomTheme } from '../state/look.ts';

/** Two looks with the same fingerprint look the same: names, ids and times don't count. */
export function themeFingerprint(look: CustomTheme): string {
  const { id: _id, name: _name, derivedFrom: _from, createdAt: _made, updatedAt: _saved, ...rest } = look;
  const filled = Object.entries({ motionFeel: 'broadcast', fontOverride: false, ...rest }).filter(
    ([key, value]) => key !== 'themeSchemaVersion' && !isEmpty(value),
  );
  return canonicalJson(Object.fromEntries(filled));
}

function isEmpty(value: unknown): boolean {
  if (value === undefined || value === null || value === false || value === '') return true;
  return typeof value === 'object' && Object.keys(value).length === 0;
}
