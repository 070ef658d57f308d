// Changes of a look, for `edit`. Each answers the very same look when it changes nothing.
import { isPageKey } from '#common/domain/overlays/lookup.ts';
import type { BrandPatch } from '#common/domain/themes/mergeBrand.ts';
import { changeColours } from '#common/domain/themes/themeChanges.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import type { SceneStyles } from '../../core/theme/mergedSceneStyles.ts';
import type { CustomTheme } from '../state/look.ts';

export type LookEdit = (look: CustomTheme) => CustomTheme;

/** An empty or absent colour gives back the theme's own. */
export const setColours =
  (patch: Readonly<Record<string, string | undefined>>): LookEdit =>
  (look) =>
    patched(look, { colors: changeColours(look.colors ?? {}, patch) });

/** undefined: as on air. Null: no logo, even where there is one on air. */
export const setBrand =
  (patch: Patch<BrandPatch>): LookEdit =>
  (look) =>
    patched(look, { brand: patched(look.brand ?? {}, patch) });

/** The operator's own graphic in place of a built-in one; null gives the built-in one its place back. */
export const setDesign =
  (key: string, id: string | null): LookEdit =>
  (look) => {
    const field = isPageKey(key) ? 'pageOverrides' : 'sceneOverrides';
    return patched(look, { [field]: patched(look[field] ?? {}, { [key]: id ?? undefined }) });
  };

/** By part its declarations; one without a value is taken away, and with the last the part itself. */
export const setParts =
  (key: string, parts: Readonly<Record<string, Patch<Readonly<Record<string, string>>>>>): LookEdit =>
  (look) => {
    const field = isPageKey(key) ? 'pageStyles' : 'sceneStyles';
    const styles: SceneStyles = look[field] ?? {};
    const before = styles[key] ?? {};
    const changed = Object.entries(parts).map(([part, style]) => [
      part,
      filled(patched(before[part] ?? {}, style)),
    ]);
    return patched(look, {
      [field]: patched(styles, { [key]: filled(patched(before, Object.fromEntries(changed))) }),
    });
  };

function filled<T extends object>(record: T): T | undefined {
  return Object.keys(record).length > 0 ? record : undefined;
}
