// What further subjects bring to the home. A piece shows as soon as its line stands here.
import type { ComponentType } from 'react';

type Load = () => Promise<ComponentType>;

interface HubParts {
  /** Above the search of the first page: the set-up of a league's look, to begin or to go on with. */
  readonly setup?: Load;
  /** On the first page, below the designs: what can be learnt by doing. */
  readonly missions?: Load;
  /** At the right of the first page. */
  readonly leagues?: Load;
  /** At the foot of the navigation: the league whose design is edited, and the way to the classic editors. */
  readonly navFoot?: Load;
  /** Below it: for those who prefer the editors without a home. */
  readonly classic?: Load;
}

// biome-ignore format: one piece a line
export const hubParts: HubParts = {
  classic: () => import('./UseClassic.tsx').then((m) => m.UseClassic),
  missions: () => import('./learn/HomeMissions.tsx').then((m) => m.HomeMissions),
  setup: () => import('./pages/setup/SetupOffer.tsx').then((m) => m.SetupOffer),
  leagues: () => import('./pages/leagues/LeaguePanel.tsx').then((m) => m.LeaguePanel),
  navFoot: () => import('./pages/leagues/LeagueSwitcher.tsx').then((m) => m.LeagueSwitcher),
};
