import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { type StepNote, useSteps } from '../../../settings/roster/useSteps.ts';

/** What is done with set-ups, one step at a time, and what became of the last. */
export function useSetupSteps() {
  const t = useTranslate();
  const { note, running, run } = useSteps();
  const failed = (): StepNote => ({ ok: false, text: t('control.jask.league.failed') });
  return {
    note,
    isBusy: running !== null,
    failed,
    run: (step: () => Promise<StepNote | null>) => void run('setup', step, () => failed().text),
    /** Of a step that tells only whether it worked. */
    outcome: (worked: boolean, text: string): StepNote => (worked ? { ok: true, text } : failed()),
  };
}
