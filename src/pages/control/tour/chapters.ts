// What the tour shows, in its order. A chapter is offered as soon as the places exist that it leads to.
import { deployment } from '#common/domain/deployment.ts';
import { hasControlPage } from '../../core/windows/controlNavigation.ts';
import { getDockPanel } from '../registry.ts';
import { JASK_CHAPTER, JASK_VIEW, jaskTourAnchors } from './jaskTour.ts';

export type TourAction =
  { readonly kind: 'editor-tour' } | { readonly kind: 'help'; readonly section: string };

export interface TourStep {
  /** Unique among all chapters. Pages name it when the operator has done what it asks. */
  readonly id: string;
  readonly titleKey: string;
  readonly bodyKey: string;
  /** Opens in the system's browser. */
  readonly href?: string;
  readonly linkKey?: string;
  readonly action?: TourAction;
  /** Of the control window. Without a page and a section the step speaks of the live desk. */
  readonly page?: string;
  /** Of the live desk. */
  readonly panel?: string;
  /** Of the settings. */
  readonly section?: string;
  /** A value of `data-tour`; without one, or while it isn't there, all that the step leads to is lit up. */
  readonly anchor?: string;
}

export interface TourChapter {
  readonly id: string;
  readonly titleKey: string;
  readonly blurbKey: string;
  readonly steps: readonly TourStep[];
}

function chapter(id: string, steps: readonly TourStep[]): TourChapter {
  return { id, titleKey: `control.tour.${id}.title`, blurbKey: `control.tour.${id}.blurb`, steps };
}

function step(id: string, rest: Omit<TourStep, 'id' | 'titleKey' | 'bodyKey'>): TourStep {
  return { id, titleKey: `control.tour.step.${id}.title`, bodyKey: `control.tour.step.${id}.body`, ...rest };
}

const help = (section: string) =>
  ({ linkKey: 'control.tour.cta.help', action: { kind: 'help', section } }) as const;

const chapters: readonly TourChapter[] = [
  chapter('setup', [
    step('setup-simulator', { page: 'live', anchor: 'simulator' }),
    step('overlays-toggle', { page: 'overlays', anchor: 'ob-toggle' }),
    step('setup-browser', { section: 'obs-sources', anchor: 'obs-program' }),
    step('setup-obs', {
      section: 'obs-sources',
      anchor: 'obs-program',
      ...(deployment.howToUrl
        ? { href: deployment.howToUrl, linkKey: 'control.tour.cta.howTo' }
        : help('obs')),
    }),
  ]),
  chapter('overlays', [
    step('overlays-gear', { page: 'overlays', anchor: 'ob-gear' }),
    step('overlays-pin', { page: 'overlays', anchor: 'ob-pin-top' }),
    step('overlays-hideoff', { page: 'overlays', anchor: 'ob-hide-off' }),
  ]),
  chapter('desk', [
    step('desk-program', { page: 'preview' }),
    step('desk-timing', { panel: 'live-timing' }),
    step('desk-director', { panel: 'director', ...help('shortcuts') }),
    step('desk-auto', { page: 'auto-director' }),
    step('desk-incidents', { page: 'incidents' }),
  ]),
  chapter('league', [
    step('setup-theme', { section: 'themes' }),
    step('setup-roster', { section: 'league-profiles', anchor: 'set-roster-import' }),
    step('league-points', { section: 'league-championship' }),
    step('league-setups', {
      section: 'appearance',
      anchor: 'set-series-profiles',
      ...help('series-profiles'),
    }),
  ]),
  chapter('themeEditor', [
    {
      id: 'theme-editor-intro',
      titleKey: 'control.tour.themeEditor.title',
      bodyKey: 'control.tour.themeEditor.intro.body',
      page: 'theme-editor',
      linkKey: 'control.tour.cta.editorTour',
      action: { kind: 'editor-tour' },
    },
  ]),
  chapter(JASK_CHAPTER, [
    step('jask-league', { page: JASK_VIEW, anchor: jaskTourAnchors.league }),
    step('jask-overview', { page: JASK_VIEW, anchor: jaskTourAnchors.overview }),
    step('jask-preshow', { page: JASK_VIEW, anchor: jaskTourAnchors.obs }),
    step('jask-number-art', { page: JASK_VIEW, anchor: jaskTourAnchors.numberArt }),
    step('jask-tower', { page: JASK_VIEW, anchor: jaskTourAnchors.stages }),
    step('jask-sponsors', { page: JASK_VIEW, anchor: jaskTourAnchors.sponsors }),
    step('jask-rehearse', { page: JASK_VIEW, anchor: jaskTourAnchors.rehearse }),
    step('jask-drivers', { page: JASK_VIEW, anchor: jaskTourAnchors.drivers }),
  ]),
];

/** Without the steps whose place this installation doesn't have. */
export function shownChapters(): readonly TourChapter[] {
  return chapters
    .map((one) => ({ ...one, steps: one.steps.filter(isThere) }))
    .filter(({ steps }) => steps.length > 0);
}

export function chapterOfStep({ id }: TourStep): string {
  return chapters.find(({ steps }) => steps.some((one) => one.id === id))?.id ?? '';
}

function isThere({ page, section, panel }: TourStep): boolean {
  if (page) return hasControlPage(page);
  if (section) return hasControlPage('settings', section);
  return panel === undefined || getDockPanel(panel) !== undefined;
}

/** Where the step's place may be found, the narrowest first: values of `data-tour`. */
export function tourAnchorsOf({ anchor, page, section, panel }: TourStep): string[] {
  const place =
    section || page === 'account'
      ? 'settings-pane'
      : page && page !== 'live'
        ? `page-${page}`
        : panel
          ? `panel-${panel}`
          : 'dock-workspace';
  return [...new Set(anchor ? [anchor, place] : [place])];
}
