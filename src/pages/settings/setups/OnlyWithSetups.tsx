import type { ReactNode } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './setupTexts.ts';

/** What is done with saved set-ups. A page in an ordinary browser neither knows nor changes them, and says where to go. */
export function OnlyWithSetups({ children }: { children: ReactNode }) {
  const t = useTranslate();
  if (getBridge().saveSeriesProfile) return children;
  return <p className="ui-section-hint">{t('control.settings.seriesProfiles.elsewhere')}</p>;
}
