// What the gallery shows of all templates, for what is searched and chosen.
import type { GraphicDesign, GraphicDoc } from '#common/document/format/document.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { themeForTemplate } from '#common/domain/themes/lookup.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { TemplateCategory, TemplatePack, TemplatePurpose } from '#common/templates/types.ts';
import { parseSearchQuery, rankSearchResults, type SearchText } from '../../core/ui/fuzzySearch.ts';
import { type DesignTypeId, designTypeOfOverlay, wordsOfKind } from '../state/designTypes.ts';
import type { GalleryTemplate } from './library.ts';

/**
 * The groups of the gallery appear in this order. The type check proves that each entry is a
 * purpose, not that none is missing: one left out would still be counted but get no group.
 */
export const purposes = [
  'events',
  'timing',
  'driver',
  'session',
  'results',
  'sponsors',
  'championship',
  'social',
] as const satisfies readonly TemplatePurpose[];

/** They look like what the program draws itself, in the look of the house or of one league. */
const rebuildCategories: readonly TemplateCategory[] = [
  'qorClassic',
  'qorBroadcastV2',
  'tamsarLook',
  'plovLook',
  'rastilLook',
  'drovanLook',
  'kelpLook',
];

/** One of each kind that every broadcast has. */
const firstPicks: readonly string[] = [
  'timingTower',
  'auroraDriver',
  'battleHeadToHead',
  'sessionHeader',
  'pitStopPanel',
  'podiumCard',
];

/** What the program draws itself, as a graphic. */
export interface BuiltInGraphic {
  /**
   * Searched as text, and also what the kind and the purpose of the graphic are derived from.
   */
  readonly overlayKey: OverlayKey;
  /** That draws it so. */
  readonly theme: string;
  readonly label: string;
  readonly design: GraphicDesign;
}

interface OwnTemplate {
  readonly id: string;
  readonly name: string;
  readonly def: GraphicDoc;
}

/**
 * All that the result depends on, so browseTemplates can be called again with each change of
 * search or choice.
 */
export interface GalleryQuery {
  readonly templates: readonly GalleryTemplate[];
  readonly own: readonly OwnTemplate[];
  readonly builtIn: readonly BuiltInGraphic[];
  readonly search: string;
  /**
   * Null lets every kind through. Any other value also hides the operator's own templates, which
   * carry no kind here.
   */
  readonly type: DesignTypeId | null;
  readonly purpose: TemplatePurpose | 'all';
  readonly pack: TemplatePack | null;
  /** Of the look around. */
  readonly theme: string;
  readonly t: Translate;
}

export interface GalleryResult {
  /** How many there are of each purpose, and of each pack. Each counts all that shows once it is chosen. */
  readonly counts: ReadonlyMap<TemplatePurpose | 'all', number>;
  readonly packs: ReadonlyMap<TemplatePack, number>;
  /** As they are in force: a choice that has nothing to show any more doesn't hold. */
  readonly purpose: TemplatePurpose | 'all';
  readonly pack: TemplatePack | null;
  readonly recommended: readonly GalleryTemplate[];
  readonly packTemplates: readonly GalleryTemplate[];
  readonly groups: readonly {
    readonly purpose: TemplatePurpose;
    readonly templates: readonly GalleryTemplate[];
  }[];
  readonly own: readonly OwnTemplate[];
  readonly builtIn: readonly BuiltInGraphic[];
  readonly rebuilds: readonly {
    readonly category: TemplateCategory;
    readonly templates: readonly GalleryTemplate[];
  }[];
  readonly builtInCount: number;
  readonly total: number;
}

/**
 * Narrows in steps: search and kind first, then the counts, then the pack or purpose in force,
 * then the sections. The counts are taken before pack and purpose apply, so that the other choices
 * keep their numbers while one is chosen.
 */
