/*
 * Lets the operator set a graphic to show always, or give its triggers other hold times than
 * designed. Nothing is staged: each control derives a whole new setting from the present one and
 * passes it to onShowWhen, and the result comes back as the showWhen prop. The button back to the
 * design passes null, which clears the mode and the hold times together.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { RaceDayShowWhen } from '#common/domain/scene/customGraphicLive.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { hasSessionTriggers, setShowAlways, setTriggerHold } from '../../overlays/custom/live/showWhen.ts';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { HoldField } from './HoldField.tsx';
import { Part } from './Part.tsx';

interface Props {
  /**
   * Only the triggers are needed, so any object that has them will do.
   */
  graphic: Pick<GraphicDoc, 'triggers'>;
  /** Null: as designed. */
  showWhen: RaceDayShowWhen | null;
  onShowWhen: (showWhen: RaceDayShowWhen | null) => void;
}

/** Whether the graphic waits for its popups, and how long each of them stays. */
export function ShowWhenPart({ graphic, showWhen, onShowWhen }: Props) {
  const t = useTranslate();
  // A design may have no list of triggers; it then counts as empty and no hold fields are drawn. A
  // trigger without a hold time is taken as 0 ms.
  const { triggers = [] } = graphic;
  // While this is true the hold fields are disabled but still show their times, and if a trigger
  // has the scope 'car', a note is added.
  const isAlways = showWhen?.mode === 'always';
  return (
    <Part title={t('control.raceDay.board.showWhen.title')}>
      {hasSessionTriggers(graphic) && (
        <Check checked={isAlways} onChange={(on) => onShowWhen(setShowAlways(showWhen, on))}>
          {t('control.raceDay.board.showWhen.always')}
        </Check>
      )}
      {isAlways && triggers.some(({ scope }) => scope === 'car') && (
        <p className="form-note">{t('control.raceDay.board.showWhen.carEvents')}</p>
      )}
      {triggers.map(({ id, holdMs = 0 }) => (
        <HoldField
          key={id}
          label={t('control.raceDay.board.showWhen.hold', { name: triggerName(id) })}
          designMs={holdMs}
          ownMs={showWhen?.holdMs?.[id]}
          disabled={isAlways}
          onCommit={(ms) => onShowWhen(setTriggerHold(showWhen, id, ms))}
        />
      ))}
      {showWhen && (
        <Button kind="quiet" icon="arrow-back-up" onClick={() => onShowWhen(null)}>
          {t('control.raceDay.board.showWhen.useDesign')}
        </Button>
      )}
    </Part>
  );
}
