import type { ReactNode } from 'react';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { useEditedLeague, useLeagues } from '../../settings/setups/useLeagues.ts';
import { themeOfLeague } from './lookFor.ts';
import { LookGroundContext } from './lookGround.ts';

/** Drawings that belong to no look show the league whose design is worked on: its name, logo, colours and fonts. */
export function InEditedLeague({ children }: { children: ReactNode }) {
  const leagues = useLeagues();
  const [edited] = useEditedLeague(leagues);
  const theme = themeOfLeague(edited, leagues);
  return (
    <LookGroundContext value={theme}>
      <ThemeStateContext value={theme}>{children}</ThemeStateContext>
    </LookGroundContext>
  );
}
