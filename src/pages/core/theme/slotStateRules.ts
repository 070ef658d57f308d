// Looks that parts of built-in graphics take while something is true of the race, as CSS rules for the page.

import { isColourValue } from '#common/domain/themes/colours.ts';
import {
  type SlotStateRule,
  type SlotStates,
  slotStateLimits,
  slotStateProperties,
} from '#common/domain/themes/slotStates.ts';
import { isSafeCssValue } from '#common/domain/themes/styleRules.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { CssRule, Declarations } from './cssRules.ts';
import { type RuleOptions, themedSelectors } from './sceneRules.ts';
import { onAirSelector } from './themeVariables.ts';
import { withQuietText } from './withQuietText.ts';

const DEFAULT_GLOW_PX = 14;

export function slotStateDecls({ decls = {}, glow }: SlotStateRule): Declarations {
  const allowed: readonly string[] = slotStateProperties;
  const style = Object.fromEntries(
    Object.entries(decls).filter(([property, value]) => allowed.includes(property) && isSafeCssValue(value)),
  );
  if (!glow || !isColourValue(glow.color)) return style;
  const size = Number.isFinite(glow.size)
    ? clamp(Math.round(glow.size ?? 0), ...slotStateLimits.glow)
    : DEFAULT_GLOW_PX;
  const shadow = `0 0 ${size}px ${Math.round(size / 3)}px ${glow.color.trim()}`;
  const own = style['box-shadow'];
  return { ...style, 'box-shadow': own && own.trim() !== 'none' ? `${own}, ${shadow}` : shadow };
}

/** The looks of the rules that hold. Where several do, the first of the list wins. */
export function slotStateRules(
  states: SlotStates,
  holds: (rule: SlotStateRule) => boolean,
  // One attribute more than the theme's fixed styles, which these outrank.
  { scopePrefix = `[data-theme]${onAirSelector}`, ...options }: RuleOptions,
): CssRule[] {
  return Object.entries(states).flatMap(([scene, slots]) =>
    Object.entries(slots).flatMap(([slot, rules]) => {
      const style: Declarations = Object.assign({}, ...rules.filter(holds).reverse().map(slotStateDecls));
      if (Object.keys(style).length === 0) return [];
      return themedSelectors(scene, slot, options).map(
        (selector): CssRule => [`${scopePrefix} ${selector}`, withQuietText(style)],
      );
    }),
  );
}
