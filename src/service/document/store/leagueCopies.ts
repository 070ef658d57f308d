// What a copy of the settings takes of each league, and how it comes back.
import type { CustomDataState } from '#common/document/data/customDataState.ts';
import { isDataScopeId } from '#common/domain/dataScope.ts';
import type { LeagueDataSlice } from '../../settings/championships.ts';
import { readCustomDataState } from './checkCustomDataState.ts';
import type { DataFiles } from './dataFiles.ts';
import {
  emptyLeagueData,
  leagueChampionshipFile,
  parseLeagueChampionshipFile,
} from './leagueChampionshipFile.ts';
import { emptyCustomDataState, type LeagueStore, newerThan } from './openCustomDataStore.ts';

type ByLeague<Data> = Readonly<Record<string, Data>>;

/** By the scopes of the leagues. */
export interface LeagueCopies {
  /** Of all but the one in use, whose championships stand in the settings; without the keys of their sheets. */
  readonly championships: ByLeague<Pick<LeagueDataSlice, 'championships' | 'activeChampionshipId'>>;
  /** The operator's own, where there are any. */
  readonly tables: ByLeague<CustomDataState>;
}

interface Leagues {
  readonly files: DataFiles;
  active(): string;
  list(): Promise<string[]>;
  open(scope: string): Promise<LeagueStore>;
  /** Null when they can't be read. */
  parkedChampionships(scope: string): Promise<LeagueDataSlice | null>;
  /** Of the tables on air. */
  revisionOnAir(): number;
}

/** `unreadable`: leagues of which the copy lacks something. */
export async function copyLeagues(leagues: Leagues): Promise<LeagueCopies & { unreadable: string[] }> {
  const championships: Record<string, LeagueCopies['championships'][string]> = {};
  const tables: Record<string, CustomDataState> = {};
  const unreadable = new Set<string>();
  for (const scope of await leagues.list()) {
    const parked = scope === leagues.active() ? emptyLeagueData : await leagues.parkedChampionships(scope);
    if (!parked) unreadable.add(scope);
    else if (Object.keys(parked.championships).length > 0) {
      const { championships: all, activeChampionshipId } = parked;
      championships[scope] = { championships: all, activeChampionshipId };
    }
    const own = (await leagues.open(scope)).get();
    if (!own.ok) unreadable.add(scope);
    else if (own.state.draft.length + own.state.live.collections.length > 0) tables[scope] = own.state;
  }
  return { championships, tables, unreadable: [...unreadable] };
}

/** What the copies lack stays. Answers how to undo it; a failure undoes itself, and rejects. */
export async function putLeaguesBack(
  leagues: Leagues,
  { championships = {}, tables = {} }: Partial<LeagueCopies>,
): Promise<() => Promise<void>> {
  const undos: (() => Promise<void>)[] = [];
  const undo = async () => {
    const steps = await Promise.allSettled(undos.map((step) => step()));
    const failures = steps.flatMap((step) => (step.status === 'rejected' ? [String(step.reason)] : []));
    if (failures.length > 0) throw new Error(failures.join('; '));
  };
  try {
    for (const [scope, copy] of Object.entries(championships)) {
      if (isDataScopeId(scope) && scope !== leagues.active())
        await putChampionshipsBack(leagues, scope, copy, undos);
    }
    for (const [scope, copy] of Object.entries(tables)) {
      if (isDataScopeId(scope)) await putTablesBack(leagues, scope, copy, undos);
    }
  } catch (error) {
    await undo().catch((failure: unknown) => {
      throw new Error(`${String(error)}; ${String(failure)}`);
    });
    throw error;
  }
  return undo;
}

async function putChampionshipsBack(
  { files, parkedChampionships }: Leagues,
  scope: string,
  { championships, activeChampionshipId }: LeagueCopies['championships'][string],
  undos: (() => Promise<void>)[],
): Promise<void> {
  const own = await parkedChampionships(scope);
  if (!own) throw new Error(`the championships of the league "${scope}" can not be read`);
  const whole = leagueChampionshipFile(scope, {
    championships: { ...own.championships, ...championships },
    activeChampionshipId,
    championshipSheetTokens: own.championshipSheetTokens,
  });
  parseLeagueChampionshipFile(whole);
  undos.push(() =>
    // An empty file would pass for a league.
    own === emptyLeagueData
      ? files.removeChampionships(scope)
      : files.championships(scope).write(leagueChampionshipFile(scope, own)),
  );
  await files.championships(scope).write(whole);
}

async function putTablesBack(
  { files, open, revisionOnAir }: Leagues,
  scope: string,
  copy: unknown,
  undos: (() => Promise<void>)[],
): Promise<void> {
  const tables = readCustomDataState(copy);
  const store = await open(scope);
  const own = store.get();
  if (own.ok) {
    undos.push(async () => {
      await store.replace(own.state);
      if (own.state === emptyCustomDataState) await files.removeCustomData(scope);
    });
  } else {
    // Damaged tables are what a copy is for.
    const bringBack = await files.setCustomDataAside(scope);
    undos.push(async () => {
      await bringBack();
      await store.reload();
    });
  }
  await store.replace(newerThan(Math.max(revisionOnAir(), own.ok ? own.state.revision : 0), tables));
}
