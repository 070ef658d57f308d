// The sections of the Jask studio, in the order of its menu.

export const studioGroups = {
  pre: ['league', 'brand', 'drivers', 'format', 'cameras', 'sponsors', 'preshow', 'preview'],
  race: ['wipes', 'sponsor-wipes', 'tower-cards', 'switches', 'graphics', 'cams-air', 'finish'],
  other: [
    ...(['tower-look', 'tower-variants', 'cards', 'wipe-looks'] as const),
    ...(['cam-look', 'library', 'controls', 'overview'] as const),
  ],
} as const;
export type StudioGroup = keyof typeof studioGroups;
export type StudioSectionId = (typeof studioGroups)[keyof typeof studioGroups][number];

/** What a window of its own shows: the whole studio, the race deck or one section. */
export type StudioView = 'studio' | 'deck' | StudioSectionId;

/** Panels that begin so are the studio's. */
const PREFIX = 'jask:';

const views: ReadonlySet<string> = new Set<StudioView>([
  'studio',
  'deck',
  ...Object.values(studioGroups).flat(),
]);

/** The panel by which a window opens the view. */
export const studioPanelId = (view: StudioView): string => PREFIX + view;

/** The view of such a panel; none for panels of others, and for sections that are gone. */
export function studioViewOf(panelId: string): StudioView | undefined {
  const view = panelId.slice(PREFIX.length);
  return panelId.startsWith(PREFIX) && views.has(view) ? (view as StudioView) : undefined;
}
