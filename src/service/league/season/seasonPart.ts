import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import { isOfficialSeason } from '#common/league/points/liveRound.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { asName, asText } from '../../shell/bridge/arguments.ts';
import type { RoomDeps } from '../../shell/rooms.ts';
import type { LeaguePart } from '../createLeagueServices.ts';
import { type Fields, recordOf } from '../hosted/fields.ts';
import { callLeagueResults } from '../results/autoConfirm.ts';
import { createFinishSubmitter } from '../results/createFinishSubmitter.ts';
import { lastSubmissionsFile } from '../results/lastSubmissionsFile.ts';
import { createOfflineSessions } from '../results/offlineSessions.ts';
import { createResultSubmissionManager } from '../results/resultSubmissionManager.ts';
import { championshipFields } from './championshipFields.ts';
import { createOfficialSeasons } from './createOfficialSeasons.ts';
import { seasonScoring } from './seasonScoring.ts';

const MAX_FILE_BYTES = 4 * 1024 * 1024;

/** Seasons that leagues keep on the hosted backend: their rules stand here, and the finishes of their races go there. */
export function seasonPart(deps: RoomDeps): LeaguePart {
  const { account, env, hosted, settings, folders, simulator, usage, links, log } = deps;
  let runtime: AppRuntime | null = null;

  function linkOf(championshipId: string) {
    const championships = settings.getAllChampionships();
    const config = Object.hasOwn(championships, championshipId)
      ? championships[championshipId]?.config
      : undefined;
    return (isOfficialSeason(config) && config?.cloudSeason) || null;
  }
  const sync = async (championshipId: string) =>
    (await links.syncChampionship?.(championshipId)) ?? { ok: false };

  const offline = createOfflineSessions();
  const seasons = createOfficialSeasons({ hosted, env });
  const storage = jsonFileStorage(folders.lastSubmissions, { maxBytes: MAX_FILE_BYTES });
  const manager = createResultSubmissionManager({
    file: lastSubmissionsFile(storage, log),
    ...{ linkOf, hosted, sync, log },
  });
  const finishes = createFinishSubmitter({
    refusal() {
      if (runtime?.forwardDirector) return 'data-link-receiver';
      return simulator.mockModes.demo ? 'simulated-race' : null;
    },
    ...{ linkOf, stateOf: seasons.state, sync, hosted, manager, usage, log },
    nameOf: (id) => settings.getAllChampionships()[id]?.config.name || id,
    offlineSubsession: () => (settings.getProfiles().offlineTestMode ? offline.current() : 0),
  });
  links.seasons = { ...seasons, ...finishes };

  async function autoConfirm(championshipId: unknown, body: Fields, mode: 'read' | 'write') {
    const link = linkOf(asText(championshipId));
    if (!link) return { ok: false, reason: 'notOfficial' } as const;
    const { leagueId, seasonId } = link;
    return callLeagueResults(hosted, { ...body, leagueId, seasonId }, account.machineIdentity(), mode);
  }

  return {
    services: {
      start(started) {
        runtime = started;
      },
      stop: finishes.stop,
      ...seasonScoring,
      championshipFields: (cloud, state, store) => championshipFields(cloud, state, store, Date.now()),
      noteOfflineSession: offline.note,
    },
    register: (bridge) =>
      bridge.register<LeagueBridge>({
        leagueResultConfirmCheck: (_caller, id) => manager.check(asText(id)),
        leagueResultConfirm: (_caller, id, scoringSeq, resultSetId) =>
          manager.confirm(asText(id), scoringSeq, resultSetId),
        leagueResultHubUrl: (_caller, id) => manager.hubUrl(asText(id)),
        leagueAutoConfirmGet: (_caller, id) => autoConfirm(id, { action: 'autoConfirmGet' }, 'read'),
        leagueAutoConfirmSet(_caller, request) {
          const { championshipId, postToDiscord, moveFromEnabledAt } = recordOf(request);
          const from = asName(moveFromEnabledAt);
          return autoConfirm(
            championshipId,
            {
              ...{ action: 'autoConfirmSet', postToDiscord: postToDiscord === true },
              ...(from && { moveFromEnabledAt: from }),
            },
            'write',
          );
        },
        leagueAutoConfirmOff(_caller, request) {
          const { championshipId, expectEnabledAt } = recordOf(request);
          const body = { action: 'autoConfirmOff', expectEnabledAt: asText(expectEnabledAt) };
          return autoConfirm(championshipId, body, 'write');
        },
      }),
  };
}
