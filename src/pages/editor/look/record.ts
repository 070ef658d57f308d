// How a look begins: from the one on air, or from another theme.
import equal from 'fast-deep-equal';
import { defaultFontId } from '#common/domain/themes/fonts.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { defaultTeamTable, type ThemeState } from '#common/domain/themes/state.ts';
import { sessionStripColour } from '../../core/theme/themeVariables.ts';
import { newId } from '../doc/newId.ts';
import type { CustomTheme, ThemeSource } from '../state/look.ts';
import { lookFault } from './lookFault.ts';

/** Names and ids that are taken. */
type Others = readonly Pick<CustomTheme, 'id' | 'name'>[];

/** The look on air as one of the operator's own, ready to be changed. */
export function lookOnAir(theme: ThemeState, others: Others): CustomTheme {
  const { themeId, sceneOverrides, sceneVariants, pageOverrides, slotStates, brand } = theme;
  const base = findTheme(themeId)?.id ?? recommendedTheme;
  const now = new Date().toISOString();
  return {
    id: newId('look'),
    name: freeName(brand.leagueName?.trim() || (findTheme(base)?.name ?? base), others),
    base,
    ...carriedOver(theme),
    sceneOverrides,
    sceneVariants,
    ...(pageOverrides && { pageOverrides }),
    ...(slotStates && Object.keys(slotStates).length > 0 && { slotStates }),
    ...(theme.sessionStripFollowsStrip && { sessionStripFollowsStrip: true }),
    derivedFrom: { kind: 'builtin', sourceId: base, sourceName: findTheme(base)?.name ?? base },
    createdAt: now,
    updatedAt: now,
  };
}

/** A new look made from that theme. Where it is on air, what was changed about it there comes along. */
export function deriveTheme(
  source: ThemeSource,
  { name, live, others = [] }: { name?: string; live?: ThemeState; others?: Others } = {},
): CustomTheme {
  const sourceName = source.kind === 'builtin' ? source.name : source.theme.name;
  const carried = live && isOnAir(source, live) ? carriedOver(live) : undefined;
  const now = new Date().toISOString();
  const identity = {
    id: newId('look'),
    name: name?.trim() || freeName(sourceName, others),
    createdAt: now,
    updatedAt: now,
  };
  if (source.kind !== 'builtin') {
    const { theme, kind } = source;
    const origin = { kind, sourceId: theme.id, sourceName };
    return {
      ...theme,
      ...carried,
      ...identity,
      derivedFrom: kind === 'bundle' ? { ...origin, bundleId: source.bundleId } : origin,
    };
  }
  const hasOwnStrip =
    live !== undefined &&
    carried !== undefined &&
    !live.sessionStripFollowsStrip &&
    sessionStripColour({ colors: carried.colors, sessionStripFollowsStrip: true }) !== null;
  return {
    base: source.id,
    colors: {},
    fontId: defaultFontId,
    fontOverride: false,
    brand: { focusTeam: null },
    ...(!hasOwnStrip && { sessionStripFollowsStrip: true }),
    ...carried,
    ...identity,
    derivedFrom: { kind: 'builtin', sourceId: source.id, sourceName },
  };
}

function isOnAir(source: ThemeSource, { themeId, customThemeId }: ThemeState): boolean {
  return source.kind === 'builtin'
    ? themeId === source.id && !customThemeId
    : customThemeId === source.theme.id;
}

/** What the operator has changed about the theme on air. */
function carriedOver(theme: ThemeState) {
  const { colors, fontId, fontOverride, logoScale, sceneStyles, motionFeel } = theme;
  const { numberFontId, textStyles, pageStyles } = theme;
  return {
    colors,
    fontId,
    fontOverride,
    brand: storableBrand(theme.brand),
    // The made-up race's teams are nobody's choice.
    ...(hasTeams(theme.teamTable) &&
      !equal(theme.teamTable, defaultTeamTable) && { teamTable: theme.teamTable }),
    logoScale,
    sceneStyles,
    motionFeel,
    ...(numberFontId && { numberFontId }),
    ...(textStyles && { textStyles }),
    ...(pageStyles && { pageStyles }),
  } satisfies Partial<CustomTheme>;
}

/** The service refuses looks with pictures from elsewhere or overlong names. Without its own, a look shows the one on air. */
function storableBrand(brand: ThemeState['brand']): ThemeState['brand'] {
  const isStorable = ([key, value]: [string, unknown]) =>
    lookFault({ id: 'look', name: 'look', base: '', fontId: defaultFontId, brand: { [key]: value } }) ===
    null;
  return { focusTeam: null, ...Object.fromEntries(Object.entries(brand).filter(isStorable)) };
}

function hasTeams(table: ThemeState['teamTable']): boolean {
  return Object.values(table).some((teams) => teams && Object.keys(teams).length > 0);
}

/** "Road" → "Road 2", as long as another one has that name. */
export function freeName(wanted: string, others: Others): string {
  const taken = new Set([...others, ...themeList].map(({ name }) => name));
  const stem = wanted.replace(/ \d{1,3}$/, '') || wanted;
  let name = wanted;
  for (let number = 2; taken.has(name); number++) name = `${stem} ${number}`;
  return name;
}
