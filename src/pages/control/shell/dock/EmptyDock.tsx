/*
 * Fills the dock while no panel is open, and offers the menu of AddPanelButton, which works on the
 * whole dock through containerApi, as the way back.
 */
import type { IWatermarkPanelProps } from 'dockview-react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Empty } from '../../../core/ui/Empty.tsx';
import { AddPanelButton } from './AddPanelButton.tsx';
import '../shellTexts.ts';

export function EmptyDock({ containerApi }: IWatermarkPanelProps) {
  const t = useTranslate();
  return (
    <Empty
      icon="layout-dashboard"
      fact={t('control.dock.empty')}
      action={<AddPanelButton api={containerApi}>{t('control.dock.arrange')}</AddPanelButton>}
    >
      {t('control.dock.emptyBody')}
    </Empty>
  );
}
