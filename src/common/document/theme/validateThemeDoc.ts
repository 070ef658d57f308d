// Whether a theme may be stored or taken in from a bundle. Themes come from other people's files.
import { isPageKey, isSceneKey } from '../../domain/overlays/lookup.ts';
import { isSceneVariant } from '../../domain/scene/styleVariants.ts';
import { isColourValue, themeColourTokens } from '../../domain/themes/colours.ts';
import { isFontId } from '../../domain/themes/fonts.ts';
import { logoScaleRange, motionFeels } from '../../domain/themes/scales.ts';
import { validateSlotStates } from '../../domain/themes/slotStates.ts';
import { isTextStyle, textStyleLimits } from '../../domain/themes/textStyles.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import {
  areDistinct,
  firstError,
  isBoolean,
  isFilledText,
  isListOf,
  isOneOf,
  isOptional,
  isText,
  isWithin,
} from '../validate/checks.ts';
import { isJsonWithin } from '../validate/isJsonWithin.ts';
import { keepKnownOverrides, keepKnownStyles } from './sceneMaps.ts';
import { validateSlotStateCondition } from './slotStateCondition.ts';

/**
 * Written into every stored theme. Raise it only together with a way to read the older form, as
 * themes with a higher number are refused.
 */
export const themeSchemaVersion = 1;

/** In characters; pictures as data URLs. */
export const themeLimits = {
  json: 4 * 1024 * 1024,
  leagueLogo: 700 * 1024,
  otherLogo: 175 * 1024,
  /** All pictures together. */
  images: 3 * 1024 * 1024,
  brand: { leagueShortName: 24, season: 40, website: 200 },
} as const;

export type StoredTheme = Fields & { readonly id: string; readonly name: string };

/**
 * The dropped lists are present only when something was left out, so a caller can test for the
 * field itself.
 */
export type ThemeDocResult =
  | {
      readonly ok: true;
      readonly value: StoredTheme;
      /** "sceneStyles.<key>": overlays that don't exist here. */
      readonly droppedSceneKeys?: readonly string[];
      readonly droppedSlotIds?: readonly string[];
    }
  | { readonly ok: false; readonly error: string };

/** The theme as it is stored, or the code of its first fault. */
export function validateThemeDoc(theme: unknown, now = new Date()): ThemeDocResult {
  if (!isRecord(theme)) return { ok: false, error: 'not_an_object' };
  // The first code that isn't null ends the chain, so the order decides which fault is reported.
  // The size comes first, before anything walks the content. That the brand is a record must be
  // settled before its texts are read, because the cast there checks nothing.
  const error =
    (isJsonWithin(theme, themeLimits.json) ? null : 'too_large') ??
    identityError(theme) ??
    coloursError(theme.colors) ??
    (isOptional(theme.brand, isRecord) ? null : 'brand_invalid') ??
    (isOptional(theme.logoScale, (scale) => isWithin(scale, logoScaleRange.min, logoScaleRange.max))
      ? null
      : 'logo_scale_invalid') ??
    imagesError(theme) ??
    brandTextsError((theme.brand ?? {}) as Fields) ??
    typographyError(theme) ??
    (isOptional(theme.sessionStripFollowsStrip, isBoolean) ? null : 'session_strip_follows_invalid') ??
    (isOptional(theme.derivedFrom, isOrigin) ? null : 'derivedFrom_invalid');
  if (error !== null) return { ok: false, error };

  // Shared by the four cleaners below, which add to it as they go.
  const dropped = { sceneKeys: [] as string[], slotIds: [] as string[] };
  const kept: Record<string, unknown> = {};
  // Functions rather than results, so that a fault in one keeps the later ones from running.
  for (const clean of [
    () => keepKnownOverrides(theme, 'sceneOverrides', 'scene_overrides', isSceneKey, dropped),
    () => keepKnownOverrides(theme, 'pageOverrides', 'page_overrides', isPageKey, dropped),
    () => keepKnownStyles(theme, 'sceneStyles', 'scene_styles', isSceneKey, dropped),
    () => keepKnownStyles(theme, 'pageStyles', 'page_styles', isPageKey, dropped),
  ]) {
    const cleaned = clean();
    if (typeof cleaned === 'string') return { ok: false, error: cleaned };
    // A cleaner returns its field only when it took something out; otherwise the field of the
    // given theme stays as it is.
    Object.assign(kept, cleaned);
  }
  // Unlike the maps above, these two aren't thinned out: an unknown scene variant refuses the
  // whole theme.
  const late =
    validateSlotStates(theme.slotStates, validateSlotStateCondition) ??
    (isOptional(theme.sceneVariants, areSceneVariants) ? null : 'scene_variants_invalid');
  if (late !== null) return { ok: false, error: late };

  const time = now.toISOString();
  // Later entries win: the cleaned maps over the given theme, and the fixed fields over both.
  // Fields nobody knows are kept. A creation time that is a text survives another save, while the
  // time of the update is always new.
  return {
    ok: true,
    value: {
      ...theme,
      ...kept,
      themeSchemaVersion,
      id: String(theme.id).trim(),
      name: String(theme.name).trim(),
      createdAt: isText(theme.createdAt) ? theme.createdAt : time,
      updatedAt: time,
    },
    ...(dropped.sceneKeys.length > 0 && { droppedSceneKeys: dropped.sceneKeys }),
    ...(dropped.slotIds.length > 0 && { droppedSlotIds: dropped.slotIds }),
  };
}

