// How new looks are made: of what is on air or in a league's set-up, or of another look.
import equal from 'fast-deep-equal';
import { defaultFontId } from '#common/domain/themes/fonts.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { defaultTeamTable, type ThemeState } from '#common/domain/themes/state.ts';
import { sessionStripColour } from '../../core/theme/themeVariables.ts';
import { newId } from '../doc/newId.ts';
import type { CustomTheme } from '../state/look.ts';
import { lookFault } from './lookFault.ts';

/** Names that are taken. */
type Others = readonly Pick<CustomTheme, 'name'>[];
export type Origin = NonNullable<CustomTheme['derivedFrom']>;

/** All that viewers would have of it, as a look that can be changed. */
export function wholeLook(theme: ThemeState, name: string, derivedFrom: Origin): CustomTheme {
  const { colors, fontId, fontOverride, logoScale, sceneStyles, motionFeel, numberFontId } = theme;
  const { sceneOverrides, sceneVariants, textStyles, pageStyles, pageOverrides, slotStates } = theme;
  return {
    ...newIdentity(name),
    base: findTheme(theme.themeId)?.id ?? recommendedTheme,
    colors,
    fontId,
    fontOverride,
    brand: storableBrand(theme.brand),
    // The made-up race's teams are nobody's choice.
    ...(hasTeams(theme.teamTable) &&
      !equal(theme.teamTable, defaultTeamTable) && { teamTable: theme.teamTable }),
    logoScale,
    sceneStyles,
    sceneOverrides,
    sceneVariants,
    motionFeel,
    ...(numberFontId && { numberFontId }),
    ...(textStyles && { textStyles }),
    ...(pageStyles && { pageStyles }),
    ...(pageOverrides && { pageOverrides }),
    ...(slotStates && Object.keys(slotStates).length > 0 && { slotStates }),
    ...(followsStrip(theme) && { sessionStripFollowsStrip: true }),
    derivedFrom,
  };
}

/** A built-in theme without any change. */
export function blankLook(base: string): CustomTheme & { readonly derivedFrom: Origin } {
  const name = findTheme(base)?.name ?? base;
  return {
    ...newIdentity(name),
    base,
    colors: {},
    fontId: defaultFontId,
    fontOverride: false,
    brand: { focusTeam: null },
    sessionStripFollowsStrip: true,
    derivedFrom: { kind: 'builtin', sourceId: base, sourceName: name },
  };
}

/** The same look once more, to the last colour. */
export function copiedLook(look: CustomTheme, name: string, derivedFrom: Origin): CustomTheme {
  return { ...look, ...newIdentity(name), derivedFrom };
}

/** One was begun as a copy of the other, or both of a third. */
export function areCopies(a: CustomTheme, b: CustomTheme): boolean {
  const [first, second] = [a, b].map(({ id, derivedFrom: from }) => [
    id,
    ...(from && from.kind !== 'builtin' ? [from.sourceId] : []),
  ]) as [string[], string[]];
  return a.id !== b.id && first.some((id) => second.includes(id));
}

function newIdentity(name: string) {
  const now = new Date().toISOString();
  return { id: newId('look'), name, createdAt: now, updatedAt: now };
}

/** Also where there is no colour yet: the strip of a session then goes with the one that is chosen later. */
function followsStrip({ colors, sessionStripFollowsStrip }: ThemeState): boolean {
  return (
    sessionStripFollowsStrip === true ||
    sessionStripColour({ colors, sessionStripFollowsStrip: true }) === null
  );
}

/** The service refuses looks with pictures from elsewhere or overlong names. Without its own, a look shows the one on air. */
export function storableBrand(brand: ThemeState['brand']): ThemeState['brand'] {
  const isStorable = ([key, value]: [string, unknown]) =>
    lookFault({ id: 'look', name: 'look', base: '', fontId: defaultFontId, brand: { [key]: value } }) ===
    null;
  return { focusTeam: null, ...Object.fromEntries(Object.entries(brand).filter(isStorable)) };
}

function hasTeams(table: ThemeState['teamTable']): boolean {
  return Object.values(table).some((teams) => teams && Object.keys(teams).length > 0);
}

/** "Road" → "Road 2", "Formula 3" → "Formula 4", as long as another one has that name. */
export function freeName(wanted: string, others: Others): string {
  const taken = new Set([...others, ...themeList].map(({ name }) => name));
  const [, stem = wanted, last = 1] = wanted.match(/^(.+) (\d{1,3})$/) ?? [];
  let name = wanted;
  for (let number = Number(last) + 1; taken.has(name); number++) name = `${stem} ${number}`;
  return name;
}
