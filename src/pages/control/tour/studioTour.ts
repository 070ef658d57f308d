// The way from the tour of the control window to the one of the editor for designs, and the words for that editor.
import { listeners } from '#common/lib/listeners.ts';

/** A request that no editor took in this time is forgotten: nobody waits for it any more. */
const REQUEST_LASTS_MS = 30_000;

const requests = listeners<void>();
let askedAt: number | null = null;

/** The editor takes a request when it opens, and whenever it hears of one. */
export const pendingEditorTour = {
  request(now = Date.now()): void {
    askedAt = now;
    requests.emit();
  },
  subscribe: requests.subscribe,
  /** True once for each request. */
  consume(now = Date.now()): boolean {
    const isPending = askedAt !== null && now - askedAt <= REQUEST_LASTS_MS;
    askedAt = null;
    return isPending;
  },
};

const studioKeys: Readonly<Record<string, string | undefined>> = {
  'control.dock.panel.themeEditor': 'control.dock.panel.studio',
  'control.tour.themeEditor.title': 'control.tour.studio.title',
  'control.tour.themeEditor.blurb': 'control.tour.studio.blurb',
  'control.tour.themeEditor.intro.body': 'control.tour.studio.intro.body',
  'control.tour.cta.editorTour': 'control.tour.cta.studioTour',
};

/** While the new studio is on, texts speak of it and not of the theme editor. */
export function studioKeyRemap(key: string, isStudioOn: boolean): string {
  return (isStudioOn && studioKeys[key]) || key;
}
