/*
 * Shows the caution count with buttons to correct it, followed by a note and a check for showing
 * the counter by itself. The count is read from the live data and never changed here: a press
 * sends a difference, and the number moves once the live data does.
 */
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import type { FormRow } from '../kit/rows.ts';
import { pylon } from '../kit/sharedSections.ts';
import './raceState.css';
import './raceStateTexts.ts';

/**
 * CautionCount can be used above its definition because function declarations are hoisted; as a
 * const arrow function it would throw when the module loads.
 */
export const cautionCounterRows: readonly FormRow[] = [
  { kind: 'own', Content: CautionCount },
  { kind: 'note', textKey: 'control.ovf.caution.note' },
  pylon.check('cautionCounterAutoShow', 'control.ovf.caution.autoShow', {
    tipKey: 'control.ovf.caution.autoShowTip',
  }),
];

/** The service counts; a press only corrects it. */
function CautionCount() {
  const t = useTranslate();
  // Before any live data has come the count reads 0, which also disables the minus button, so no
  // press can ask for less than nothing.
  const count = useTopic('liveData', ({ cautionCount }) => cautionCount) ?? 0;
  const correct = (delta: number) => getOverlayHubClient().adjustCaution(delta);
  return (
    <Line label={t('control.ovf.caution.label')}>
      <Button
        icon="minus"
        label={t('control.ovf.caution.minus')}
        disabled={count === 0}
        onClick={() => correct(-1)}
      />
      <output className="rsf-count">{count}</output>
      <Button icon="plus" label={t('control.ovf.caution.plus')} onClick={() => correct(1)} />
    </Line>
  );
}
