/*
 * Puts the driver table into a dock panel, with the line about hidden cars as its foot.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Panel } from '../../../core/ui/Panel.tsx';
import { DriverTable } from './DriverTable.tsx';
import { HiddenCars } from './HiddenCars.tsx';

export function LiveTimingPanel() {
  const t = useTranslate();
  return (
    <Panel id="live-timing" foot={<HiddenCars />}>
      <DriverTable label={t('control.dock.panel.liveTiming')} />
    </Panel>
  );
}
