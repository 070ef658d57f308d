import type { ReactNode } from 'react';
import { DataLinkReadOnlyBlock } from '../../control/data-link/DataLinkReadOnly.tsx';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './setupTexts.ts';

/**
 * What is done with saved set-ups. A page in an ordinary browser neither knows nor changes them, and says where to go; so
 * does a machine that shows another one's race: a set-up's drivers and standings would not come with its look.
 */
export function OnlyWithSetups({ children }: { children: ReactNode }) {
  const t = useTranslate();
  const isLinked = useDataLink() !== null;
  if (isLinked)
    return (
      <DataLinkReadOnlyBlock receiver banner>
        {null}
      </DataLinkReadOnlyBlock>
    );
  if (getBridge().saveSeriesProfile) return children;
  return <p className="ui-section-hint">{t('control.settings.seriesProfiles.elsewhere')}</p>;
}
