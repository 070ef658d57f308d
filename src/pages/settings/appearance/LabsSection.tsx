/*
 * Shows switches for what is on trial, each bound to its flag by a hook. Without an old editor to
 * go back to there is nothing to choose, and an empty note takes their place. The row for engine
 * faults stands in both cases.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { useHoverPreview } from '../../core/windows/hoverPreview.ts';
import { hasOldEditor, useNewStudioFlag } from '../../core/windows/newStudio.ts';
import { EngineFaultsRow } from '../../forms/qualifying/EngineFaultsRow.tsx';
import './appearanceTexts.ts';
import './appearance.css';

/** What is on trial, to be switched off by who prefers the old way. */
export function LabsSection() {
  const t = useTranslate();
  const [hasStudio, setStudio] = useNewStudioFlag();
  const [previews, setPreviews] = useHoverPreview();
  // Has to stay below the hooks, which React needs in the same order on each render.
  if (!hasOldEditor) {
    return (
      <div className="set-section">
        <Empty icon="bulb" fact={t('control.labs.nothing')} />
        <EngineFaultsRow />
      </div>
    );
  }
  // The switch for previews shows only while the studio is on. Switching the studio off hides it
  // but does not touch its flag here.
  return (
    <div className="set-section">
      <p className="app-note">{t('control.labs.intro')}</p>
      <Line size="l" label={t('control.labs.studio.label')} hint={t('control.labs.studio.hint')}>
        <Toggle on={hasStudio} onChange={setStudio} />
      </Line>
      {hasStudio && (
        <Line
          size="l"
          label={t('control.labs.hoverPreview.label')}
          hint={t('control.labs.hoverPreview.hint')}
        >
          <Toggle on={previews} onChange={setPreviews} />
        </Line>
      )}
      <EngineFaultsRow />
    </div>
  );
}
