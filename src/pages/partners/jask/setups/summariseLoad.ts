import { getBridge } from '../../../core/bridge/getBridge.ts';
import type { LoadSummary } from '../../../settings/setups/describeSetupLoad.ts';
import { loadLeagueSnapshot } from '../../../settings/setups/leagues.ts';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';

/** What loading it would change; the championship by its name, or by that of the league or set-up that has it. */
export async function summariseLoad(
  setups: Pick<LeagueSetups, 'describeLoad'>,
  name: string,
): Promise<LoadSummary | null> {
  const [summary, championships = []] = await Promise.all([
    setups.describeLoad(name),
    getBridge().listChampionships?.(),
  ]);
  if (!summary?.championship) return summary;
  const { championship } = summary;
  const here = championships.find(({ id }) => id === championship.to);
  const to = here?.name ?? (await ownerOf(championship.to, name));
  // One that was deleted since changes nothing.
  return { ...summary, championship: to === null ? null : { ...championship, to } };
}

/** Null when nobody has it any more. Set-ups without a league may have championships, too. */
async function ownerOf(championshipId: string, setup: string): Promise<string | null> {
  const [scope = null, { entries }] = await Promise.all([
    getBridge().dataScopeOfChampionship?.(championshipId),
    loadLeagueSnapshot(),
  ]);
  return scope && (entries.find(({ league }) => league.dataScope === scope)?.league.name ?? setup);
}
