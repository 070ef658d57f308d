import { findOverlay, graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import names from './overlays/texts.en.json' with { type: 'json' };
import { addTexts } from './translate.ts';

addTexts(names satisfies Record<`overlay.name.${OverlayKey}`, string>);

/** The text that names a built-in overlay; null for any other key. */
export function overlayNameKey(key: string): string | null {
  const textKey = `overlay.name.${key}`;
  return Object.hasOwn(names, textKey) ? textKey : null;
}

/** How the operator knows the overlay; null for a key without a name. `label`: a custom graphic's own name. */
export function overlayDisplayName(key: string, label: string | undefined, t: Translate): string | null {
  if (graphicIdOfKey(key) !== null) return label ? t('control.ob.yours', { name: label }) : null;
  const textKey = overlayNameKey(key);
  return textKey ? t(textKey) : (label ?? findOverlay(key)?.label ?? null);
}