export function browseTemplates(query: GalleryQuery): GalleryResult {
  const { templates, type, theme, t } = query;
  const search = query.search.trim();
  const parsed = parseSearchQuery(search);
  // A blank search returns the items untouched, in the order they came in; otherwise the order is
  // that of the ranking.
  const find = <T>(items: readonly T[], textsOf: (item: T) => readonly SearchText[]): readonly T[] =>
    search === '' ? items : rankSearchResults(items, parsed, textsOf).map(({ item }) => item);
  // The look of a league is for its own broadcasts.
  const isOfTheme = ({ category }: GalleryTemplate) => themeForTemplate(category) === theme;
  // A league's look counts as a rebuild unless it belongs to the current theme. Then its templates
  // move to the designed ones and can be recommended, grouped and counted in packs.
  const isRebuild = (template: GalleryTemplate) =>
    rebuildCategories.includes(template.category) && !isOfTheme(template);

  // The blank one has a key of its own.
  const wanted = find(
    templates.filter(({ id }) => id !== 'blank'),
    (template) => [
      template.name,
      { text: t(purposeKey(template.purpose)), weight: 0.5 },
      { text: wordsOfKind(t, template.type), weight: 0.5 },
      template.pack && t(packKey(template.pack)),
      { text: template.about, weight: 0.5 },
    ],
  ).filter((template) => type === null || template.type === type);
  // Rebuilds are kept out here and come back below in sections by category, so no template stands
  // in both.
  const designed = wanted.filter((template) => !isRebuild(template));
  // They belong to no purpose but by what they are, and to no pack.
  const scenes = find(query.builtIn, ({ overlayKey, label }) => {
    // May be missing for an overlay without a kind; such a scene is then found by its label, key
    // and purpose alone, and drops out once a kind is chosen.
    const kind = designTypeOfOverlay(overlayKey);
    return [label, overlayKey, t(purposeKey(purposeOfScene(overlayKey))), kind && wordsOfKind(t, kind)];
  }).filter(({ overlayKey }) => type === null || designTypeOfOverlay(overlayKey) === type);
  // Own templates are searched by name alone.
  const saved = type === null ? find(query.own, ({ name }) => [name]) : [];
  const ofPurposes = countBy(
    [
      ...wanted.map((template) => template.purpose),
      ...scenes.map((scene) => purposeOfScene(scene.overlayKey)),
    ],
    (one) => one,
  );
  // Own templates have no purpose, so they count just under 'all': 5 templates, 2 scenes and 1 own
  // make 8 there. That key is set even at 0.
  const counts = new Map([...ofPurposes, ['all', wanted.length + scenes.length + saved.length] as const]);
  // Taken from the designed ones, the same list that packTemplates is filtered from, so number and
  // content agree.
  const packs = countBy(designed, ({ pack }) => pack);
  // A pack without a match for the present search or kind is let go, and the normal sections show
  // instead of an empty page.
  const pack = query.pack && packs.has(query.pack) ? query.pack : null;
  // A pack in force outranks the purpose, which then reads 'all'. A purpose with no matches falls
  // back to 'all' too.
  const purpose =
    pack === null && query.purpose !== 'all' && counts.has(query.purpose) ? query.purpose : 'all';
  const isOfPurpose = (one: TemplatePurpose) => purpose === 'all' || one === purpose;

  // Recommendations belong to the unfiltered view; a chosen kind doesn't switch them off, but
  // narrows what they are picked from.
  const picked = pack === null && search === '' && purpose === 'all' ? recommend(designed, isOfTheme) : [];
  // A single pick gets no row of its own. Because the list is then empty, that template shows in
  // its group as usual.
  const recommended = picked.length > 1 ? picked : [];
  const packTemplates = pack === null ? [] : designed.filter((template) => template.pack === pack);
  const groups =
    pack === null
      ? purposes.filter(isOfPurpose).flatMap((one) => {
          // What is recommended is left out of its group, else it would show twice and count twice
          // in the total.
          const ofIt = designed.filter(
            (template) => template.purpose === one && !recommended.includes(template),
          );
          return ofIt.length > 0 ? [{ purpose: one, templates: ofIt }] : [];
        })
      : [];
  const own = purpose === 'all' && pack === null ? saved : [];
  const builtIn =
    pack === null ? scenes.filter(({ overlayKey }) => isOfPurpose(purposeOfScene(overlayKey))) : [];
  // The category alone doesn't decide: for the current theme's look isRebuild is false, so its
  // category yields no section here.
  const rebuilds =
    pack === null
      ? rebuildCategories.flatMap((category) => {
          const ofIt = wanted.filter(
            (template) =>
              template.category === category && isRebuild(template) && isOfPurpose(template.purpose),
          );
          return ofIt.length > 0 ? [{ category, templates: ofIt }] : [];
        })
      : [];
  const builtInCount = builtIn.length + sizeOf(rebuilds);
  return {
    ...{
      counts,
      packs,
      purpose,
      pack,
      recommended,
      packTemplates,
      groups,
      own,
      builtIn,
      rebuilds,
      builtInCount,
    },
    total: recommended.length + packTemplates.length + sizeOf(groups) + own.length + builtInCount,
  };
}

/** To begin with, where there is no room for the gallery. */
export function recommendTemplates(
  templates: readonly GalleryTemplate[],
  theme: string,
): readonly GalleryTemplate[] {
  // Takes the templates as given, without search, kind or the filter for rebuilds, and may return
  // a single pick.
  return recommend(templates, ({ category }) => themeForTemplate(category) === theme);
}

/** What was drawn for the theme on air; for others one of each kind. */
function recommend(
  designed: readonly GalleryTemplate[],
  isOfTheme: (template: GalleryTemplate) => boolean,
): readonly GalleryTemplate[] {
  // It takes at least two of the theme. With 1 the fixed picks are used instead, in their own
  // order, and ids that aren't among the given templates are skipped.
  const ofTheme = designed.filter(isOfTheme);
  return ofTheme.length > 1
    ? ofTheme
    : firstPicks.flatMap((id) => designed.find((one) => one.id === id) ?? []);
}

/**
 * Scenes carry no purpose, so it is derived from their kind. The Record type makes a new kind
 * without an entry here fail to compile.
 */
const purposeOfType: Readonly<Record<DesignTypeId, TemplatePurpose>> = {
  broadcast: 'session',
  lowerThird: 'driver',
  leaderboard: 'timing',
  popup: 'events',
  fullScreen: 'events',
  sting: 'events',
  stream: 'sponsors',
  sponsor: 'sponsors',
  results: 'results',
  social: 'social',
};

/**
 * 'status' is decided before its kind is looked at. An overlay without a kind is treated as a
 * popup and so lands in 'events'.
 */
function purposeOfScene(overlayKey: string): TemplatePurpose {
  return overlayKey === 'status' ? 'session' : purposeOfType[designTypeOfOverlay(overlayKey) ?? 'popup'];
}

export const purposeKey = (purpose: TemplatePurpose | 'all') => `control.builder.gallery.purpose.${purpose}`;
export const packKey = (pack: TemplatePack) => `control.builder.gallery.pack.${pack}`;

/**
 * Items without a key are skipped, as templates without a pack are. A key is present just when its
 * count is at least 1, which the has() checks above rely on.
 */
function countBy<T, K>(items: readonly T[], keyOf: (item: T) => K | undefined): ReadonlyMap<K, number> {
  const counts = new Map<K, number>();
  for (const item of items) {
    const key = keyOf(item);
    if (key !== undefined) counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  return counts;
}

const sizeOf = (groups: readonly { readonly templates: readonly unknown[] }[]) =>
  groups.reduce((sum, { templates }) => sum + templates.length, 0);
