import { GroupComponent } from '../components/GroupComponent.tsx';
import { GroupsSection } from '../groups/GroupsSection.tsx';

/** The groups of the graphic, each with the component that it is or can become. */
export function GroupsPanel() {
  return <GroupsSection inCard={(group) => <GroupComponent group={group} />} />;
}
