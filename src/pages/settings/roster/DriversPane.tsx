/*
 * Stacks the link to the setups, the league panel and the roster sources in one settings section.
 */
import { LeaguePanel } from '../league/LeaguePanel.tsx';
import { SetupsLink } from '../setups/SetupsLink.tsx';
import { RosterSourcesSettings } from './RosterSourcesSettings.tsx';

export function DriversPane() {
  return (
    <div className="set-section">
      <SetupsLink />
      <LeaguePanel />
      <RosterSourcesSettings />
    </div>
  );
}
