// What publishing a look changes for viewers, as short sentences.
import equal from 'fast-deep-equal';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isSceneVariant, shownVariant, styleVariants } from '#common/domain/scene/styleVariants.ts';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { builtInFonts } from '#common/domain/themes/fonts.ts';
import { findTheme, stripFollowingThemes } from '#common/domain/themes/lookup.ts';
import type { ThemeBrand, ThemeState } from '#common/domain/themes/state.ts';
import { customThemeChange } from '#common/domain/themes/themeChanges.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { colourToHex, parseCssColour } from '../../../core/theme/colour.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { slotOf } from '../../../core/theme/sceneRules.ts';
import { sessionStripColour } from '../../../core/theme/themeVariables.ts';
import type { CustomTheme } from '../../state/look.ts';
import type { ChangeLine } from '../model.ts';

/**
 * Looks up names that the look itself has only ids for. Where a font has none, its id is shown.
 * Where a graphic has none, a sentence without a name is used.
 */
export interface LookNames {
  /** Of an uploaded font; nothing where it isn't known. */
  readonly font: (id: string) => string | undefined;
  /** Of a graphic of the operator's own. */
  readonly graphic: (id: string) => string | undefined;
}

/**
 * What the functions below compare. Both sides are whole theme states, so each function reads the
 * same member from either and returns no line where they agree.
 */
interface Sides {
  /** What viewers have. */
  readonly live: ThemeState;
  /** What they will have. */
  readonly next: ThemeState;
  readonly names: LookNames;
  readonly t: Translate;
}

/** `live`: the look on air, or that of the league which is to get this one; `config`: the settings of the show. */
export function lookChanges(
  look: CustomTheme,
  live: ThemeState,
  config: SceneConfig,
  names: LookNames,
  t: Translate,
): readonly ChangeLine[] {
  // The look is first applied to the live state, and the result is compared with that state. So
  // the lines tell what the change would do to this theme, not how two looks differ.
  const sides = { live, next: applyThemePatch(live, customThemeChange(live, look)), names, t };
  // The order here is the order of the lines. Groups are added last, from the ids alone, so an id
  // must keep the form "kind:key" that `groupOf` splits.
  return [
    ...baseChange(sides),
    ...colourChanges(sides),
    ...fontChanges(sides),
    ...brandChanges(sides),
    ...otherChanges(sides),
    ...graphicChanges(sides),
    ...partChanges(sides),
    ...designChanges(sides, config),
  ].map((line) => ({ ...line, ...groupOf(line.id) }));
}

/** Lines of a group are one change to whoever reads them. */
function groupOf(id: string): { group?: string } {
  // An id without a colon, such as "sessionStrip", has an empty key. "parts:leaderboard" and
  // "rules:leaderboard" both end in the group "graphic:leaderboard".
  const [kind = '', key = ''] = id.split(':');
  if (kind === 'colour' || kind === 'sessionStrip') return { group: 'colours' };
  if (kind === 'font' || kind === 'numberFont' || kind === 'textStyles') return { group: 'fonts' };
  if (kind === 'graphic' || kind === 'parts' || kind === 'rules') return { group: `graphic:${key}` };
  // An option is named by its variant, not by its graphic, so the graphic is looked up. It then
  // joins the other lines of that graphic. All remaining kinds stay without a group.
  const variant = kind === 'option' && styleVariants.find((one) => one.id === key);
  return variant ? { group: `graphic:${variant.scene}` } : {};
}

function baseChange({ live, next, t }: Sides): readonly ChangeLine[] {
  if (live.themeId === next.themeId) return [];
  const nameOf = (id: string) => findTheme(id)?.name ?? id;
  const vars = { from: nameOf(live.themeId), to: nameOf(next.themeId) };
  return [{ id: 'base', text: t('control.publish.chg.look.base', vars) }];
}

function colourChanges({ live, next, t }: Sides): readonly ChangeLine[] {
  const lines = themeColourTokens.flatMap(({ key }): ChangeLine[] => {
    // Compared in one notation, so "red" and "#F00" are equal. An absent colour is "".
    const [from, to] = [plainColour(live.colors[key]), plainColour(next.colors[key])];
    if (from === to) return [];
    const vars = { name: t(`control.themes.colour.${key}`), from, to };
    // The two differ, so they can't both be empty. With both there it is a change, with only the
    // new one it is set, with only the old one it goes back to the theme's own.
    const text = from && to ? 'colour' : to ? 'colourSet' : 'colourReset';
    return [{ id: `colour:${key}`, text: t(`control.publish.chg.look.${text}`, vars) }];
  });
  // Told apart from the colours, since a new base theme can change it while each colour stays as
  // it is.
  if (followsStrip(live) === followsStrip(next)) return lines;
  const text = followsStrip(next)
    ? 'control.publish.chg.look.sessionStripFollows'
    : 'control.publish.chg.look.sessionStripOwn';
  return [...lines, { id: 'sessionStrip', text: t(text) }];
}

