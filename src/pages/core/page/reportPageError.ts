import type { PageError } from '#common/domain/bridge/app.ts';
import { getBridge } from '../bridge/getBridge.ts';
import { accessKeyHeader } from '../server/accessKey.ts';
import { overlayBaseUrl } from '../server/serverAddress.ts';

/** Into the page's console and the service's log. Pages in OBS have no bridge and tell the server. Never fails. */
export function reportPageError(report: PageError): void {
  console.error(`[QOR] ${report.source ?? 'page'}: ${report.message}`, report.stack ?? '');
  try {
    const { reportError } = getBridge();
    if (reportError) void reportError(report).catch(() => {});
    else tellServer(report).catch(() => {});
  } catch {
    // The console has it.
  }
}

/** Also from a page that is about to close, and from one on another machine. */
function tellServer(report: PageError): Promise<Response> {
  return fetch(`${overlayBaseUrl()}/api/page-error`, {
    method: 'POST',
    headers: accessKeyHeader(),
    body: JSON.stringify(report),
    keepalive: true,
  });
}

/** What was thrown may be anything. */
export function pageErrorOf(thrown: unknown, source: string, stack?: string | null): PageError {
  const isError = thrown instanceof Error;
  const trace = (isError && thrown.stack) || stack;
  return { message: isError ? thrown.message : String(thrown), source, ...(trace && { stack: trace }) };
}
