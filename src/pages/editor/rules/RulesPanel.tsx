import { RulesSection } from './looks/RulesSection.tsx';
import { ShowWhenSection } from './ShowWhenSection.tsx';

/** What the selected element does by itself: when it shows, and how it looks while something is so in the race. */
export function RulesPanel() {
  return (
    <>
      <ShowWhenSection />
      <RulesSection />
    </>
  );
}
