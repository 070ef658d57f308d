/*
 * Puts the theme a look lies on into `LookGroundContext`. The league is worked out from the look,
 * the leagues in the open editor's lists and the theme on air, so a change to one of these can
 * change the ground. `OpenLookGround` does the same for whatever look the editor holds now.
 */
import type { ReactNode } from 'react';
import { useThemeOnAir } from '../../core/theme/useThemeOnAir.ts';
import type { CustomTheme } from '../state/look.ts';
import { useStore } from '../state/store.ts';
import { useLook } from './lookEditor.ts';
import { leagueOf, themeOfLeague } from './lookFor.ts';
import { LookGroundContext } from './lookGround.ts';
import { openLook } from './openLook.ts';

interface Props {
  look: CustomTheme;
  children: ReactNode;
}

/** A look lies over what its own league has: a logo on air is another's. */
export function LookGround({ look, children }: Props) {
  const live = useThemeOnAir();
  const ground = useStore(openLook(), ({ lists: { leagues } }) =>
    themeOfLeague(leagueOf(look, leagues, live), leagues),
  );
  return <LookGroundContext value={ground}>{children}</LookGroundContext>;
}

export function OpenLookGround({ children }: Pick<Props, 'children'>) {
  return <LookGround look={useLook((now) => now)}>{children}</LookGround>;
}
