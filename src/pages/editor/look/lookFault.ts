import { validateThemeDoc } from '#common/document/theme/validateThemeDoc.ts';
import type { CustomTheme } from '../state/look.ts';

const known = new WeakMap<CustomTheme, string | null>();

/** Why the service would refuse to store the look, in its own code; null when it takes it. Each look is checked once. */
export function lookFault(look: CustomTheme): string | null {
  const before = known.get(look);
  if (before !== undefined) return before;
  const result = validateThemeDoc(look);
  const fault = result.ok ? null : result.error;
  known.set(look, fault);
  return fault;
}

/** Those that an operator can do something about. */
const faultKeys: Readonly<Record<string, string>> = {
  images_over_budget: 'control.te.refused.images',
  logo_too_large: 'control.te.refused.logo',
  too_large: 'control.te.refused.size',
  name_required: 'control.te.refused.name',
  brand_website_invalid: 'control.te.refused.website',
  brand_field_too_long: 'control.te.refused.long',
};

/** The key of a text that says so; it may name the `fault`. */
export function lookFaultKey(fault: string): string {
  return faultKeys[fault] ?? 'control.te.changeRefused';
}
