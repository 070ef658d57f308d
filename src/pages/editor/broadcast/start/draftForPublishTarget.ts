import { leagueOfLook } from '../../look/leagueDrafts.ts';
import type { PublishTarget } from '../../look/publishTarget.ts';
import type { CustomTheme } from '../../state/look.ts';

/** "forkLeague": a new look from what the league's set-up keeps; "forkLive": from the look on air. */
export type DraftChoice =
  { readonly kind: 'keep' | 'forkLeague' | 'forkLive' } | { readonly kind: 'load'; readonly id: string };

/** Which look is edited from now on, when another league is chosen while one is open. */
export function draftForPublishTarget(
  look: CustomTheme,
  drafts: readonly CustomTheme[],
  target: PublishTarget,
  leagueIds: readonly string[],
): DraftChoice {
  if (target.kind === 'air') return { kind: 'keep' };
  const { id } = target.entry.league;
  const owner = leagueOfLook(look);
  // A look of no league may be the live one's.
  const isFree = owner === null || !leagueIds.includes(owner);
  if (owner === id || (target.kind === 'airAndLeague' && isFree)) return { kind: 'keep' };
  const own = drafts.find((draft) => leagueOfLook(draft) === id);
  if (own) return { kind: 'load', id: own.id };
  return { kind: target.kind === 'league' ? 'forkLeague' : 'forkLive' };
}
