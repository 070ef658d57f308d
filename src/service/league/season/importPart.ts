// The seasons that a championship can follow, and the way of one that was kept here into its league.
import type { LeagueBridge, LeagueSeries } from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import { classifyCloudError } from '../../shell/account/cloudErrors.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import { readLeagueImport, stageLeagueImport } from '../hosted/leagueImport.ts';
import { planChampionshipImport } from '../hosted/planChampionshipImport.ts';
import type { LeaguePart } from '../leaguePart.ts';

export function importPart({ hosted, settings, usage }: RoomDeps): LeaguePart {
  // Null means that there is no such championship. A plan that isn't ok means that it exists but
  // can't be imported, and lists its problems. The check and the stage both go through here, so
  // they judge alike.
  function planOf(championshipId: unknown) {
    const all = settings.getAllChampionships();
    const id = asText(championshipId);
    // The id comes from the caller. Looking only at own keys keeps a name such as __proto__ from
    // finding something inherited.
    const championship = Object.hasOwn(all, id) ? all[id] : undefined;
    return championship ? planChampionshipImport(championship, all) : null;
  }

  return {
    register(bridge) {
      bridge.register<LeagueBridge>({
        async listLeagueSeasons() {
          const { leagueId } = settings.getProfiles();
          // Tested before the mock, so even the mock answers NO_LEAGUE until a league is chosen.
          if (!leagueId) return { ok: false, error: 'NO_LEAGUE' };
          if (hosted.mock) return { ok: true, leagueId, series: mockSeries };
          const reply = await hosted.call('league-admin', { action: 'seasonList', leagueId });
          if (!reply.ok) return { ok: false, error: reply.error };
          const { series } = reply.body;
          return Array.isArray(series)
            ? { ok: true, leagueId, series: readSeries(series) }
            : { ok: false, error: 'bad response' };
        },
        leagueImportCheck(_caller, championshipId) {
          const plan = planOf(championshipId);
          if (!plan) return { ok: false, error: 'NOT_FOUND' };
          // The problems go along with the error, so the caller can tell what stands in the way.
          if (!plan.ok) return { ok: false, error: 'CANNOT_IMPORT', problems: plan.problems };
          const { source, championshipName, summary, expected } = plan;
          // Of the expected result only the number of its items is returned.
          return { ok: true, source, championshipName, ...summary, expected: expected.length };
        },
        async leagueImportStage(_caller, request) {
          const { championshipId, leagueId, target } = recordOf(request);
          // The plan is made afresh from the stored championship and not taken from an earlier
          // check, because the championship may have changed since.
          const plan = planOf(championshipId);
          if (!plan) return { ok: false, error: 'NOT_FOUND' };
          if (!plan.ok) return { ok: false, error: 'CANNOT_IMPORT', problems: plan.problems };
          const answer = hosted.mock
            ? { ok: true as const, data: mockStaged() }
            : await stageLeagueImport(hosted, {
                leagueId: asText(leagueId),
                target: recordOf(target),
                sourceKey: asText(championshipId),
                plan,
              });
          // Counted for success and failure alike, with failures reduced to a class of error. The
          // event below is tracked only after a success.
          usage.noteOutcome('league_import', answer.ok ? 'ok' : classifyCloudError(answer.error));
          if (!answer.ok) return answer;
          usage.trackEvent('league_import', {});
          return { ok: true, staged: answer.data };
        },
        async leagueImportStatus(_caller, request) {
          const { leagueId, importId } = recordOf(request);
          const asked = { leagueId: asText(leagueId), importId: asText(importId) };
          // The mock repeats the id it was asked for, so that the answer fits the caller's
          // request.
          if (hosted.mock) return { ok: true, status: { ...mockStatus, importId: asked.importId } };
          const answer = await readLeagueImport(hosted, asked);
          return answer.ok ? { ok: true, status: answer.data } : answer;
        },
      });
    },
  };
}

/**
 * Reads an unchecked answer leniently: what can't be used is left out, and the rest still counts.
 */
function readSeries(series: unknown): LeagueSeries[] {
  // Gives a list of one or none, so flatMap drops whatever has no id. A missing name falls back to
  // the id: an entry with only the id "s" is shown as "s".
  const named = ({ id, name }: { id?: unknown; name?: unknown }) =>
    textOf(id) ? [{ id: textOf(id), name: textOf(name) || textOf(id) }] : [];
  // A series without an id disappears together with its seasons, while one without seasons stays
  // with an empty list.
  return recordsOf(series).flatMap((one) =>
    named(one).map((about) => ({ ...about, seasons: recordsOf(one.seasons).flatMap(named) })),
  );
}

const mockSeries: LeagueSeries[] = [
  { id: 'mock-series', name: 'Mock Series', seasons: [{ id: 'mock-season', name: 'Mock Season' }] },
];
const mockStatus = {
  status: 'applied' as const,
  seasonId: 'mock-season',
  result: { created: 0, replaced: 0, skipped: 0, warnings: [] },
};
/**
 * Without a hub address in the deployment, reviewUrl keeps that empty value and no link is made
 * up.
 */
const mockStaged = () => ({
  importId: 'mock-import',
  reviewUrl: deployment.leagueHubUrl && `${deployment.leagueHubUrl}?import=mock-import`,
  check: { identical: true, differences: [], teamDifferences: [] },
});
