// Pages in OBS have no bridge: what fails there would only be known to OBS.
import { isRecord } from '#common/lib/isRecord.ts';
import type { Log } from '../../lib/log.ts';
import type { Route } from '../contracts.ts';
import { readJsonBody, sendFailure, sendJson } from '../http.ts';

const MAX_BYTES = 64 * 1024;
const MAX_TEXT = 4000;
const REPORTS_A_MINUTE = 60;

/** Takes {message, source, stack} of any page into the log, so many a minute from all pages together. */
export function pageErrorRoute(log: Pick<Log, 'error'>, now = Date.now): Route {
  let minute = 0;
  let count = 0;
  return {
    method: 'POST',
    path: '/api/page-error',
    async handle({ request, response }) {
      const body = await readJsonBody(request, MAX_BYTES);
      if (!body.ok || !isRecord(body.value)) return sendFailure(response, 400, 'invalid_json');
      const current = Math.floor(now() / 60_000);
      if (current !== minute) {
        minute = current;
        count = 0;
      }
      if (++count <= REPORTS_A_MINUTE) {
        const { message, source, stack } = body.value;
        log.error(`[page] ${cut(message)}`, { source: cut(source), stack: cut(stack) });
      }
      sendJson(response, 200, { ok: true });
    },
  };
}

function cut(value: unknown): string {
  return typeof value === 'string' ? value.slice(0, MAX_TEXT) : '';
}
