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
