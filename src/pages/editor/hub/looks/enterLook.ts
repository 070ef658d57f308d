import { getBridge } from '../../../core/bridge/getBridge.ts';
import { currentThemeState } from '../../../core/theme/pageTheme.ts';
import { loadLeagueSnapshot, noLeagues } from '../../../settings/setups/leagues.ts';
import { readEditedLeague } from '../../../settings/setups/useLeagues.ts';
import { lastPublished, readLastPublished } from '../../look/lastPublished.ts';
import { leagueLookSource } from '../../look/leagueDrafts.ts';
import { openLook } from '../../look/openLook.ts';
import { type PublishTarget, publishTarget } from '../../look/publishTarget.ts';
import { themeArrived } from '../../look/themeArrived.ts';
import { goTo } from '../../state/intent.ts';
import type { ThemeSource } from '../../state/look.ts';
import { routeLookDraft } from './routeLookDraft.ts';

/** Opens the look that the operator works on for this broadcast or league. `scene`: the overlay to begin with. */
export async function enterLook(scene?: string): Promise<boolean> {
  await chooseLook();
  return goTo({ editor: { kind: 'broadcast', ...(scene !== undefined && { scene }) } });
}

/** Opens the built-in overlay in that look, large and with all its settings. */
export async function restyleOverlay(scene: string): Promise<void> {
  const { openPage, showLook } = await import('../../broadcast/scenes/lookView.ts');
  if ((await enterLook(scene)) && openPage(scene)) showLook({ kind: 'pages' });
}

/** Makes that look the open one. */
export async function chooseLook(): Promise<void> {
  const editor = openLook();
  const [leagues] = await Promise.all([
    loadLeagueSnapshot().catch(() => noLeagues),
    themeArrived(),
    editor.reloadLists(),
    readLastPublished(),
  ]);
  const { ready, ...lists } = editor.get().lists;
  // Without the service nothing can be chosen: the open one can still be looked at.
  if (!ready) return;
  const target = publishTarget(leagues, readEditedLeague(leagues));
  const route = routeLookDraft({
    ...lists,
    target,
    live: currentThemeState(),
    open: editor.draft,
    lastPublishedId: lastPublished.get()?.id ?? null,
    leagueSource: await lookOfLeague(target),
    leagueIds: leagues.entries.map(({ league }) => league.id),
  });
  if (route === 'keep') return;
  if ('open' in route) editor.load(route.open);
  else editor.deriveFrom(route.fork);
}

/** What the set-up of a league that isn't live keeps. */
async function lookOfLeague(target: PublishTarget): Promise<ThemeSource | null> {
  if (target.kind !== 'league') return null;
  const setup = await Promise.resolve(getBridge().getSeriesProfile?.(target.entry.profileName)).catch(
    () => null,
  );
  return setup ? leagueLookSource(setup) : null;
}
