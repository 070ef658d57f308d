// What a theme says about the parts of built-in graphics, as CSS rules for the page.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isAllowedThemeDecl } from '#common/domain/themes/styleRules.ts';
import { type CssRule, type Declarations, writeStyleElement } from './cssRules.ts';
import type { SceneStyles } from './mergedSceneStyles.ts';
import type { DesignSurface } from './surfaces/designSurfaces.ts';
import { sceneSurfaces } from './surfaces/overlaySurface.ts';
import { isSignalSlot } from './surfaces/slotKinds.ts';
import { onAirSelector } from './themeVariables.ts';
import { withQuietText } from './withQuietText.ts';

export interface RuleOptions {
  readonly themeId: string;
  /** Without it the rules cover every drawing that the theme may show. */
  readonly config?: SceneConfig | null;
  /** Only the parts of this drawing. */
  readonly surface?: DesignSurface;
  /** Selector of what the rules hold in. */
  readonly scopePrefix?: string;
}

const EVEN = ':even';
/**
 * Rows that glide to their places stand in the page in another order than on the picture: they say themselves which of
 * them are even. Weighs as much as `:nth-child(even)` alone.
 */
const EVEN_ROW = ':nth-child(n):where([data-stripe="1"], :not([data-stripe]):nth-child(even))';

/** The part itself, also for the key of every other one. */
export function slotOf(slotKey: string): string {
  return slotKey.endsWith(EVEN) ? slotKey.slice(0, -EVEN.length) : slotKey;
}

/** Finds a part of the overlay on the page; "row:even" = every other row. None for a part that the drawing hasn't. */
export function themedSelectors(
  scene: string,
  slotKey: string,
  { themeId, config, surface }: RuleOptions,
): string[] {
  const slotId = slotOf(slotKey);
  const isEven = slotId !== slotKey;
  const surfaces = surface ? [surface] : sceneSurfaces(scene, themeId, config);
  const slots = surfaces
    .flatMap(({ slots }) => slots.filter((slot) => slot.id === slotId))
    .filter((slot) => !isEven || slot.props.includes('stripe'));
  return [...new Set(slots.map(({ selector }) => selector + (isEven ? EVEN_ROW : '')))];
}

export function themedCssRules(
  styles: SceneStyles,
  { onlyScene, ...options }: RuleOptions & { readonly onlyScene?: string },
): CssRule[] {
  const { scopePrefix = onAirSelector } = options;
  return Object.entries(styles)
    .filter(([scene]) => onlyScene === undefined || scene === onlyScene)
    .flatMap(([scene, slots]) =>
      Object.entries(slots).flatMap(([slot, style]) => {
        const declarations = slotDeclarations(scene, slot, style);
        if (Object.keys(declarations).length === 0) return [];
        return themedSelectors(scene, slot, options).flatMap((selector) =>
          besideFollowed(`${scopePrefix} ${selector}`, declarations),
        );
      }),
    );
}

const wholeRow = '.is-followed:not([data-fhl="bar"], [data-fhl="number"])';
const followed = `${wholeRow}, ${wholeRow} *, .is-followed[data-fhl="number"] > .air-plate`;

/**
 * What marks the car of the picture keeps the theme's ground and its letters, which belong together: with one of them
 * alone from the other rows nobody could read it. Weighs nothing.
 */
function besideFollowed(selector: string, declarations: Declarations): CssRule[] {
  const all = Object.entries(declarations);
  const [colours, others] = [true, false].map((isWanted) =>
    all.filter(([property]) => /^(background|color$|--soft$)/.test(property) === isWanted),
  );
  const rules: [string, typeof all][] = [
    [`${selector}:not(:where(${followed}))`, colours ?? []],
    [selector, others ?? []],
  ];
  return rules.flatMap(([of, list]): CssRule[] => (list.length > 0 ? [[of, Object.fromEntries(list)]] : []));
}

/** The declarations that a theme may write into that part. Older looks may fill one that speaks by its colour. */
function slotDeclarations(scene: string, slot: string, style: Declarations): Declarations {
  const isSignal = isSignalSlot(scene, slotOf(slot));
  const allowed = Object.entries(style).filter(
    ([property, value]) =>
      isAllowedThemeDecl(scene, slot, property, value) && !(isSignal && property.startsWith('background')),
  );
  return withQuietText(Object.fromEntries(allowed));
}

export function applySceneStyles(styles: SceneStyles, options: Pick<RuleOptions, 'themeId'>): void {
  writeStyleElement('qor-scene-styles', themedCssRules(styles, options));
}
