/*
 * Puts a contrast pair, and the fix previewed for it, into translated words; the pair's name is
 * part of either label of a fix.
 */
import type { Translate } from '#common/lib/translateType.ts';
import type { ContrastPair } from '../../../../core/theme/themeContrast.ts';
import type { FixPreview } from './readabilityFixes.ts';
import '../kitTexts.ts';

/** "Text on panel". */
export function pairName({ id }: ContrastPair, t: Translate): string {
  return t(`control.studio.brand.readability.pair.${id}`);
}

/** What a press on the key of the fix does. */
export function fixName({ now, fixed }: FixPreview, t: Translate): string {
  const name = (key: string) => t(`control.themes.colour.${key}`);
  const pair = pairName(now.pair, t);
  // A missing fix comes through here as well, and is named after the pair's text colour with no
  // hex.
  if (fixed?.kind !== 'swap')
    return t('control.studio.brand.readability.fixLabel', {
      pair,
      colour: name(fixed?.slot ?? now.pair.fg),
      hex: fixed?.hex ?? '',
    });
  const [a = '', b = ''] = Object.keys(fixed.set).map(name);
  return t('control.studio.brand.readability.fixSwapLabel', { pair, a, b });
}
