/*
 * Starts the stress test with the current preview race and sums up its last run in one line. The
 * line appears only when no test is running and the last run was for the graphic with this id.
 */
import { useId } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useGraphic } from '../../graphic/builder.ts';
import { usePreviewRace } from '../../preview/race/usePreviewRace.ts';
import type { StressTest } from './useStressTest.ts';

/** A race is only needed when the test begins. */
const PERIOD_MS = 2000;

/** Starts the test, and says how it has ended. What breaks stands among the findings. */
export function StressSection({ test }: { test: StressTest }) {
  const t = useTranslate();
  const id = useId();
  // The whole draft is taken, because its identity tells whether the result still holds: the same
  // id but another object means that the graphic has changed since.
  const graphic = useGraphic((draft) => draft);
  const { race } = usePreviewRace(true, PERIOD_MS);
  const { run, running, start } = test;
  return (
    <section className="chk-stress" aria-labelledby={id}>
      <h3 id={id}>{t('control.te.stress.title')}</h3>
      <p className="chk-who">{t('control.te.stress.hint')}</p>
      <div>
        <Button size="s" busy={running} onClick={() => start(race)}>
          {t(running ? 'control.te.stress.running' : 'control.te.stress.run')}
        </Button>
        <span className="chk-who" role="status">
          {!running && run?.graphic.id === graphic.id && outcome(run.graphic === graphic)}
        </span>
      </div>
    </section>
  );

  function outcome(isFresh: boolean): string {
    if (!isFresh) return t('control.te.stress.stale');
    // Comes before the count, so that a failed run without hits isn't reported as clean.
    if (run?.hasFailed) return t('control.te.check.undrawn');
    const count = run?.hits.length ?? 0;
    if (count === 0) return t('control.te.stress.clean');
    return count === 1 ? t('control.te.stress.foundOne') : t('control.te.stress.found', { count });
  }
}
