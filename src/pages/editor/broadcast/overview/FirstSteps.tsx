/*
 * Shows a checklist of what has been done to the current look, until the operator closes it.
 * `firstSteps` works out the steps from the look on each render, so nothing about progress is
 * stored; only the closing is, through `useStoredState`. `useGuidanceSlot` has the last word on
 * whether the list appears.
 */
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useThemeOnAir } from '../../../core/theme/useThemeOnAir.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useLook } from '../../look/lookEditor.ts';
import { useGuidanceSlot } from '../../state/guidance.ts';
import { showLook } from '../scenes/lookView.ts';
import { firstSteps } from './firstStepsOf.ts';
import '../broadcastTexts.ts';

/**
 * Anything but '1' counts as not closed, including null when nothing has been stored yet.
 */
const readFlag = (stored: string | null) => stored === '1';
const writeFlag = (isSet: boolean) => (isSet ? '1' : '');

/** What makes a look one's own, with what is done of it. Gone for good once it is closed. */
export function FirstSteps() {
  const t = useTranslate();
  const look = useLook((now) => now);
  // The theme around it is the look itself.
  const onAirId = useThemeOnAir().customThemeId;
  // The stored value is read and written by the two functions above, which have to stay each
  // other's inverse. Another key would bring the list back for those who closed it.
  const [isDismissed, dismiss] = useStoredState('qor.look.firstSteps.v1', readFlag, writeFlag);
  // The slot is asked for on every render, with false once the list is closed, because a hook must
  // not be skipped. The early return may only come after the last hook.
  if (!useGuidanceSlot('checklist', !isDismissed)) return null;
  // The last step counts as done only while this very look is the one on air, so it can become
  // undone when another is put there.
  const steps = firstSteps(look, onAirId === look.id);
  const done = steps.filter(({ isDone }) => isDone).length;
  return (
    <section className="ov-steps" aria-label={t('control.te.checklist.title')}>
      <header>
        <b>{t('control.te.checklist.title')}</b>
        <span>{t('control.te.checklist.progress', { done, total: steps.length })}</span>
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.te.checklist.dismiss')}
          onClick={() => dismiss(true)}
        />
      </header>
      <ol>
        {steps.map(({ id, isDone }) => (
          <li key={id} className={isDone ? 'done' : ''}>
            <Icon name={isDone ? 'check' : 'circle'} />
            {t(`control.te.checklist.${id}`)}
            {isDone && <span className="ui-unseen">{t('control.te.checklist.isDone')}</span>}
          </li>
        ))}
      </ol>
      <Button size="s" onClick={() => showLook({ page: null })}>
        {t('control.te.checklist.review')}
      </Button>
    </section>
  );
}
