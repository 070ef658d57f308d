// Writes the theme on air onto the page: variables and attributes of its root, and rules for what is drawn in it.
import { fontStack } from '#common/domain/themes/fonts.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { clampLogoScale } from '#common/domain/themes/scales.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { styleElement } from './cssRules.ts';
import { letterWidth } from './letterWidths.ts';
import { loadFont } from './loadFont.ts';
import { loadThemeSheet } from './loadThemeSheet.ts';
import { mergedSceneStyles } from './mergedSceneStyles.ts';
import { showSceneStyles } from './showSceneStyles.ts';
import {
  brandVariables,
  type CssVariables,
  colourVariables,
  sessionStripVariable,
  themeScopeAttribute,
} from './themeVariables.ts';

/** Does nothing where there is no document. */
export function applyTheme(theme: ThemeState): void {
  if (typeof document === 'undefined') return;
  const themeId = theme.themeId || 'qor';
  const root = document.documentElement;
  setVariables(root.style, {
    '--qor-font': fontStack(theme.fontId),
    '--qor-font-numbers': theme.numberFontId ? fontStack(theme.numberFontId) : null,
    '--qor-logo-scale': String(clampLogoScale(theme.logoScale)),
    ...brandVariables(themeId, theme.brand),
  });
  for (const element of [root, document.body]) setThemeAttributes(element, themeId);
  for (const id of fontsOf(theme)) void loadFont(id);
  void loadThemeSheet(themeId);
  const overrides = overridesRule();
  if (overrides) {
    setVariables(overrides, {
      ...colourVariables(theme.colors),
      ...sessionStripVariable(theme),
      '--qor-font': theme.fontOverride ? fontStack(theme.fontId) : null,
      '--letter': theme.fontOverride ? String(letterWidth(theme.fontId)) : null,
    });
  }
  showSceneStyles(mergedSceneStyles(theme), themeId);
}

/** Style sheets know a theme by its family; the id stands beside it where that is another one. */
function setThemeAttributes(element: Element, themeId: string): void {
  const family = themeFamily(themeId);
  element.setAttribute('data-theme', family);
  if (family === themeId) element.removeAttribute('data-theme-id');
  else element.setAttribute('data-theme-id', themeId);
}

function fontsOf({ fontId, numberFontId, textStyles = [] }: ThemeState): ReadonlySet<string> {
  const ids = [fontId, numberFontId, ...textStyles.map((style) => style.fontId)];
  return new Set(ids.filter((id): id is string => !!id));
}

/** The operator's colours weigh more than any theme's sheet, and reach every graphic but those with a look of their own. */
function overridesRule(): CSSStyleDeclaration | null {
  const { sheet } = styleElement('qor-theme-overrides');
  if (!sheet) return null;
  if (sheet.cssRules.length === 0) {
    sheet.insertRule(`.lay-themed[data-theme]:where(:not([${themeScopeAttribute}])){}`);
  }
  const rule = sheet.cssRules[0];
  return rule instanceof CSSStyleRule ? rule.style : null;
}

function setVariables(style: CSSStyleDeclaration, variables: CssVariables): void {
  for (const [name, value] of Object.entries(variables)) {
    if (value) style.setProperty(name, value);
    else style.removeProperty(name);
  }
}
