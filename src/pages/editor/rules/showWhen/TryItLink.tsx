/*
 * Offers a key that moves the canvas to a moment at which a condition holds, and says what kind of
 * target that is: a popup, a moment of the race or a scenario. `tryItTarget` searches while
 * rendering, to decide what is shown, and once more on the click, to start from the race as it is
 * then.
 */
import { useMemo } from 'react';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { shownRace } from '../../graphic/shownRace.ts';
import { useStaging } from '../../preview/race/usePreviewRace.ts';
import { useRowHolder } from '../../style/useRowList.ts';
import { useTriggers } from '../../values/useTriggers.ts';
import type { CarMode } from './choices.ts';
import { tryItTarget } from './tryItTarget.ts';
import { tryOnCanvas } from './tryOnCanvas.ts';
import '../../preview/previewTexts.ts';

interface Props {
  condition: VisibilityCondition | undefined;
  car: CarMode;
}

/** Takes the canvas to a moment at which the condition holds. */
export function TryItLink({ condition, car }: Props) {
  const t = useTranslate();
  const triggers = useTriggers();
  // Undo brings the same words back as another record.
  const written = JSON.stringify(condition);
  const stage = useStaging();
  const holder = useRowHolder();
  // The list counts only where the car is that of a row; elsewhere the holder is left out.
  const list = car === 'row' ? holder : undefined;
  // With no race on the canvas yet, the search starts from the normal scenario.
  const find = () =>
    tryItTarget(condition, {
      stage,
      now: shownRace.get() ?? stage({ scenario: 'normal', clockMs: null }),
      list,
    });
  // Keyed by the text of the condition, so an equal record doesn't repeat the search. The race is
  // no key either: its progress alone starts no new one.
  const target = useMemo(find, [written, list, stage]);
  if (!condition || condition.all.length === 0) return null;
  if (!target) return <p className="ui-section-hint">{t('control.studio.showWhen.tryNone')}</p>;
  const trigger = target.kind === 'popup' ? triggers.find(({ id }) => id === target.triggerId) : undefined;
  // A popup whose trigger isn't listed can't be set off, so no key is offered.
  if (target.kind === 'popup' && !trigger) return null;
  return (
    <p className="rul-try">
      <Button
        size="s"
        icon="player-play"
        title={t('control.studio.showWhen.tryTitle')}
        // The race has gone on since.
        onClick={() => tryOnCanvas(find() ?? target, trigger)}
      >
        {t('control.studio.showWhen.try')}
      </Button>
      <span>
        {target.kind === 'popup' && t('control.studio.showWhen.tryPopup')}
        {target.kind === 'moment' && t('control.studio.showWhen.tryMoment', { name: t(target.labelKey) })}
        {target.kind === 'scenario' && t('control.studio.showWhen.tryScenario', { name: t(target.labelKey) })}
      </span>
    </p>
  );
}
