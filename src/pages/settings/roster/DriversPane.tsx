import { RosterSourcesSettings } from './RosterSourcesSettings.tsx';

export function DriversPane() {
  return (
    <div className="set-section">
      <RosterSourcesSettings />
    </div>
  );
}
