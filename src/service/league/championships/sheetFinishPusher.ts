// Writes finished races into the spreadsheets of leagues, each once.
import type { SheetPush } from '#common/domain/live/championshipSources.ts';
import type { CapturedFinish } from '#common/league/points/liveRound.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { roundForSheet } from '../../document/sheets/roundForSheet.ts';
import { type SheetClient, textIn } from '../../document/sheets/sheetClient.ts';
import { rosterCoverageGate } from './rosterCoverageGate.ts';
import { type SheetBinding, sheetBindingKey } from './sheetBinding.ts';

/**
 * Link and token are those of the moment of the call and stay so while the request waits its turn.
 */
export interface PushRequest {
  championshipId: string;
  link: SheetBinding;
  token: string;
  finish: CapturedFinish;
  /** The same whenever this finish is sent. */
  roundKey: string;
  /** "auto": only when the finishers are the sheet's drivers. */
  trigger: SheetPush['trigger'];
}

/**
 * isSkipped tells a push that was held back before writing from one that failed.
 */
export type PushAnswer = { ok: true; appended: number } | { ok: false; error: string; isSkipped: boolean };

/**
 * push puts a request in line, send checks and writes it, and the result is kept in memory by
 * sheet for lastOutcome.
 */
export function createSheetFinishPusher(
  client: Pick<SheetClient, 'fetchSheetSnapshot' | 'appendSheetResults'>,
  now = Date.now,
) {
  const outcomes = new Map<string, SheetPush>();
  // The end of the line: the next push starts when this promise settles.
  let last: Promise<unknown> = Promise.resolve();

  async function send({
    link,
    token,
    finish,
    roundKey,
    trigger,
  }: PushRequest): Promise<Pick<SheetPush, 'result' | 'appended' | 'reason'> & { detail?: string }> {
    // It may be there already: written before a restart, or by a push whose answer never came.
    const read = await client.fetchSheetSnapshot(link, token);
    if (!read.ok) {
      // By hand, an unreadable sheet is a failure the operator should see. An automatic push is
      // only skipped, as its finishers can't be checked against the roster.
      if (trigger === 'manual')
        return { result: 'failed', reason: { code: 'push-failed' }, detail: read.error };
      const detail = `roster unavailable (${read.error})`;
      return { result: 'skipped', reason: { code: 'roster-unreachable' }, detail };
    }
    const { results, roster } = read.snapshot;
    const round = roundForSheet(finish, roundKey);
    // A round that is there already counts as pushed with 0 rows, so sending it again is a success
    // and adds nothing.
    if (results.some((row) => isRecord(row) && textIn(row.roundKey) === round.key))
      return { result: 'pushed', appended: 0 };
    // Who pushes by hand has made the decision himself. Otherwise half of the finishers must be
    // known: 10 of 20 pass, 9 don't.
    if (trigger === 'auto') {
      // Number accepts IDs stored as text. A missing or unreadable one becomes NaN, which the gate
      // drops because NaN > 0 is false.
      const drivers = roster.filter(isRecord).map(({ custId }) => ({ custId: Number(custId) }));
      const refusal = rosterCoverageGate(drivers, finish.rows);
      if (refusal) return { result: 'skipped', ...refusal };
    }
    const written = await client.appendSheetResults(link, token, round);
    if (written.ok) return { result: 'pushed', appended: written.appended };
    return { result: 'failed', reason: { code: 'push-failed' }, detail: written.error };
  }

  return {
    /** One after the other: the second sees what the first has written. */
    push(request: PushRequest): Promise<PushAnswer> {
      const { championshipId, link, roundKey, trigger } = request;
      const sending = last.then(async (): Promise<PushAnswer> => {
        // The detail goes into the caller's error and stays out of the kept outcome.
        const { detail = 'push failed', ...outcome } = await send(request);
        outcomes.set(sheetBindingKey(championshipId, link), { ...outcome, trigger, roundKey, at: now() });
        if (outcome.result === 'pushed') return { ok: true, appended: outcome.appended ?? 0 };
        return { ok: false, error: detail, isSkipped: outcome.result === 'skipped' };
      });
      // Without the catch one rejected push would keep all later ones from running. The caller
      // still gets the rejection through sending.
      last = sending.catch(() => {});
      return sending;
    },
    lastOutcome: (championshipId: string, link: SheetBinding) =>
      outcomes.get(sheetBindingKey(championshipId, link)),
  };
}
