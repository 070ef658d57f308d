// The styles in which a built-in graphic can be drawn, and which of them the look brings.
import { isSceneVariant, type StyleVariant, styleVariants } from '#common/domain/scene/styleVariants.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { patched } from '#common/lib/patched.ts';
import type { LookEdit } from '../../look/edits.ts';
import type { CustomTheme } from '../../state/look.ts';

export function variantsOf(overlayKey: string, base: string = recommendedTheme): readonly StyleVariant[] {
  return styleVariants.filter((one) => one.scene === overlayKey && (one.fits?.(base) ?? true));
}

/** Null while it is drawn as the show's settings say. */
export function carriedVariant({ sceneVariants }: CustomTheme, { id }: StyleVariant): string | null {
  const value = sceneVariants?.[id];
  return isSceneVariant(id, value) ? value : null;
}

export const setVariant =
  (id: string, value: string | null): LookEdit =>
  (look) =>
    patched(look, { sceneVariants: patched(look.sceneVariants ?? {}, { [id]: value ?? undefined }) });
