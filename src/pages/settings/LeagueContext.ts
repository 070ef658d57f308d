import { type ComponentType, createContext } from 'react';

export type LeagueTab = 'drivers' | 'classes' | 'schedule' | 'championship' | 'yazrek';

export interface LeagueTabs {
  /** In their order. */
  readonly panes: readonly { readonly tab: LeagueTab; readonly load: () => Promise<ComponentType> }[];
  readonly tab: LeagueTab;
  readonly onTab: (tab: LeagueTab) => void;
}

/** The tabs of the section "league": other pages ask for them too. */
export const LeagueContext = createContext<LeagueTabs>({ panes: [], tab: 'drivers', onTab: () => {} });
