/*
 * Hands the pages' questions about leagues and their switching straight to the stores, which give
 * the answers.
 */
import type { SetupBridge } from '#common/domain/bridge/setups.ts';
import type { DataScopeStores } from '../../../document/store/createDataScopeStores.ts';
import type { BridgeServer } from '../server.ts';

/** Which league's data is in use. */
export function registerDataScopes(bridge: BridgeServer, leagues: DataScopeStores): void {
  bridge.register<SetupBridge>({
    activeDataScope: leagues.active,
    dataScopeList: leagues.list,
    // Arguments go on as they came, without `asText` as in other handlers, so the stores receive
    // unknown values.
    dataScopeOfChampionship: (_caller, id) => leagues.ofChampionship(id),
    dataScopeWithoutLeague: (_caller, championshipId) => leagues.withoutLeague(championshipId),
    dataScopeCopy: (_caller, from, to) => leagues.copy(from, to),
    setActiveDataScope: (_caller, scope) => leagues.switchTo(scope),
  });
}