/** "#rrggbb" where that says all; else the text itself. */
function plainColour(colour: string | undefined): string {
  // Only an opaque colour can be written as six hex digits without loss. One that is partly
  // transparent, or that can't be parsed, is compared and shown as its trimmed text.
  const parsed = colour ? parseCssColour(colour) : null;
  return parsed?.a === 1 ? colourToHex(parsed.rgb) : (colour?.trim() ?? '');
}

function followsStrip(theme: ThemeState): boolean {
  // The theme must be one that follows the strip and must also yield a colour for it. Either can
  // change the answer.
  return stripFollowingThemes.some((id) => id === theme.themeId) && sessionStripColour(theme) !== null;
}

function fontChanges({ live, next, names, t }: Sides): readonly ChangeLine[] {
  // Built-in fonts come first, then uploaded ones. An id that neither knows is shown itself.
  const nameOf = (id: string) => builtInFonts.find((font) => font.id === id)?.label ?? names.font(id) ?? id;
  const lines: ChangeLine[] = [];
  const [before, after] = [shownFont(live), shownFont(next)];
  // A new font id counts only if viewers get another font: without the override the theme's own
  // stays in front, and no line is made. The second branch covers a switched override where the id
  // is the same or the font shown doesn't change. At most one "font" line results.
  if (live.fontId !== next.fontId && before !== after) {
    const vars = { from: nameOf(before), to: nameOf(after) };
    lines.push({ id: 'font', text: t('control.publish.chg.look.font', vars) });
  } else if (live.fontOverride !== next.fontOverride) {
    const text = next.fontOverride
      ? 'control.publish.chg.look.fontEverywhere'
      : 'control.publish.chg.look.fontLookOwnPlain';
    lines.push({ id: 'font', text: t(text, { font: nameOf(next.fontId) }) });
  }
  // No number font means that numbers follow the main font, so absent and "" are the same. That
  // state has words of its own when it is the former one.
  const [from, to] = [live.numberFontId ?? '', next.numberFontId ?? ''];
  if (from !== to) {
    const vars = { from: from ? nameOf(from) : t('control.studio.brand.numberFont.main'), to: nameOf(to) };
    const text = to ? 'control.studio.brand.chg.numberFont' : 'control.studio.brand.chg.numberFontMain';
    lines.push({ id: 'numberFont', text: t(text, vars) });
  }
  // A missing list of text styles is the same as an empty one.
  if (!equal(live.textStyles ?? [], next.textStyles ?? []))
    lines.push({ id: 'textStyles', text: t('control.studio.brand.chg.textStyles') });
  return lines;
}

/** Themes keep their own font until it is replaced everywhere. */
function shownFont({ themeId, fontId, fontOverride }: ThemeState): string {
  return fontOverride ? fontId : (findTheme(themeId)?.font ?? fontId);
}

/**
 * These members are told as added, changed or removed. Their value is left out of the sentence,
 * unlike a name or a colour.
 */
const logos: ReadonlySet<string> = new Set(['leagueLogo', 'teamLogo', 'leagueLogoOnLight', 'leagueMark']);
/**
 * Members with plain text values, which `===` can compare. `focusTeam` is an object and is
 * compared by itself in `brandChanges`. The order is that of the lines.
 */
const brandMembers = [
  ...(['leagueName', 'leagueLogo', 'teamName', 'teamLogo', 'teamColor'] as const),
  ...(['leagueLogoOnLight', 'leagueMark', 'leagueShortName', 'season', 'website'] as const),
  ...(['placeGainColor', 'placeLossColor'] as const),
] satisfies readonly (keyof ThemeBrand)[];

function brandChanges({ live, next, t }: Sides): readonly ChangeLine[] {
  const lines = brandMembers.flatMap((member): ChangeLine[] => {
    const [from, to] = [live.brand[member] ?? '', next.brand[member] ?? ''];
    if (from === to) return [];
    const isLogo = logos.has(member);
    const name = t(`control.publish.look.${member}`);
    const set = isLogo ? (from ? 'logoChanged' : 'logoAdded') : 'textSet';
    const vars = { name, to: isLogo ? '' : to };
    // An empty new value takes the "removed" sentence for every member, not just for logos.
    // Otherwise a text is "set", and a logo is "added" or "changed" by whether there was one
    // before.
    return [{ id: `brand:${member}`, text: t(`control.publish.chg.look.${to ? set : 'logoRemoved'}`, vars) }];
  });
  const focus = next.brand.focusTeam ?? null;
  if (equal(live.brand.focusTeam ?? null, focus)) return lines;
  // A focus is by car or by team: car number "7" reads "#7", else the team's name is used. No
  // focus, or an empty team name, gives the "none" sentence.
  const who = focus && ('carNumber' in focus ? `#${focus.carNumber}` : focus.teamName);
  const text = who
    ? t('control.publish.chg.look.focusSet', { who })
    : t('control.publish.chg.look.focusNone');
  return [...lines, { id: 'brand:focusTeam', text }];
}

/** Of a logo's size. */
const NO_DIFFERENCE = 1e-9;

