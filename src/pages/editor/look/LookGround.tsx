import type { ReactNode } from 'react';
import { LookGroundContext } from './lookGround.ts';
import { useLeagueSetup, usePublishTarget } from './publishTarget.ts';

/** The open look lies over what its league has: the set-up, while it isn't live. */
export function LookGround({ children }: { children: ReactNode }) {
  const setup = useLeagueSetup(usePublishTarget());
  return <LookGroundContext value={setup?.theme ?? null}>{children}</LookGroundContext>;
}
