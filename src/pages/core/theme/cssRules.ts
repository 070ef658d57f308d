// Style elements that the page writes by itself: rules made from the theme, replaced as a whole.

import { builtInFonts } from '#common/domain/themes/fonts.ts';
import { loadFont } from './loadFont.ts';

export type Declarations = Readonly<Record<string, string>>;
export type CssRule = readonly [selector: string, declarations: Declarations];

/** Writes the rules into the style element of that id; without rules there is none. */
export function writeStyleElement(id: string, rules: readonly CssRule[]): void {
  if (typeof document === 'undefined') return;
  if (rules.length === 0) {
    document.getElementById(id)?.remove();
    return;
  }
  const { sheet } = styleElement(id);
  if (sheet) writeCssRules(sheet, rules);
}

export function styleElement(id: string): HTMLStyleElement {
  const known = document.getElementById(id);
  if (known instanceof HTMLStyleElement) return known;
  const style = document.createElement('style');
  style.id = id;
  document.head.append(style);
  return style;
}

/**
 * Replaces all rules of the sheet. Values are set one by one, so that none of them can end its rule and begin another.
 */
export function writeCssRules(sheet: CSSStyleSheet, rules: readonly CssRule[]): void {
  while (sheet.cssRules.length > 0) sheet.deleteRule(0);
  for (const [selector, declarations] of rules) {
    const rule = sheet.cssRules[sheet.insertRule(`${selector}{}`, sheet.cssRules.length)];
    if (!(rule instanceof CSSStyleRule)) continue;
    for (const [property, value] of Object.entries(declarations)) {
      rule.style.setProperty(property, value);
      // Graphics that fit text into a width have to know it.
      if (property === 'letter-spacing') rule.style.setProperty('--qor-letter-spacing', value);
      if (property === 'font-family') loadFontOfStack(value);
    }
  }
}

/** Parts of graphics can be set in fonts that nothing else on the page uses. */
function loadFontOfStack(stack: string): void {
  const font = builtInFonts.find((one) => one.stack === stack);
  if (font) void loadFont(font.id);
}
