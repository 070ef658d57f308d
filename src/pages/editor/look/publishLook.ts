// Publishes the open look: on air, into the set-up of a league that isn't live, or both.
import equal from 'fast-deep-equal';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { customThemeChange } from '#common/domain/themes/themeChanges.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';
import { type LeagueEntry, publishToLeague } from '../../settings/setups/leagues.ts';
import { waitForLook } from '../../settings/setups/liveLook.ts';
import { markLoaded, readLiveState } from '../../settings/setups/liveState.ts';
import { editorApi } from '../api/editorApi.ts';
import type { CustomTheme } from '../state/look.ts';
import { noteLastPublished } from './lastPublished.ts';
import type { LookEditor, PublishFailure } from './lookEditor.ts';
import { publishReferencedDrafts } from './publishReferenced.ts';
import type { PublishTarget } from './publishTarget.ts';
import { stagedPatch } from './staged.ts';

export interface LookPublished {
  /** Why the look itself didn't get there, as a code; null: it did. */
  readonly error: string | null;
  /** Graphics that stay as viewers have them. */
  readonly graphics: readonly PublishFailure[];
  /** The look is on air, but the set-up of its league could not be written: why. */
  readonly setupError: string | null;
}

/** `setup`: what the league has now, where the look is for one that isn't live. */
export async function publishLook(
  editor: LookEditor,
  target: PublishTarget,
  setup: SeriesProfile | null,
): Promise<LookPublished> {
  const saved = await editor.saveNewest();
  if (!saved.ok) return failed(saved.error);
  if (target.kind !== 'league') return goOnAir(editor, target);
  return setup ? giveToLeague(editor, target.entry, setup) : failed('error');
}

const failed = (error: string): LookPublished => ({ error, graphics: [], setupError: null });

async function giveToLeague(
  editor: LookEditor,
  entry: LeagueEntry,
  setup: SeriesProfile,
): Promise<LookPublished> {
  const look = editor.draft;
  // Only that keeps a version to go back to.
  const kept = await editorApi.saveTheme(look);
  if (!kept.ok) return failed(kept.error);
  const graphics = await publishReferencedDrafts(look);
  const theme = lookOver(setup.theme, look);
  const error = await writeSetup(entry, theme, withVariants({}, theme));
  void editor.reloadLists();
  return { error, graphics, setupError: null };
}

async function goOnAir(
  editor: LookEditor,
  target: Exclude<PublishTarget, { kind: 'league' }>,
): Promise<LookPublished> {
  const look = editor.draft;
  const theme = lookOver(currentThemeState(), look);
  const waiting = stagedPatch(getSceneStore().read(), editor.get().history.now.staged);
  const before = target.kind === 'air' ? null : await readLiveState().catch(() => null);
  const failures = await editor.applyLive();
  const own = failures.find(({ docId }) => docId === look.id);
  if (own) return failed(own.error);
  void noteLastPublished(look);
  if (target.kind === 'air') return { error: null, graphics: failures, setupError: null };
  // The league has them from now on, too: else its next loading would bring back the old ones.
  const changes = withVariants(waiting, theme);
  const setupError = await writeSetup(target.entry, theme, changes);
  const { profileName } = target.entry;
  if (setupError === null && before?.state === 'saved' && before.loaded?.name === profileName) {
    await noteAsSaved(profileName, look, changes);
  }
  return { error: null, graphics: failures, setupError };
}

/** The set-up has all that viewers have, as before: nobody is to be asked for changes that aren't there. */
async function noteAsSaved(profileName: string, look: CustomTheme, changes: ScenePatch): Promise<void> {
  const shown = await waitForLook(
    ({ theme, sceneConfig }) =>
      theme.customThemeId === look.id &&
      equal(applyThemePatch(theme, customThemeChange(theme, look)), theme) &&
      mergeSceneConfig(sceneConfig, changes) === sceneConfig,
  );
  if (shown) await markLoaded(profileName, shown).then(() => announceChange('setup'));
}

/** The styles of built-in graphics, which the service takes from a theme on air by itself. */
function withVariants(patch: ScenePatch, { sceneVariants }: ThemeState): ScenePatch {
  const sections = Object.entries(sceneVariantPatch(sceneVariants)).map(([section, fields]) => [
    section,
    Object.assign({}, fields, (patch as Record<string, unknown>)[section]),
  ]);
  return { ...patch, ...Object.fromEntries(sections) };
}

/** What the look empties is named as empty: a set-up keeps what a theme doesn't speak of. */
function lookOver(before: ThemeState, look: CustomTheme): ThemeState {
  const theme = applyThemePatch(before, customThemeChange(before, look));
  const emptied = Object.entries(look.brand ?? {}).flatMap(([member, value]) =>
    member !== 'focusTeam' && (value === null || value === '') ? [[member, '']] : [],
  );
  return { ...theme, brand: { ...theme.brand, ...Object.fromEntries(emptied) } };
}

async function writeSetup(...change: Parameters<typeof publishToLeague>): Promise<string | null> {
  try {
    const answer = await publishToLeague(...change);
    return answer.ok ? null : answer.error;
  } catch (error) {
    return error instanceof Error && error.message ? error.message : 'error';
  }
}
