import type { TowerColumnKey } from '../columns/surfaces.ts';
import { type ThemeId, type ThemeRecord, type TowerFamily, themeList } from './registry.ts';

const byId = new Map<string, ThemeRecord>(themeList.map((theme) => [theme.id, theme]));

/** The theme of an operator who has chosen none. */
export const recommendedTheme: ThemeId = 'qor-broadcast';

/** Ids that older files may hold. */
export function resolveThemeAlias(id: string): string {
  return id === 'f1-2026' ? 'qor-open-wheel' : id;
}

export function findTheme(id: string): ThemeRecord | undefined {
  return byId.get(resolveThemeAlias(id));
}

/** The id that style sheets know; themes without a sheet of their own share another's. */
export function themeFamily(id: string): string {
  return findTheme(id)?.family ?? resolveThemeAlias(id);
}

export function isPylonFamilyTheme(id: string): boolean {
  return findTheme(id)?.tower === 'pylon';
}

/** The tower has a pane for each class. */
export function hasClassView(id: string): boolean {
  return id === 'kelp-road';
}

/** `roadStyle` is the setting of that name. */
export function towerFamily(id: string, roadStyle?: string): TowerFamily {
  const tower = findTheme(id)?.tower ?? 'standard';
  return tower === 'road' && roadStyle === 'imsa' ? 'imsa' : tower;
}

/** Design width of the timing tower in px; none where the drawing is free to take the usual 420. */
export function towerWidth(id: string, roadStyle?: string): number | undefined {
  return towerFamily(id, roadStyle) === 'imsa' ? undefined : findTheme(id)?.towerWidth;
}

/** The columns that the theme shows until the operator picks some. */
export function towerColumns(id: string): readonly TowerColumnKey[] | undefined {
  return findTheme(id)?.towerColumns;
}

/** Themes whose session strip can take the strip colour. */
export const stripFollowingThemes: readonly ThemeId[] = ['qor-broadcast', 'qor-broadcast-v2', 'qor'];

/** Themes made for one league; community bundles may name neither these ids nor these keys. */
export const exclusiveThemeIds: readonly ThemeId[] = themeList
  .filter((theme) => theme.exclusive)
  .map((theme) => theme.id);
export const exclusiveThemeKeys: readonly string[] = exclusiveThemeIds.map((id) => `theme:${id}`);

const templateThemes: Readonly<Record<string, ThemeId | undefined>> = {
  tamsarLook: 'tamsar',
  plovLook: 'plov',
  rastilLook: 'rastil-dirt',
  drovanLook: 'drovan',
  kelpLook: 'kelp',
};

/** The theme that a category of overlay templates was drawn for. */
export function themeForTemplate(category: string): ThemeId | undefined {
  return Object.hasOwn(templateThemes, category) ? templateThemes[category] : undefined;
}

/** Marks the field when all cars are of one class. */
export function marksSingleClass(id: string): boolean {
  return id === 'ferro-signal' || id === 'norvane';
}

/** Shown where the operator has set no sponsors. */
export function themeSponsorImages(id: string): readonly string[] {
  return id === 'zeb' ? [zebMark] : [];
}

/** The league's name as the theme writes it. */
export function themeBrandLeague(id: string, name: string): string {
  return name.trim() || (id === 'zeb' ? 'ZEB' : '');
}

const zebMark = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 236 80">' +
    '<path fill="#ffcf21" d="M0 0H72V16L28 62H72V80H0V64L44 18H0Z' +
    'M82 0H150V18H102V31H144V49H102V62H150V80H82Z' +
    'M160 0H218L232 12V30L222 40L236 50V68L222 80H160ZM180 18V31H210L213 28V21L210 18ZM180 49V62H212L216 59V52L212 49Z"' +
    ' fill-rule="evenodd"/></svg>',
)}`;
