import { createRoot } from 'react-dom/client';
import { overlayKeyOfRoute } from '#common/domain/overlays/lookup.ts';
import { getOverlayHubClient } from '../core/live/pageClient.ts';
import { preparePage } from '../core/page/lazyPage.ts';
import { isBroadcastOutputPage } from '../core/page/pageKind.ts';
import { pageErrorOf, reportPageError } from '../core/page/reportPageError.ts';
import { prepareFirstScene } from '../core/scene/firstScene.ts';
import { loadLocaleCatalogue, textsArrived } from '../core/texts/translate.ts';
import { prepareTheme } from '../core/theme/prepareTheme.ts';
import { renewFontsOnReturn } from '../core/theme/renewFonts.ts';
import { AppRoot } from './AppRoot.tsx';
import { installErrorHooks } from './errorHooks.ts';
import { reloadOnMissingCode, reloadOnUpdate } from './reload.ts';
import { findRoute, pageLoader } from './routes.ts';
import { sweepPerformanceEntries } from './sweepPerformanceEntries.ts';
import { WindowErrorBoundary } from './WindowErrorBoundary.tsx';
import './page.css';
// Before the sheets of all graphics: its blocks weigh as much as what a graphic says of them, and then the later one wins.
import '../core/theme/sheets/qor-broadcast.css';

export async function startPage(host: HTMLElement): Promise<void> {
  installErrorHooks();
  reloadOnMissingCode();
  renewFontsOnReturn();
  sweepPerformanceEntries();
  // Another address is another page, also for the service, which knows each page by the one that it came with.
  addEventListener('hashchange', () => location.reload());
  const route = location.hash.replace(/^#/, '');
  fetchAhead(route);
  // An operator's page may hold work that isn't saved yet.
  if (isBroadcastOutputPage()) reloadOnUpdate();
  else await seedStorage();
  await prepareFirstScene();
  // Code that came before the language was known didn't wait for its words.
  await Promise.all([textsArrived(), isBroadcastOutputPage() && prepareFirstTheme(route)]);
  // Boundaries report what they catch.
  createRoot(host, { onCaughtError: () => {} }).render(
    <WindowErrorBoundary>
      <AppRoot route={route} />
    </WindowErrorBoundary>,
  );
}

/**
 * What the page shows first and the state of the show come at the same time, not one after the other. So do the texts of
 * the broadcast: a graphic that is switched on speaks its language at once.
 */
function fetchAhead(route: string): void {
  getOverlayHubClient().on('session', ({ sceneConfig }) => {
    const language = sceneConfig?.language;
    // Programs that read the page out choose their voice by it.
    if (language) document.documentElement.lang = language;
    void loadLocaleCatalogue(language);
  });
  const load = pageLoader(findRoute(route));
  // What can't be had now is asked for again when it is drawn.
  if (load) preparePage(load).catch(() => {});
}

/** A dead connection must not keep a graphic off air for want of its look. */
const LONGEST_THEME_WAIT_MS = 1000;

/** OBS may load a source with each change of scenes: viewers would see it in the system's font first. */
async function prepareFirstTheme(route: string): Promise<void> {
  const session = getOverlayHubClient().lastPayload('session');
  if (!session) return;
  const late = new Promise((resolve) => setTimeout(resolve, LONGEST_THEME_WAIT_MS));
  await Promise.race([prepareTheme(session, overlayKeyOfRoute(route)), late]);
}

/** Only the application's windows keep anything. */
async function seedStorage(): Promise<void> {
  try {
    const { seedStorageDefaults } = await import('./storageDefaults.ts');
    seedStorageDefaults();
  } catch (error) {
    reportPageError(pageErrorOf(error, 'storage'));
  }
}
