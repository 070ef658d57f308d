import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { DriverTable } from './DriverTable.tsx';

export function LiveTimingPanel() {
  const t = useTranslate();
  return (
    <div className="ui-pane">
      <div className="ui-pane-body">
        <DriverTable label={t('control.dock.panel.liveTiming')} />
      </div>
    </div>
  );
}
