import { docLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './ruleTexts.ts';

/** The last change found no room. */
export function FullNote() {
  const t = useTranslate();
  return (
    <p className="rul-note warn" role="alert">
      {t('control.studio.rules.liveDataFull', { max: docLimits.bindings })}
    </p>
  );
}

/** Every layer of the graphic would have had to wait for it. */
export function GraphicFullNote() {
  const t = useTranslate();
  return (
    <p className="rul-note warn" role="alert">
      {t('control.studio.showWhen.full', { max: docLimits.bindings })}
    </p>
  );
}
