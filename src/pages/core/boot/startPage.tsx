import { createRoot } from 'react-dom/client';
import { isBroadcastOutputPage } from '../lib/pageKind.ts';
import { pageErrorOf, reportPageError } from '../lib/reportPageError.ts';
import { AppRoot } from './AppRoot.tsx';
import { installErrorHooks } from './errorHooks.ts';
import { reloadOnMissingCode } from './reload.ts';
import { sweepPerformanceEntries } from './sweepPerformanceEntries.ts';
import { WindowErrorBoundary } from './WindowErrorBoundary.tsx';
import './page.css';

export async function startPage(host: HTMLElement): Promise<void> {
  installErrorHooks();
  reloadOnMissingCode();
  sweepPerformanceEntries();
  // Another address is another page, also for the service, which knows each page by the one that it came with.
  addEventListener('hashchange', () => location.reload());
  if (!isBroadcastOutputPage()) await seedStorage();
  // Boundaries report what they catch.
  createRoot(host, { onCaughtError: () => {} }).render(
    <WindowErrorBoundary>
      <AppRoot route={location.hash.replace(/^#/, '')} />
    </WindowErrorBoundary>,
  );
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