function identityError({ themeSchemaVersion: version, id, name, base, fontId }: Fields): string | null {
  if (!isOptional(version, Number.isFinite)) return 'theme_schema_version_invalid';
  // Asked before the other fields, so a theme from a newer version is reported as such and not by
  // some detail. Without a version it counts as 0 and passes.
  if (Number(version ?? 0) > themeSchemaVersion) return 'theme_schema_too_new';
  if (!isFilledText(id)) return 'id_required';
  if (!isFilledText(name)) return 'name_required';
  if (!isText(base)) return 'base_required';
  return isFontId(fontId) ? null : 'font_unknown';
}

function coloursError(colours: unknown): string | null {
  if (colours === undefined) return null;
  if (!isRecord(colours)) return 'colors_invalid';
  return firstError(Object.entries(colours), ([key, value]) => {
    // Only listed tokens may be set; an empty text as their value is allowed.
    if (!themeColourTokens.some((token) => token.key === key)) return 'colour_slot_unknown';
    return isOptional(value, (colour) => colour === '' || isColourValue(colour)) ? null : 'colour_invalid';
  });
}

/**
 * The whole text must match: one of four picture types, in base64, with at least one character of
 * data.
 */
const brandImage = /^data:image\/(?:png|jpeg|webp|svg\+xml);base64,[A-Za-z0-9+/]+={0,2}$/;
/**
 * Looks at the beginning only: any picture type will do, in base64 or not.
 */
const anyImage = /^data:image\/[a-z0-9.+-]+[;,]/;

/**
 * Both walks add to one total, which is compared only when neither found a fault and it is
 * therefore complete. Each length is checked before the pattern runs, so the pattern never sees
 * more than the limit allows.
 */
function imagesError({ brand, teamTable }: Fields): string | null {
  let total = 0;
  const brandError = firstError(['leagueLogo', 'teamLogo', 'leagueLogoOnLight', 'leagueMark'], (key) => {
    const image = isRecord(brand) ? brand[key] : undefined;
    if (image === undefined || image === null || image === '') return null;
    if (!isText(image)) return 'brand_invalid';
    // The league logo for light ground has the larger limit too; the other two share that of the
    // team logos.
    const isLarge = key === 'leagueLogo' || key === 'leagueLogoOnLight';
    if (image.length > (isLarge ? themeLimits.leagueLogo : themeLimits.otherLogo)) return 'logo_too_large';
    total += image.length;
    return brandImage.test(image) ? null : 'brand_logo_invalid';
  });
  if (brandError !== null) return brandError;

  // A logo that stands in several of the three tables counts once for each.
  const teams = isRecord(teamTable) ? [teamTable.byCarNumber, teamTable.byTeam, teamTable.byClassName] : [];
  const entries = teams.flatMap((entry) => (isRecord(entry) ? Object.values(entry) : []));
  const teamError = firstError(entries, (entry) => {
    const logo = isRecord(entry) ? entry.logo : undefined;
    if (logo === undefined || logo === null) return null;
    if (!isText(logo)) return 'team_logo_invalid';
    if (logo.length > themeLimits.otherLogo) return 'logo_too_large';
    total += logo.length;
    return logo === '' || anyImage.test(logo) ? null : 'team_logo_invalid';
  });
  // Two league logos of full size take 1,433,600 of 3,145,728 characters. That leaves room for
  // nine other pictures of full size, not ten.
  return teamError ?? (total > themeLimits.images ? 'images_over_budget' : null);
}

function brandTextsError(brand: Fields): string | null {
  // The limits name the fields, so a text added there is checked here without further code. Null
  // is a fault, other than for pictures, where it means none.
  const error = firstError(Object.entries(themeLimits.brand), ([key, length]) => {
    const text = brand[key];
    if (text === undefined) return null;
    if (!isText(text)) return 'brand_invalid';
    return text.length > length ? 'brand_field_too_long' : null;
  });
  return error ?? (isOptional(brand.website, isWebsite) ? null : 'brand_website_invalid');
}

/** Or none. */
export function isWebsite(text: unknown): text is string {
  if (text === '') return true;
  // Blanks are looked for first because the URL parser would strip or encode them and accept the
  // text. The constructor below throws on what it can't parse, hence canParse before it.
  if (!isText(text) || /\s/.test(text) || !URL.canParse(text)) return false;
  const { protocol, host } = new URL(text);
  return protocol === 'https:' && host !== '';
}

function typographyError({ numberFontId, motionFeel, textStyles }: Fields): string | null {
  // "": the main font.
  if (!isOptional(numberFontId, (id) => id === '' || isFontId(id))) return 'font_unknown';
  // The object's own keys, so "toString" isn't taken for a feel.
  if (!isOptional(motionFeel, (feel) => isOneOf(feel, Object.keys(motionFeels))))
    return 'motion_feel_invalid';
  return isOptional(textStyles, areTextStyles) ? null : 'text_style_invalid';
}

/**
 * Each style is checked before its id is read. Two styles with one id are a fault, even if they
 * are otherwise equal.
 */
function areTextStyles(styles: unknown): boolean {
  return (
    isListOf(styles, 0, textStyleLimits.count) &&
    styles.every(isTextStyle) &&
    areDistinct(styles.map(({ id }) => id))
  );
}

/**
 * The kind and a filled source id are required; the name of the source and the bundle may be
 * missing.
 */
function isOrigin(origin: unknown): boolean {
  return (
    isRecord(origin) &&
    isOneOf(origin.kind, ['builtin', 'custom', 'bundle']) &&
    isFilledText(origin.sourceId) &&
    isOptional(origin.sourceName, isText) &&
    isOptional(origin.bundleId, isText)
  );
}

function areSceneVariants(variants: unknown): boolean {
  // An empty record passes.
  return isRecord(variants) && Object.entries(variants).every(([id, value]) => isSceneVariant(id, value));
}
