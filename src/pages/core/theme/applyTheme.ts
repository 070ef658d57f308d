// Writes the theme on air onto the page: variables and attributes of its root, and rules for what is drawn in it.
import { themeFamily } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { styleElement } from './cssRules.ts';
import { loadFont } from './loadFont.ts';
import { loadThemeSheet } from './loadThemeSheet.ts';
import { mergedSceneStyles } from './mergedSceneStyles.ts';
import { showSceneStyles } from './showSceneStyles.ts';
import {
  type CssVariables,
  graphicVariables,
  onAirSelector,
  surroundingVariables,
} from './themeVariables.ts';

/** Does nothing where there is no document. */
export function applyTheme(theme: ThemeState): void {
  if (typeof document === 'undefined') return;
  const themeId = theme.themeId || 'qor';
  const root = document.documentElement;
  setVariables(root.style, surroundingVariables(theme));
  for (const element of [root, document.body]) setThemeAttributes(element, themeId);
  loadLook(theme);
  const overrides = overridesRule();
  if (overrides) setVariables(overrides, graphicVariables(theme));
  showSceneStyles(mergedSceneStyles(theme), themeId);
}

/** Its fonts and its sheet. */
export function loadLook({ themeId, fontId, numberFontId, textStyles = [] }: ThemeState): void {
  const fonts = [fontId, numberFontId, ...textStyles.map((style) => style.fontId)];
  for (const id of new Set(fonts)) if (id) void loadFont(id);
  void loadThemeSheet(themeId || 'qor');
}

/** Style sheets know a theme by its family; the id stands beside it where that is another one. */
function setThemeAttributes(element: Element, themeId: string): void {
  const family = themeFamily(themeId);
  element.setAttribute('data-theme', family);
  if (family === themeId) element.removeAttribute('data-theme-id');
  else element.setAttribute('data-theme-id', themeId);
}

/** The operator's colours weigh more than any theme's sheet, and reach every graphic but those with a look of their own. */
function overridesRule(): CSSStyleDeclaration | null {
  const { sheet } = styleElement('qor-theme-overrides');
  if (!sheet) return null;
  if (sheet.cssRules.length === 0) sheet.insertRule(`${onAirSelector}{}`);
  const rule = sheet.cssRules[0];
  return rule instanceof CSSStyleRule ? rule.style : null;
}

function setVariables(style: CSSStyleDeclaration, variables: CssVariables): void {
  for (const [name, value] of Object.entries(variables)) {
    if (value) style.setProperty(name, value);
    else style.removeProperty(name);
  }
}
