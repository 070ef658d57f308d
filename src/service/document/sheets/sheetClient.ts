// Talks to the small web app that a league puts into its spreadsheet.
import type {
  RosterSheetPlan,
  RosterSheetRead,
  RosterSheetRow,
} from '#common/league/points/rosterSheetPlan.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isLoopbackUrl } from '../../lib/isLoopbackUrl.ts';
import { readCappedText } from '../../lib/readCapped.ts';
import type { SheetRound } from './roundForSheet.ts';

export interface SheetAddress {
  readonly url: string;
  /** Chooses one championship of a workbook; "" for the only one. */
  readonly sheet: string;
}

/** `error` is for the operator. */
export type SheetAnswer<T> = ({ ok: true } & T) | { ok: false; error: string };

/** As much as is certain of it; its rows are still to be checked. */
export interface SheetSnapshot extends Fields {
  readonly roster: readonly unknown[];
  readonly results: readonly unknown[];
}

/**
 * Each is "" where the sheet gives neither text nor a number.
 */
export interface ListedChampionship {
  name: string;
  prefix: string;
  qualifiesFrom: string;
}

/** The script in the spreadsheet is older than this program. */
export const SCRIPT_OUTDATED = 'the script in the spreadsheet is too old: copy it again';

const TIMEOUT_MS = 15_000;
/** Many seasons of results. */
const MAX_BYTES = 8 * 1024 * 1024;
const NO_ANSWER = 'unauthorized or bad response';

export type SheetClient = ReturnType<typeof createSheetClient>;

/** No call of it rejects. */
export function createSheetClient({ request = fetch, timeoutMs = TIMEOUT_MS } = {}) {
  // The one way to the web app for all calls below. Reads put their fields into the address,
  // writes send them as JSON. `refusal` is the message when the script says no without a reason.
  async function ask(
    url: string,
    fields: Fields & { token: string },
    { isWrite = false, refusal = NO_ANSWER } = {},
  ): Promise<SheetAnswer<{ body: Fields }>> {
    const address = webAppUrl(url);
    if (!address) return fail(url.trim() ? 'that web-app URL is not valid' : 'no web-app URL set');
    try {
      // One limit for the request and the reading of its body, as the signal ends both.
      const signal = AbortSignal.timeout(timeoutMs);
      // Each value becomes plain text here, so a read can carry only simple fields. A nested one,
      // such as the round of `appendSheetResults`, needs the JSON body of a write.
      if (!isWrite)
        for (const [name, value] of Object.entries(fields)) address.searchParams.set(name, String(value));
      const response = await request(address, {
        signal,
        ...(isWrite && {
          method: 'POST',
          headers: { 'Content-Type': 'application/json' },
          body: JSON.stringify(fields),
        }),
      });
      if (!response.ok) return fail(`HTTP ${response.status}`);
      // A body that is too large and one that isn't JSON both arrive here as null and end as
      // `NO_ANSWER`.
      const body = parse(await readCappedText(response, MAX_BYTES));
      if (!isRecord(body)) return fail(NO_ANSWER);
      // The script reports its own failures in the body, also under a good HTTP status, so only
      // `ok: true` counts as success.
      if (body.ok === true) return { ok: true, body };
      return fail(withoutToken(body.error, fields.token) || refusal);
    } catch (error) {
      // `AbortSignal.timeout` rejects with an error of this name. Other messages may quote the
      // address, which holds the token on a read, so they are cleaned first.
      const isLate = error instanceof Error && error.name === 'TimeoutError';
      return fail(
        isLate ? 'timeout' : withoutToken(error instanceof Error && error.message, fields.token) || NO_ANSWER,
      );
    }
  }

  // Reads leave out an empty `sheet`; the two writes send it even when it is "".
  const forSheet = ({ sheet }: SheetAddress) => (sheet ? { sheet } : {});

  return {
    async fetchSheetSnapshot(
      address: SheetAddress,
      token: string,
    ): Promise<SheetAnswer<{ snapshot: SheetSnapshot }>> {
      // Tested before `ask` only for the fuller hint to the operator; `ask` would refuse an empty
      // address too.
      if (!address.url.trim()) return fail('no web-app URL set (paste the /exec URL)');
      const answer = await ask(address.url, { action: 'snapshot', token, ...forSheet(address) });
      if (!answer.ok) return answer;
      const { snapshot } = answer.body;
      // Half an answer would delete the season's rounds.
      return isSnapshot(snapshot) ? { ok: true, snapshot } : fail(NO_ANSWER);
    },

    async listSheetChampionships(
      url: string,
      token: string,
    ): Promise<SheetAnswer<{ championships: ListedChampionship[] }>> {
      if (!url.trim()) return fail('no web-app URL set (paste the /exec URL)');
      const answer = await ask(url, { action: 'list', token });
      if (!answer.ok) return answer;
      const { championships } = answer.body;
      if (!Array.isArray(championships)) return fail(NO_ANSWER);
      const listed = championships.filter(isRecord).map(({ name, prefix, qualifiesFrom }) => ({
        name: textIn(name),
        prefix: textIn(prefix),
        qualifiesFrom: textIn(qualifiesFrom),
      }));
      return { ok: true, championships: listed };
    },

    /** The rounds as the sheet has them: `leagueSchedule` checks them. */
    async fetchSheetSchedule(
      url: string,
      token: string,
    ): Promise<SheetAnswer<{ present: boolean; rounds: object[] }>> {
      const answer = await ask(url, { action: 'schedule', token });
      if (!answer.ok) return answer;
      const { schedule } = answer.body;
      if (!isRecord(schedule) || !Array.isArray(schedule.rounds)) return fail(NO_ANSWER);
      // `round` may become NaN here. A `trackId` of 12 or "12" gives 12, while "" or "1.5" gives
      // undefined.
      const rounds = schedule.rounds.filter(isRecord).map(({ round, date, name, completed, trackId }) => ({
        round: Number(round),
        date: textIn(date),
        name: textIn(name),
        completed: completed === true,
        trackId: /^\d+$/.test(textIn(trackId)) ? Number(trackId) : undefined,
      }));
      return { ok: true, present: schedule.present === true, rounds };
    },

    /** Adds a round to the results. */
    async appendSheetResults(
      { url, sheet }: SheetAddress,
      token: string,
      round: SheetRound,
    ): Promise<SheetAnswer<{ appended: number }>> {
      const fields = { action: 'appendResults', token, sheet, round };
      const answer = await ask(url, fields, { isWrite: true, refusal: 'push failed' });
      return answer.ok ? { ok: true, appended: countIn(answer.body.appended) } : answer;
    },

    async fetchSheetRoster(
      address: SheetAddress,
      token: string,
    ): Promise<SheetAnswer<{ read: RosterSheetRead }>> {
      const answer = await ask(address.url, { action: 'roster', token, ...forSheet(address) });
      if (!answer.ok) return outdated(answer);
      const { tab, columns, rows, fingerprint } = answer.body;
      // Without the fingerprint no later write could tell which state of the tab it was planned
      // for.
      if (!isRecord(columns) || !Array.isArray(rows) || typeof fingerprint !== 'string')
        return fail('bad roster response');
      return {
        ok: true,
        read: { tab: textIn(tab), columns, rows: rows.filter(isRecord).map(rosterRow), fingerprint },
      };
    },

    /** Refused with "stale" when the tab is no longer the one that was planned for. */
    async postSheetRosterUpsert(
      { url, sheet }: SheetAddress,
      token: string,
      { adds, updates, fingerprint }: RosterSheetPlan,
    ): Promise<SheetAnswer<{ added: number; updated: number }>> {
      const changes = updates.map(({ row, custId, field, after }) => ({ row, custId, field, value: after }));
      // `expect` hands back the fingerprint that `fetchSheetRoster` read, so the script can
      // compare it with the tab as it is now. Each update names one field of one row.
      const fields = { action: 'upsertRoster', token, sheet, expect: fingerprint, adds, updates: changes };
      const answer = await ask(url, fields, { isWrite: true, refusal: 'write failed' });
      if (!answer.ok) return outdated(answer);
      return { ok: true, added: countIn(answer.body.added), updated: countIn(answer.body.updated) };
    },
  };
}

