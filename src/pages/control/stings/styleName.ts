/*
 * Gives the translated name of a takeover style; unknown ones stay as they are.
 */
import { isTakeoverStyle } from '#common/domain/stings.ts';
import type { Translate } from '#common/lib/translateType.ts';

export function styleName(style: string, t: Translate): string {
  return isTakeoverStyle(style) ? t(`control.stings.style.${style}`) : style;
}
