/*
 * Keeps the open look in step with the chosen league. An effect waits until the lists and, for a
 * league that isn't live, its set-up are there; draftForPublishTarget then decides whether to keep
 * the look, load a draft or derive a new one.
 */
import { useEffect, useEffectEvent } from 'react';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { currentThemeState } from '../../../core/theme/pageTheme.ts';
import { useLeagues } from '../../../settings/setups/useLeagues.ts';
import { leagueLookSource } from '../../look/leagueDrafts.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { useLeagueSetup, usePublishTarget } from '../../look/publishTarget.ts';
import { draftForPublishTarget } from './draftForPublishTarget.ts';

/** Opens the look of the league that is chosen, so that no league gets the look of another. */
export function useLookOfLeague(): void {
  const editor = useLookEditor();
  const { entries } = useLeagues();
  const target = usePublishTarget();
  const setup = useLeagueSetup(target);
  const isReady = useLook((_, { lists }) => lists.ready);
  // An effect event sees the newest lists, set-up and draft without being a dependency, so editing
  // the look doesn't set off another choice.
  const follow = useEffectEvent(() => {
    if (!target) return;
    const { drafts, saved } = editor.get().lists;
    const leagueIds = entries.map(({ league }) => league.id);
    const choice = draftForPublishTarget(editor.draft, drafts, target, leagueIds);
    if (choice.kind === 'load') return editor.load(choice.id);
    if (choice.kind === 'forkLeague') {
      const source = setup && leagueLookSource(setup);
      if (source) editor.deriveFrom(source);
      return;
    }
    if (choice.kind === 'keep') return;
    const { customThemeId, themeId } = currentThemeState();
    // A fork from what is on air loads the saved look if there is one, and otherwise derives from
    // the built-in theme.
    if (saved.some(({ id }) => id === customThemeId)) return editor.load(customThemeId);
    const base = findTheme(themeId);
    if (base) editor.deriveFrom({ kind: 'builtin', id: base.id, name: base.name });
  });
  // A string such as 'league:cup' stays equal when the target is a new object for the same league,
  // so the effect doesn't run again. For 'air' it is null and nothing is followed.
  const aim = target && target.kind !== 'air' ? `${target.kind}:${target.entry.league.id}` : null;
  // A league that isn't live tells first what it has.
  const isKnown = isReady && (target?.kind !== 'league' || setup !== null);
  useEffect(() => {
    if (aim !== null && isKnown) follow();
  }, [aim, isKnown]);
}
