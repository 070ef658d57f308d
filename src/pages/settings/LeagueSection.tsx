/*
 * Shows the league's tabs and loads the chosen pane. Which tab is chosen lives in `LeagueContext`,
 * so a click only calls `onTab` and the new tab comes back through the context. While a data link
 * exists, the tabs can still be changed, but only the shared ones get their pane.
 */
import { use } from 'react';
import { DataLinkReadOnlySection } from '../control/data-link/DataLinkReadOnly.tsx';
import { useDataLink } from '../core/bridge/useDataLink.ts';
import { lazyPage } from '../core/page/lazyPage.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Tabs, tabPanel } from '../core/ui/Tabs.tsx';
import { LeagueContext, type LeagueTab } from './LeagueContext.ts';
import './settingsTexts.ts';

/** What a machine that shares its race sends along. The other tabs read this one's own league, which doesn't count then. */
const sharedTabs: readonly LeagueTab[] = ['classes', 'schedule'];

export function LeagueSection() {
  const t = useTranslate();
  const { panes, tab, onTab } = use(LeagueContext);
  const link = useDataLink();
  // An unknown tab falls back to the first pane, and `shown.tab` is then marked as chosen; with no
  // panes the section stays empty.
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
          {(link === null || sharedTabs.includes(shown.tab)) && <Pane />}
        </DataLinkReadOnlySection>
      </div>
    </>
  );
}