function otherChanges({ live, next, t }: Sides): readonly ChangeLine[] {
  const lines: ChangeLine[] = [];
  // Sizes are fractions and may differ by rounding alone. 1 against 1.25 reads "100 %" to "125 %",
  // while 1 against 1 + 1e-12 makes no line.
  if (Math.abs(next.logoScale - live.logoScale) > NO_DIFFERENCE) {
    const vars = { from: percent(live.logoScale), to: percent(next.logoScale) };
    lines.push({ id: 'logoScale', text: t('control.publish.chg.look.logoSize', vars) });
  }
  if (!equal(live.teamTable, next.teamTable))
    lines.push({ id: 'teams', text: t('control.publish.chg.look.teams') });
  if (live.motionFeel !== next.motionFeel) {
    const [from, to] = [live, next].map(({ motionFeel }) => t(`control.publish.feel.${motionFeel}`));
    const vars = { from: from ?? '', to: to ?? '' };
    lines.push({ id: 'motionFeel', text: t('control.publish.chg.look.motionFeel', vars) });
  }
  return lines;
}

const percent = (share: number) => `${Math.round(share * 100)} %`;

/** Graphics of the operator's own in the place of built-in ones. */
function graphicChanges({ live, next, names, t }: Sides): readonly ChangeLine[] {
  return changedKeys(sceneAndPageOverrides(live), sceneAndPageOverrides(next), '').map((overlayKey) => {
    // No id means that the built-in graphic comes back. With an id, the sentence gives the
    // graphic's name if it is known, and otherwise says only that it is one of the operator's own.
    const id = sceneAndPageOverrides(next)[overlayKey];
    const design = id && names.graphic(id);
    const text = !id ? 'graphicBuiltin' : design ? 'graphicNamed' : 'graphicOwn';
    const vars = { graphic: sceneName(overlayKey, t), design: design || '' };
    return { id: `graphic:${overlayKey}`, text: t(`control.publish.chg.look.${text}`, vars) };
  });
}

/** Parts of built-in graphics that look different, always or while something is true of the race. */
function partChanges({ live, next, t }: Sides): readonly ChangeLine[] {
  type Scenes = Readonly<Record<string, Readonly<Record<string, unknown>> | undefined>>;
  const compare = (kind: 'parts' | 'rules', from: Scenes, to: Scenes) =>
    changedKeys(from, to, {}).map((overlayKey) => {
      // Counts parts, not keys: several changed keys with the same `slotOf` are one part. The
      // count also picks the sentence, as one part needs other words than many.
      const count = new Set(changedKeys(from[overlayKey] ?? {}, to[overlayKey] ?? {}, {}).map(slotOf)).size;
      const text = `control.publish.chg.look.${kind}${count === 1 ? 'One' : 'Many'}`;
      return { id: `${kind}:${overlayKey}`, text: t(text, { graphic: sceneName(overlayKey, t), count }) };
    });
  // Scenes and pages are laid together by key before comparing, and a page's entry wins where both
  // have the same key.
  return [
    ...compare(
      'parts',
      { ...live.sceneStyles, ...live.pageStyles },
      { ...next.sceneStyles, ...next.pageStyles },
    ),
    ...compare('rules', live.slotStates ?? {}, next.slotStates ?? {}),
  ];
}

/** Other styles of built-in graphics. The show's settings say which one it has. */
function designChanges({ next, t }: Sides, config: SceneConfig): readonly ChangeLine[] {
  return styleVariants.flatMap((variant): ChangeLine[] => {
    const { id, scene: overlayKey } = variant;
    const to = next.sceneVariants[id];
    // The former style comes from the show's settings and not from the live theme. A look that
    // asks for what the show already has makes no line.
    const from = shownVariant(config, variant);
    // A look without a style for this variant, or with one that the variant doesn't know, changes
    // nothing.
    if (!isSceneVariant(id, to) || to === from) return [];
    const nameOf = (value: string) => t(`control.publish.variant.${id}.${value}`);
    const vars = { graphic: sceneName(overlayKey, t), from: nameOf(from), to: nameOf(to) };
    return [{ id: `option:${id}`, text: t('control.publish.chg.look.option', vars) }];
  });
}

/**
 * Falls back to the key itself where the graphic has no display name.
 */
const sceneName = (overlayKey: string, t: Translate) =>
  overlayDisplayName(overlayKey, undefined, t) ?? overlayKey;

/** `nothing`: what an absent one is the same as. */
function changedKeys(a: object, b: object, nothing: unknown): readonly string[] {
  const [from, to] = [a, b] as [Record<string, unknown>, Record<string, unknown>];
  // Keys of both sides, so removed entries are found as well. With {} as `nothing`, a graphic
  // whose styles are an empty object is the same as one that isn't listed. With "", the same holds
  // for an empty id.
  return [...new Set([...Object.keys(from), ...Object.keys(to)])].filter(
    (key) => !equal(from[key] ?? nothing, to[key] ?? nothing),
  );
}
