// Which page an address shows. The route is what follows "#": "/panel/clips?x=1". Overlays have their addresses in the
// overlay registry and their code in the overlay table.
import type { ComponentType } from 'react';
import { overlayKeyOfRoute } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { decodedUri } from '#common/lib/decodedUri.ts';
import { graphicPageLoader, overlayTable } from '../overlays/overlayTable.ts';
import { forOperators } from './forOperators.ts';

export interface PageRoute {
  /** The route begins with it. */
  readonly path: string;
  /** Nothing but a query may follow. */
  readonly exact?: true;
  /** Drawn on the stage of 1920 × 1080, scaled to the window. */
  readonly stage?: true;
  readonly load: () => Promise<ComponentType>;
}

/** The first match wins. One line each: `{ path: '/help', load: () => import('../settings/help/HelpPage.tsx').then((m) => m.HelpPage) }`. */
// biome-ignore format: one page a line
const pageRoutes: readonly PageRoute[] = [
  { path: '/program', stage: true, load: () => import('../overlays/program/Program.tsx').then((m) => m.Program) },
  { path: '/mock/cam', load: () => import('../core/cameras/MockCamPage.tsx').then((m) => m.MockCamPage) },
  { path: '/localcam-capture', load: () => import('../video/CapturePage.tsx').then((m) => m.CapturePage) },
  { path: '/preview', load: () => import('../control/monitor/preview/PreviewWindow.tsx').then((m) => m.PreviewWindow) },
  { path: '/panel/', load: forOperators(() => import('../control/shell/PanelWindow.tsx').then((m) => m.PanelWindow)) },
  { path: '/command', load: () => import('../control/visits/CommandPage.tsx').then((m) => m.CommandPage) },
  { path: '/commentator', load: () => import('../control/director/commentator/CommentatorApp.tsx').then((m) => m.CommentatorApp) },
  { path: '/help', load: () => import('../settings/help/HelpWindow.tsx').then((m) => m.HelpWindow) },
  { path: '/live-timing', load: () => import('../control/director/table/LiveTimingWindow.tsx').then((m) => m.LiveTimingWindow) },
  { path: '/rally', exact: true, load: forOperators(() => import('../rally/RallyLab.tsx').then((m) => m.RallyLab)) },
  ...(import.meta.env.MODE === 'development' ? [
    { path: '/kit', load: () => import('../samples/KitPage.tsx').then((m) => m.KitPage) },
    { path: '/checks', load: forOperators(() => import('../samples/loadCheckPage.ts').then((m) => m.loadCheckPage())) },
    { path: '/combinations', load: forOperators(() => import('../samples/loadCombinationsPage.ts').then((m) => m.loadCombinationsPage())) },
    { path: '/overlaps', load: forOperators(() => import('../samples/loadOverlapsPage.ts').then((m) => m.loadOverlapsPage())) },
  ] : []),
];

/** The control window: what every other address shows. */
export const controlLoader: PageRoute['load'] = forOperators(() =>
  import('../control/shell/ControlPanel.tsx').then((m) => m.ControlPanel),
);

export type RouteTarget =
  | { readonly kind: 'custom'; readonly id: string; readonly draft: boolean }
  | { readonly kind: 'overlay'; readonly overlayKey: OverlayKey }
  | { readonly kind: 'page'; readonly page: PageRoute }
  /** An overlay's address, but of none that exists. */
  | { readonly kind: 'unknown' }
  | { readonly kind: 'control' };

export function findRoute(route: string, pages: readonly PageRoute[] = pageRoutes): RouteTarget {
  const [path = '', query = ''] = route.split('?');
  const customId = /^\/overlay\/custom\/(.+)$/.exec(path)?.[1];
  if (customId !== undefined) {
    return {
      kind: 'custom',
      id: decodedUri(customId),
      draft: new URLSearchParams(query).get('draft') === '1',
    };
  }
  const overlayKey = overlayKeyOfRoute(path);
  if (overlayKey) return { kind: 'overlay', overlayKey };
  const page = pages.find((entry) => (entry.exact ? path === entry.path : path.startsWith(entry.path)));
  if (page) return { kind: 'page', page };
  return { kind: path.startsWith('/overlay') ? 'unknown' : 'control' };
}

/** What fetches the code that the target shows first. */
export function pageLoader(target: RouteTarget): (() => Promise<unknown>) | null {
  switch (target.kind) {
    case 'custom':
      return graphicPageLoader;
    case 'overlay':
      return overlayTable[target.overlayKey] ?? null;
    case 'page':
      return target.page.load;
    case 'unknown':
      return null;
    case 'control':
      return controlLoader;
  }
}
