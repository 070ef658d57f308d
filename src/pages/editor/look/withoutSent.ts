import equal from 'fast-deep-equal';
import type { History } from '../state/history.ts';
import type { LookDraft, PendingPatch, StagedChanges } from '../state/look.ts';

/** What viewers have waits no more, nowhere in the history: an undo must not seem to take it back. */
export function withoutSent(history: History<LookDraft>, sent: StagedChanges): History<LookDraft> {
  const now = withoutPatches(history.now, (area, key, patch) => equal(sent[area]?.[key], patch));
  const isSent = (area: Area, key: string) => sent[area]?.[key] !== undefined;
  return inHistory(history, now, (draft) => withoutPatches(draft, isSent));
}

/** What another window has made wait. An undo can't take that back, but goes on with the look itself. */
export function withTheirs(history: History<LookDraft>, staged: StagedChanges): History<LookDraft> {
  return inHistory(history, { ...history.now, staged }, ({ look }) => ({ look, staged }));
}

/** Steps that changed nothing else are gone. */
function inHistory(
  history: History<LookDraft>,
  now: LookDraft,
  change: (draft: LookDraft) => LookDraft,
): History<LookDraft> {
  const past = history.past.map(change).filter((draft, at, all) => !isSameDraft(draft, all[at + 1] ?? now));
  const future = history.future
    .map(change)
    .filter((draft, at, all) => !isSameDraft(draft, all[at - 1] ?? now));
  return { ...history, now, past, future };
}

type Area = keyof StagedChanges;

function withoutPatches(
  draft: LookDraft,
  isGone: (area: Area, key: string, patch: PendingPatch) => boolean,
): LookDraft {
  const areas = (Object.keys(draft.staged) as Area[]).flatMap((area) => {
    const left = Object.entries(draft.staged[area] ?? {}).filter(([key, patch]) => !isGone(area, key, patch));
    return left.length > 0 ? [[area, Object.fromEntries(left)]] : [];
  });
  return { look: draft.look, staged: Object.fromEntries(areas) };
}

function isSameDraft(a: LookDraft, b: LookDraft): boolean {
  return a.look === b.look && equal(a.staged, b.staged);
}
