// Which look opens when somebody asks for "the look": the one that he works on for this broadcast, or for the league
// whose design he edits.
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { leagueOfLook } from '../../look/leagueDrafts.ts';
import type { PublishTarget } from '../../look/publishTarget.ts';
import type { BundleTheme, CustomTheme, ThemeSource } from '../../state/look.ts';

/** "keep": the open one stays. */
export type LookRoute = 'keep' | { readonly open: string } | { readonly fork: ThemeSource };

export interface LookSituation {
  /** On air. */
  readonly live: Pick<ThemeState, 'themeId' | 'customThemeId'>;
  readonly open: CustomTheme;
  readonly drafts: readonly CustomTheme[];
  readonly saved: readonly CustomTheme[];
  readonly bundled: readonly BundleTheme[];
  readonly lastPublishedId: string | null;
  readonly target: PublishTarget;
  /** What the set-up of the league has, when that isn't live. */
  readonly leagueSource: ThemeSource | null;
  readonly leagueIds: readonly string[];
}

export function routeLookDraft(situation: LookSituation): LookRoute {
  const { open, drafts, target, leagueSource } = situation;
  const isStored = drafts.some(({ id }) => id === open.id);
  const candidates = [...(isStored ? [open] : []), ...drafts.filter(({ id }) => id !== open.id)];
  if (target.kind === 'league') {
    const { id } = target.entry.league;
    const ofLeague = [open, ...candidates].find((look) => leagueOfLook(look) === id);
    if (ofLeague) return to(ofLeague, open);
    return leagueSource ? { fork: leagueSource } : 'keep';
  }
  const chosen = workedOn(candidates, situation);
  if (chosen) return to(chosen, open);
  // Nothing is stored of a look that is only looked at.
  return !isStored && isFrom(open, situation.live) ? 'keep' : liveLook(situation);
}

const to = ({ id }: CustomTheme, open: CustomTheme): LookRoute => (id === open.id ? 'keep' : { open: id });

/** The look on air itself, or the copy of it that was changed last. */
function workedOn(candidates: readonly CustomTheme[], situation: LookSituation): CustomTheme | undefined {
  const { live, lastPublishedId, target, leagueIds } = situation;
  const liveLeague = target.kind === 'airAndLeague' ? target.entry.league.id : null;
  const isOfLeague = (look: CustomTheme) => liveLeague !== null && leagueOfLook(look) === liveLeague;
  const isForeign = (look: CustomTheme) => {
    const league = leagueOfLook(look);
    return league !== null && league !== liveLeague && leagueIds.includes(league);
  };
  const own = candidates.filter((look) => !isForeign(look));
  const copies = own
    .filter(({ id }) => id !== live.customThemeId && id !== lastPublishedId)
    .filter((look) => isFrom(look, live) || isOfLeague(look))
    .toSorted((a, b) => savedAt(b).localeCompare(savedAt(a)));
  const onAir = live.customThemeId ? own.find(({ id }) => id === live.customThemeId) : undefined;
  if (!onAir) return copies[0];
  // A copy for another evening doesn't take its place; what the league works on does.
  return copies.find((copy) => isOfLeague(copy) && savedAt(copy) > savedAt(onAir)) ?? onAir;
}

function isFrom({ derivedFrom }: CustomTheme, { themeId, customThemeId }: LookSituation['live']): boolean {
  if (!derivedFrom) return false;
  return customThemeId
    ? derivedFrom.kind !== 'builtin' && derivedFrom.sourceId === customThemeId
    : derivedFrom.kind === 'builtin' && derivedFrom.sourceId === themeId;
}

/** One of the operator's own opens itself, not a copy. */
function liveLook({ live, saved, bundled }: LookSituation): LookRoute {
  const { themeId, customThemeId } = live;
  if (saved.some(({ id }) => id === customThemeId)) return { open: customThemeId };
  const delivered = bundled.find(({ theme }) => theme.id === customThemeId);
  if (delivered) return { fork: { kind: 'bundle', ...delivered } };
  const base = findTheme(themeId);
  return base ? { fork: { kind: 'builtin', id: base.id, name: base.name } } : 'keep';
}

const savedAt = ({ updatedAt = '' }: CustomTheme) => updatedAt;