/**
 * `as const` keeps `ok` the literal false, by which callers tell the two kinds of `SheetAnswer`
 * apart.
 */
const fail = (error: string) => ({ ok: false as const, error });

/**
 * A script that doesn't know the roster actions answers "unknown action"; the operator is told
 * what to do instead. Other errors pass unchanged.
 */
function outdated({ error }: { error: string }) {
  return fail(error === 'unknown action' ? SCRIPT_OUTDATED : error);
}

/** The password travels with each question: in the clear only within this machine. */
function webAppUrl(text: string): URL | null {
  // `URL.parse` gives null for bad text where `new URL` would throw, and `ask` calls this outside
  // its `try`.
  const url = URL.parse(text.trim());
  return url?.protocol === 'https:' || (url?.protocol === 'http:' && isLoopbackUrl(url.href)) ? url : null;
}

/** What others write may repeat the question. */
function withoutToken(error: unknown, token: string): string {
  const text = typeof error === 'string' ? error.slice(0, 1000) : '';
  // The token as it is and in both ways of writing it in an address: "a b" is also "a%20b" and
  // "a+b". `slice(1)` drops the "=" after the empty name.
  const forms = [token, encodeURIComponent(token), new URLSearchParams({ '': token }).toString().slice(1)];
  // An empty token has to be left out, as `replaceAll` would put "…" between all characters. The
  // cut to 200 comes last: made earlier, it could halve a token, which would then no longer match.
  return (token ? forms.reduce((clean, form) => clean.replaceAll(form, '…'), text) : text).slice(0, 200);
}

function isSnapshot(value: unknown): value is SheetSnapshot {
  return isRecord(value) && Array.isArray(value.roster) && Array.isArray(value.results);
}

/**
 * `custId` stays text or number as the sheet has it; anything else is null.
 */
function rosterRow({ row, custId, car, driver, team }: Fields): RosterSheetRow {
  return {
    row: countIn(row),
    custId: typeof custId === 'number' || typeof custId === 'string' ? custId : null,
    car: textIn(car),
    driver: textIn(driver),
    team: textIn(team),
  };
}

/** Sheets give numbers where a cell looks like one. */
export function textIn(value: unknown): string {
  // Booleans, null and objects become "", so callers can test for emptiness alone.
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

/**
 * Only whole numbers count: 3 stays 3, while -2, 1.5 and the text "3" give 0.
 */
function countIn(value: unknown): number {
  return Number.isSafeInteger(value) ? Math.max(0, value as number) : 0;
}

/**
 * Bad JSON becomes null instead of an exception, so `ask` answers with `NO_ANSWER` and not with
 * the parser's message.
 */
function parse(text: string | null): unknown {
  try {
    return text === null ? null : JSON.parse(text);
  } catch {
    return null;
  }
}
