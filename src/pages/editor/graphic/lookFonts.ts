import { themeFamily } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { loadThemeSheet, onThemeSheet } from '../../core/theme/loadThemeSheet.ts';
import {
  type CssVariables,
  graphicVariables,
  surroundingVariables,
  themeScopeAttribute,
} from '../../core/theme/themeVariables.ts';
import { type FontInUse, fontInUse } from '../../overlays/custom/look/textWidth.ts';
import { createStore } from '../state/store.ts';

/** Of texts that name no font. */
export interface LookFonts {
  readonly texts: FontInUse;
  readonly numbers: FontInUse;
}

const known = new Map<string, LookFonts>();

/** Counts on when texts may measure otherwise than before: a font or a look's style sheet has arrived. */
export const fontArrivals = createStore(0);
function noteArrival() {
  known.clear();
  fontArrivals.set(fontArrivals.get() + 1);
}
onThemeSheet(noteArrival);
if (typeof document !== 'undefined') document.fonts.addEventListener('loadingdone', noteArrival);

/** Read from a graphic in that look, as its style sheet has a say in them. */
export function lookFonts(theme: ThemeState): LookFonts {
  const { themeId, fontId, fontOverride, numberFontId } = theme;
  const key = JSON.stringify([themeId, fontId, fontOverride, numberFontId]);
  const before = known.get(key);
  if (before) return before;
  const fonts = readFonts(theme);
  known.set(key, fonts);
  void loadThemeSheet(themeId || 'qor');
  return fonts;
}

let probe: { scope: HTMLElement; graphic: HTMLElement; number: HTMLElement } | null = null;

function readFonts(theme: ThemeState): LookFonts {
  probe ??= makeProbe();
  const { scope, graphic, number } = probe;
  const themeId = theme.themeId || 'qor';
  graphic.dataset.theme = themeFamily(themeId);
  graphic.dataset.themeId = themeId;
  setVariables(scope, surroundingVariables(theme), 'initial');
  setVariables(graphic, graphicVariables(theme), '');
  return { texts: fontInUse(graphic), numbers: fontInUse(number) };
}

/** Hidden, and with a look of its own: the one on air leaves it alone. */
function makeProbe() {
  const scope = document.createElement('div');
  scope.hidden = true;
  scope.setAttribute(themeScopeAttribute, 'ruler');
  const graphic = document.createElement('div');
  graphic.className = 'custom-overlay lay-themed';
  const number = document.createElement('span');
  number.style.fontFamily = 'var(--qor-font-numbers, inherit)';
  graphic.append(number);
  scope.append(graphic);
  document.documentElement.append(scope);
  return { scope, graphic, number };
}

/** `gap`: for those that the look doesn't set. */
function setVariables({ style }: HTMLElement, variables: CssVariables, gap: string): void {
  for (const [name, value] of Object.entries(variables)) style.setProperty(name, value || gap);
}
