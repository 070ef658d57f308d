import { use } from 'react';
import { DataLinkReadOnlySection } from '../control/data-link/DataLinkReadOnly.tsx';
import { useDataLink } from '../control/data-link/useDataLink.ts';
import { lazyPage } from '../core/boot/lazyPage.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Tabs, tabPanel } from '../core/ui/Tabs.tsx';
import { LeagueContext } from './LeagueContext.ts';
import './settingsTexts.ts';

export function LeagueSection() {
  const t = useTranslate();
  const { panes, tab, onTab } = use(LeagueContext);
  const link = useDataLink();
  const shown = panes.find((pane) => pane.tab === tab) ?? panes[0];
  if (!shown) return null;
  const Pane = lazyPage(shown.load);
  return (
    <>
      <Tabs
        id="settings-league"
        label={t('control.settings.nav.league')}
        value={shown.tab}
        tabs={panes.map(({ tab: value }) => ({ value, label: t(`control.settings.league.tab.${value}`) }))}
        onChange={onTab}
      />
      <div {...tabPanel('settings-league')}>
        <DataLinkReadOnlySection section="league" receiver={link !== null}>
          <Pane />
        </DataLinkReadOnlySection>
      </div>
    </>
  );
}
