/*
 * Builds the league part for the hosted backend out of driver profiles, race control templates and
 * league actions. It publishes some of its functions on the shared `links` for other parts, and
 * `register` answers pages' requests for leagues, the operator's own profile and the templates.
 * Actions that can change a league send the driver profiles back to be revalidated, and a change
 * of account does the same and lets the templates be asked for again. The runtime arrives only
 * through `start`; until then whatever depends on it falls back to a default or does nothing.
 */
import type { AccountBridge } from '#common/domain/bridge/account.ts';
import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import type { ReportBridge } from '#common/domain/bridge/reports.ts';
import { stewardWords } from '#common/domain/league/stewardTemplates.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { asName, asText } from '../../shell/bridge/arguments.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { openDriverProfiles } from '../profiles/driverProfileResolver.ts';
import { findHeadshotFile } from '../profiles/headshots.ts';
import { createLeagueActions } from './leagueActions.ts';
import { fetchLeagues } from './leagueList.ts';
import { getOwnProfile, saveOwnProfile } from './ownProfile.ts';
import { createRaceControlTemplateCache, pullRaceControlTemplates } from './raceControlTemplates.ts';

/** The league's drivers, the people who run it, and the messages of its race control. */
export async function hostedPart({
  account,
  hosted,
  settings,
  folders,
  links,
  log,
}: RoomDeps): Promise<LeaguePart> {
  // Filled in by `start`. The closures below read it when they run, so before that the field is an
  // empty list and the template language is 'en'.
  let runtime: AppRuntime | null = null;
  // A function, so that another league chosen in the settings counts from the next call on.
  const leagueId = () => settings.getProfiles().leagueId;

  const driverProfiles = await openDriverProfiles({
    hosted,
    leagueId,
    isEnabled: () => settings.getProfiles().applyToBroadcast,
    storage: jsonFileStorage(folders.profileCache),
    folder: folders.headshots,
    // As long as `runtime` is null the optional chain skips the argument too, so an update during
    // opening can't touch `driverProfiles` before it has been assigned.
    onUpdate: () => runtime?.hub.setRuntimeMeta({ driverProfiles: driverProfiles.snapshot() }),
    onWithdrawn: () => void links.forgetLeagueNames?.(false),
    log,
  });
  const templates = createRaceControlTemplateCache({
    leagueId,
    pull: (league) =>
      hosted.mock ? Promise.resolve({ ok: true, templates: null }) : pullRaceControlTemplates(hosted, league),
  });
  account.onChange(() => {
    templates.askAgain();
    driverProfiles.revalidate();
  });
  links.rcTemplatesCustom = templates.customList;
  links.forgetProfiles = driverProfiles.reset;
  links.leagues = { list: listLeagues };
  const act = createLeagueActions({
    hosted,
    links,
    // The simulator's numeric league, which is a different setting from the hosted league that
    // `leagueId` above reads.
    simLeagueId: () => settings.get().leagueId,
    cars: () => runtime?.telemetry.getSnapshot()?.cars ?? [],
    onRosterChange: driverProfiles.revalidate,
  });

  async function listLeagues() {
    // Half a list is one where the granted leagues could not be read: `fetchLeagues` still answers
    // ok then, with `isWhole` false.
    const found = await fetchLeagues(hosted);
    // Whoever looks for his league in half a list would take another one.
    if (!found.ok || !found.isWhole) return null;
    return found.leagues.map(({ leagueId: id, name, grantedBy }) => ({
      leagueId: id,
      name,
      ...(grantedBy && { grantedBy }),
    }));
  }

  async function notesOf(league: string) {
    // Both are asked at once. `rosterList` only reads, so going through `act` doesn't set off a
    // revalidation of the profiles.
    const [answer, leagues] = await Promise.all([
      act({ type: 'rosterList', leagueId: league }),
      fetchLeagues(hosted),
    ]);
    const roster = (answer.ok && answer.roster) || [];
    // The double brackets survive `flatMap`, which removes one level: driver 7 with the note
    // "late" stays the pair [7, "late"] and ends up under the key "7".
    const notes = roster.flatMap(({ custId, context }) => (context.notes ? [[custId, context.notes]] : []));
    const mine = leagues.ok && leagues.leagues.find((summary) => summary.leagueId === league);
    // A league that only granted its broadcast has neither `owner` nor a role, so its notes can't
    // be edited. When the roster can't be read, the notes are empty and editing is off as well.
    return {
      notes: Object.fromEntries(notes) as Record<string, string>,
      canEdit: answer.ok && !!mine && (mine.owner || mine.role === 'manager'),
    };
  }

  return {
    services: {
      start(started) {
        runtime = started;
      },
      driverProfiles,
    },
    pictures: { headshotFile: (custId, photoHash) => findHeadshotFile(folders.headshots, custId, photoHash) },
    register(bridge) {
      bridge.register<LeagueBridge>({
        leagueAction: (_caller, action) => act(action),
        refreshDriverProfiles: () => driverProfiles.revalidate(),
        getLeagueNotes: (_caller, league) => notesOf(asText(league)),
        async setLeagueNote(_caller, league, custId, text) {
          const id = asName(league);
          // Checked here because `send` passes `custId` on as it finds it.
          if (!id || !isWholeWithin(custId, 1)) return { ok: false, code: 'INVALID_INPUT' };
          return act({ type: 'noteSet', leagueId: id, custId, notes: asText(text) });
        },
      });
      bridge.register<AccountBridge>({
        getMyDriverProfile: () => getOwnProfile(hosted),
        saveMyDriverProfile: (_caller, change) => saveOwnProfile(hosted, change),
        listLeagues,
      });
      bridge.register<ReportBridge>({
        async rcTemplatesGet() {
          const own = await templates.get();
          // Copied, so that nobody who gets the answer can alter the list the cache holds.
          if (own) return { templates: [...own], source: 'league' };
          const language = runtime?.hub.meta.sceneConfig.language ?? 'en';
          return { templates: [...stewardWords[language].templates], source: 'builtin' };
        },
      });
    },
  };
}
