import type { PageError } from '#common/domain/bridge/app.ts';
import { getBridge } from '../bridge/getBridge.ts';
import { overlayBaseUrl } from '../server/serverAddress.ts';

/** Into the page's console and the service's log. Pages in OBS have no bridge and tell the server. Never fails. */
export function reportPageError(report: PageError): void {
  console.error(`[QOR] ${report.source ?? 'page'}: ${report.message}`, report.stack ?? '');
  try {
    const { reportError } = getBridge();
    if (reportError) void reportError(report).catch(() => {});
    else navigator.sendBeacon(`${overlayBaseUrl()}/api/page-error`, JSON.stringify(report));
  } catch {
    // The console has it.
  }
}

/** What was thrown may be anything. */
export function pageErrorOf(thrown: unknown, source: string, stack?: string | null): PageError {
  const isError = thrown instanceof Error;
  const trace = (isError && thrown.stack) || stack;
  return { message: isError ? thrown.message : String(thrown), source, ...(trace && { stack: trace }) };
}
