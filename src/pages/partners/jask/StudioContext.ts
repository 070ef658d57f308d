import { createContext, use } from 'react';
import type { LeagueSetups } from '../../settings/setups/useLeagueSetups.ts';
import type { StudioSectionId } from './studioSections.ts';

interface Studio {
  readonly setups: LeagueSetups;
  /** It stands in a window of its own. */
  readonly isPopout: boolean;
  /** Shows a section. A window that had one section alone becomes the whole studio. */
  readonly open: (section: StudioSectionId) => void;
  /** Whether there is anything to show in it. */
  readonly has: (section: StudioSectionId) => boolean;
  /** The programme beside the section; null where there is no room for it. */
  readonly dock: { readonly isOpen: boolean; readonly show: () => void } | null;
  /** The preview has the whole page, without what else the studio shows; null where there is nothing else. */
  readonly fill: { readonly isOn: boolean; readonly set: (on: boolean) => void } | null;
}

export const StudioContext = createContext<Studio | null>(null);

/** For everything that stands in the studio. */
export function useStudio(): Studio {
  const studio = use(StudioContext);
  if (!studio) throw new Error('Only inside the Jask studio');
  return studio;
}
