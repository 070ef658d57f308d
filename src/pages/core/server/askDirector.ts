import { isRecord } from '#common/lib/isRecord.ts';
import { type CommandParams, type DirectorSource, requestDirector } from './sendDirectorCommand.ts';

/** `error` is the service's own word; "unreachable" without an answer. */
/** `isGiven`: somebody else has just said the same, so it wasn't sent again. */
export type DirectorAnswer = { ok: true; isGiven?: true } | { ok: false; error: string };

/** The service needs up to 8 s itself to find that a linked machine is gone. */
const ANSWER_MS = 12_000;

/** A command whose refusal matters, such as a penalty. Taken on doesn't mean that the simulator has done it yet. */
export async function askDirector(
  command: string,
  params: CommandParams = {},
  source: DirectorSource = 'operator',
): Promise<DirectorAnswer> {
  try {
    const response = await requestDirector(command, params, source, AbortSignal.timeout(ANSWER_MS));
    const answer: unknown = await response.json().catch(() => null);
    if (response.ok && isRecord(answer) && answer.ok === true)
      return { ok: true, ...(answer.isGiven === true && { isGiven: true }) };
    const error = isRecord(answer) && typeof answer.error === 'string' && answer.error;
    return { ok: false, error: error || `HTTP ${response.status}` };
  } catch {
    return { ok: false, error: 'unreachable' };
  }
}
