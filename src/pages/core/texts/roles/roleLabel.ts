/*
 * Registers the English role names on import and gives the text for a role; null and roles that
 * aren't listed share the text "other".
 */
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

const roles: readonly (string | null)[] = ['owner', 'admin', 'billing', 'operator', 'viewer'];

/** What an account may do in its league. */
export function roleLabel(t: Translate, role: string | null): string {
  return t(`control.studioAccess.role.${roles.includes(role) ? role : 'other'}`);
}
