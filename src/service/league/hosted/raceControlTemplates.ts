// The messages that a league has written for its race control.
import { type MessageTemplate, validateTextLists } from '#common/document/textLists.ts';
import type { HostedBackend } from './contracts.ts';

export type TemplatePull =
  | {
      ok: true;
      /** Null for a league that has none of its own. */
      templates: readonly MessageTemplate[] | null;
    }
  | { ok: false; error: string };

export async function pullRaceControlTemplates(
  hosted: Pick<HostedBackend, 'call'>,
  leagueId: string,
): Promise<TemplatePull> {
  const reply = await hosted.call('league-season-pull', { leagueId, rcTemplates: true });
  if (!reply.ok) return { ok: false, error: reply.error };
  const list = reply.body.templates ?? [];
  const checked = validateTextLists(list);
  if (!('templates' in checked)) return { ok: false, error: 'bad response' };
  return { ok: true, templates: checked.templates.length > 0 ? checked.templates : null };
}

export interface TemplateCacheOptions {
  leagueId(): string | null;
  pull(leagueId: string): Promise<TemplatePull>;
  now?: () => number;
}

const MAX_AGE_MS = 5 * 60_000;
const RETRY_MS = 60_000;

/** Keeps the league's last list, also while the backend is away. Null stands for the program's own messages. */
export function createRaceControlTemplateCache({ leagueId, pull, now = Date.now }: TemplateCacheOptions) {
  const fresh = (league: string | null) => ({
    league,
    templates: null as readonly MessageTemplate[] | null,
    fetchedAt: Number.NEGATIVE_INFINITY,
    failedAt: Number.NEGATIVE_INFINITY,
    running: null as Promise<void> | null,
  });
  let state = fresh(null);

  async function refresh(asked: typeof state, league: string) {
    const answer = await pull(league);
    asked.running = null;
    if (!answer.ok) {
      asked.failedAt = now();
      return;
    }
    asked.fetchedAt = now();
    asked.failedAt = Number.NEGATIVE_INFINITY;
    asked.templates = answer.templates;
  }

  /** Waits for the league's list when it is due. */
  async function get(): Promise<readonly MessageTemplate[] | null> {
    const league = leagueId();
    if (league !== state.league) state = fresh(league);
    if (!league) return null;
    const isDue = now() - state.fetchedAt > MAX_AGE_MS && now() - state.failedAt > RETRY_MS;
    if (isDue) state.running ??= refresh(state, league);
    await state.running;
    return state.league === leagueId() ? state.templates : null;
  }

  return {
    get,
    /** Somebody else has signed in. */
    askAgain(): void {
      state.fetchedAt = Number.NEGATIVE_INFINITY;
      state.failedAt = Number.NEGATIVE_INFINITY;
    },
    /** What is known now; looks for a newer list behind the scenes. */
    customList(): readonly MessageTemplate[] | null {
      void get();
      return state.templates;
    },
  };
}
