import { LeaguePanel } from '../league/LeaguePanel.tsx';
import { RosterSourcesSettings } from './RosterSourcesSettings.tsx';

export function DriversPane() {
  return (
    <div className="set-section">
      <LeaguePanel />
      <RosterSourcesSettings />
    </div>
  );
}
