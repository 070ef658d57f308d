import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ConfirmAnswer, ConfirmCheck } from '#common/domain/bridge/league.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { confirmOutcome, type LastResultState, lastResultState, mayConfirm } from './lastResult.ts';
import { announceLastResult, onLastResultConfirmed } from './lastResultConfirmed.ts';
import type { SubmittedResult } from './submittedResult.ts';

const unanswered: ConfirmCheck = { canConfirm: false, reason: 'failed', blockers: [] };

/** What was confirmed here, or in another part of this window. */
interface Done {
  readonly as: 'confirmed' | 'probablyConfirmed';
  readonly at: number;
}
interface Refusal {
  readonly text: string;
  readonly canRetry: boolean;
  /** What it follows from, where the league said why. */
  readonly check?: ConfirmCheck | undefined;
}

export interface LastResult {
  readonly state: LastResultState;
  readonly check: ConfirmCheck | null;
  readonly refusal: Refusal | null;
  /** There is something to press. */
  readonly isOffered: boolean;
  /** When it was confirmed, by the wall clock. */
  readonly confirmedAt: number | null;
  /** What the operator reads before his yes; null while he isn't asked. */
  readonly dialog: { readonly check: ConfirmCheck; readonly isStale: boolean } | null;
  ask(): void;
  close(): void;
  confirm(): Promise<void>;
}

/** Of one finish: for another one the component begins anew. */
export function useLastResultConfirm(
  championshipId: string,
  { resultSetId, autoConfirm }: SubmittedResult,
  lastSyncAt: number | null,
): LastResult {
  const t = useTranslate();
  const [check, setCheck] = useState<ConfirmCheck | null>(null);
  const [done, setDone] = useState<Done | null>(null);
  const [refused, setRefusal] = useState<Refusal | null>(null);
  const [dialog, setDialog] = useState<LastResult['dialog']>(null);
  const [isBusy, setBusy] = useState(false);
  const asked = useRef(0);
  const isRunning = useRef(false);

  const look = useEffectEvent(async () => {
    const turn = ++asked.current;
    const answer = await getBridge()
      .leagueResultConfirmCheck?.(championshipId)
      .catch(() => unanswered);
    if (turn === asked.current) setCheck(answer ?? unanswered);
  });
  useEffect(() => void look(), [lastSyncAt]);
  const hear = useEffectEvent((confirmed: { resultSetId: string; at: number }) => {
    if (confirmed.resultSetId !== resultSetId) return;
    setDone({ as: 'confirmed', at: confirmed.at });
    void look();
  });
  useEffect(() => onLastResultConfirmed((confirmed) => hear(confirmed)), []);

  // Once it is read, a newer word of the league counts: he may have signed in since.
  const refusal = !dialog && refused?.check && refused.check !== check ? null : refused;
  const seen = lastResultState(check, resultSetId);
  const isHolder = useIsHolder(championshipId, seen === 'reviewed' && autoConfirm === 'pending');

  const state = (): LastResultState => {
    if (isBusy) return 'confirming';
    if (done) return done.as;
    if (refusal) return 'refused';
    if (autoConfirm === 'confirmed' && (seen === 'loading' || seen === 'reviewed')) return 'autoConfirmed';
    return seen === 'reviewed' && isHolder ? 'autoConfirmed' : seen;
  };
  const isAllowed = mayConfirm(check, resultSetId);

  const confirm = async () => {
    const shown = dialog?.check;
    if (isRunning.current || !shown || !mayConfirm(shown, resultSetId)) return;
    isRunning.current = true;
    setBusy(true);
    setRefusal(null);
    const startedAt = Date.now();
    const failed: ConfirmAnswer = { ok: false, reason: 'failed' };
    const answer =
      (await getBridge()
        .leagueResultConfirm?.(championshipId, shown.scoringSeq ?? 0, resultSetId)
        .catch(() => failed)) ?? failed;
    isRunning.current = false;
    setBusy(false);
    const outcome = confirmOutcome(t, answer, resultSetId);
    if (outcome.check) {
      // An answer to an earlier question is older.
      asked.current += 1;
      setCheck(outcome.check);
    }
    if (outcome.as) {
      // The standings that came with it are as new as it is.
      const at = answer.ok && answer.synced ? startedAt : Date.now();
      setDone({ as: outcome.as, at });
      setDialog(null);
      if (outcome.as === 'confirmed') announceLastResult({ championshipId, resultSetId, at });
      return;
    }
    if (outcome.refusal) {
      const { refusal: text, canRetry = false, check: of } = outcome;
      setRefusal({ text, canRetry, check: of });
    }
    const next = outcome.check?.summary ? outcome.check : shown;
    setDialog((open) => open && { check: next, isStale: outcome.isStale === true });
  };

  return {
    check,
    refusal,
    dialog,
    confirm,
    state: state(),
    isOffered: isBusy || (!done && isAllowed && (!refusal || refusal.canRetry)),
    confirmedAt: done?.at ?? null,
    ask: () => check?.summary && setDialog({ check, isStale: false }),
    close: () => !isRunning.current && setDialog(null),
  };
}

/** Whether it was this machine that confirmed by itself; asked only where it matters. */
function useIsHolder(championshipId: string, matters: boolean): boolean {
  const [isHolder, setHolder] = useState(false);
  useEffect(() => {
    setHolder(false);
    if (!matters) return;
    let isGone = false;
    getBridge()
      .leagueAutoConfirmGet?.(championshipId)
      .then(
        (answer) => !isGone && setHolder(answer.ok && answer.info.holder?.thisMachine === true),
        () => {},
      );
    return () => {
      isGone = true;
    };
  }, [championshipId, matters]);
  return isHolder;
}
