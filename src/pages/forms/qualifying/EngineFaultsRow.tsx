/*
 * Takes the number of restarts of the hot-lap caller from the live topic and shows it as a
 * settings line, marked as a warning above zero.
 */
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import '../kit/form.css';
import './qualifyingFormTexts.ts';

/** How often the caller of hot laps had to begin anew in this session. */
export function useCallerResets(): number {
  // Missing faults count as 0, so users of the hook can compare numbers without a check for
  // undefined.
  return useTopic('showcaller', ({ faults }) => faults?.resets) ?? 0;
}

export function EngineFaultsRow() {
  const t = useTranslate();
  const resets = useCallerResets();
  // Picks the ending of the text key: 0 gives 'none', 1 gives 'one', 3 gives 'other'.
  const count = resets === 0 ? 'none' : resets === 1 ? 'one' : 'other';
  return (
    <Line
      size="l"
      label={t('control.settings.engineFaults.label')}
      hint={t('control.settings.engineFaults.hint')}
    >
      <span className={resets > 0 ? 'form-note warn' : 'form-note'}>
        {t(`control.settings.engineFaults.${count}`, { n: resets })}
      </span>
    </Line>
  );
}
