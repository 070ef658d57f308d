// Which league's data is in use: its championships stand in the settings, its tables are on air. All others wait in files.
import isEqual from 'fast-deep-equal';
import type { LiveCustomData } from '#common/document/data/types.ts';
import type { Subscribe } from '#common/domain/bridge/bridgeTypes.ts';
import type { DataScopeAnswer, DataScopeCopied } from '#common/domain/bridge/setups.ts';
import { defaultDataScope, isDataScopeId } from '#common/domain/dataScope.ts';
import { listeners } from '#common/lib/listeners.ts';
import { deleteBrokenWrites } from '../../lib/deleteBrokenWrites.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { Log } from '../../lib/log.ts';
import type { ChampionshipSettings, LeagueDataSlice } from '../../settings/championships.ts';
import type { SetupSettings } from '../../settings/setups.ts';
import { copiedChampionships } from './copiedChampionships.ts';
import { type DataFiles, dataFilesIn } from './dataFiles.ts';
import {
  emptyLeagueData,
  leagueChampionshipFile,
  parseLeagueChampionshipFile,
} from './leagueChampionshipFile.ts';
import { copyLeagues, type LeagueCopies, putLeaguesBack } from './leagueCopies.ts';
import { type CustomDataStore, type LeagueStore, openCustomDataStore } from './openCustomDataStore.ts';

export interface DataScopeStores {
  /** The tables of the league in use, whichever that is. */
  readonly customData: ActiveCustomData;
  /** The tables of any league; null for what names none. */
  customDataFor(scope: string): Promise<CustomDataStore | null>;
  active(): string;
  /** The default scope first. */
  list(): Promise<string[]>;
  /** For a copy of the settings. */
  copies(): ReturnType<typeof copyLeagues>;
  putBack(copies: Partial<LeagueCopies>): ReturnType<typeof putLeaguesBack>;
  /** The league whose data holds the championship; null when none does. */
  ofChampionship(id: unknown): Promise<string | null>;
  /**
   * For a set-up of no league: where its championship lies. When that is gone, or it never had one, it doesn't get that of
   * the league in use. Null when there is no other place for it.
   */
  withoutLeague(championshipId: unknown): Promise<string | null>;
  switchTo(scope: unknown): Promise<DataScopeAnswer>;
  /** Into a new league only. */
  copy(from: unknown, to: unknown): Promise<DataScopeCopied>;
}

export interface ActiveCustomData extends CustomDataStore {
  /** The broadcast shows other tables: after a commit, a restore or a switch to another league. */
  readonly onLive: Subscribe<LiveCustomData>;
  /** Somebody has changed the tables of a league, whether it is in use or not. */
  readonly onDraft: Subscribe<TableDraft>;
}

export interface TableDraft {
  readonly league: string;
  readonly revision: number;
}

export interface DataScopeOptions {
  folder: string;
  files?: DataFiles;
  settings: Pick<ChampionshipSettings, 'getActiveDataScope' | 'getLeagueDataSlice' | 'replaceLeagueData'> &
    Pick<SetupSettings, 'listSeriesProfiles'>;
  /** The graphics whose fields must stay as they are. */
  documents(): unknown;
  /** For whoever starts the service. */
  warn(line: string): void;
  log: Pick<Log, 'warn' | 'error'>;
}

/** A league may have taken the first one over, and each set-up that has a championship keeps its own. */
const scopesWithoutLeague = [
  defaultDataScope,
  ...Array.from({ length: 50 }, (_, index) => `no-league-${index + 1}`),
];

type Refusal = Extract<DataScopeAnswer, { ok: false }>;
const refuse = (error: Refusal['error']): Refusal => ({ ok: false, error });

export async function createDataScopeStores(options: DataScopeOptions): Promise<DataScopeStores> {
  const { folder, files = dataFilesIn(folder), settings, documents, log } = options;
  const live = listeners<LiveCustomData>();
  const drafts = listeners<TableDraft>();
  // One turn for all leagues: a switch or a copy never meets a change half written.
  const inTurn = createFileQueue(log, 'leagues');
  const opened = new Map<string, LeagueStore>();
  const active = () => settings.getActiveDataScope();

  /** In turn as well, but whoever asks hears why it has failed. */
  async function inTurnOrFail<T>(work: () => Promise<T>): Promise<T> {
    let answer: Promise<T> | undefined;
    await inTurn(() => {
      answer = work();
      return answer;
    }, null);
    return answer as Promise<T>;
  }

  async function open(scope: string): Promise<LeagueStore> {
    const known = opened.get(scope);
    // One that can't be read may have been mended since.
    if (known && (known === current || known.live())) return known;
    const store = await openCustomDataStore({
      storage: files.customData(scope),
      onStored: (revision) => drafts.emit({ league: scope, revision }),
      onLive: (shown, changed) => changed === current && live.emit(shown),
      documents,
      inTurn,
      log,
    });
    opened.set(scope, store);
    return store;
  }

  /** Null when they can't be read. */
  async function parkedChampionships(scope: string): Promise<LeagueDataSlice | null> {
    try {
      const document = await files.championships(scope).read();
      return document === undefined ? emptyLeagueData : parseLeagueChampionshipFile(document);
    } catch (error) {
      log.warn('[leagues] the championships can not be read', { scope, error: String(error) });
      return null;
    }
  }

  /** Writes down the championships of the league in use. */
  async function park(scope: string): Promise<void> {
    const file = files.championships(scope);
    const isInTheWay = (await parkedChampionships(scope)) === null;
    if (isInTheWay && !(await file.setAside())) throw new Error('the old file can not be moved away');
    let parked: LeagueDataSlice;
    do {
      parked = settings.getLeagueDataSlice();
      await file.write(leagueChampionshipFile(scope, parked));
      // A window or a sheet may have changed them while they were written.
    } while (!isEqual(parked, settings.getLeagueDataSlice()));
  }

  async function switchTo(scope: unknown): Promise<DataScopeAnswer> {
    if (!isDataScopeId(scope)) return refuse('invalid_scope');
    const before = active();
    if (scope === before) return { ok: true, scope };
    const store = await open(scope);
    const championships = await parkedChampionships(scope);
    if (!store.live() || !championships) return refuse('scope_unreadable');
    try {
      await park(before);
    } catch (error) {
      log.warn('[leagues] the championships can not be put away', { scope: before, error: String(error) });
      return refuse('disk_write_failed');
    }
    // Both change in one step: nobody meets the championships of one league with the tables of another.
    const saving = settings.replaceLeagueData(scope, championships);
    const last = current.get();
    if (last.ok) store.liftRevision(last.state.revision);
    current = store;
    const shown = store.live();
    if (shown) live.emit(shown);
    return { ok: true, scope, ...(!(await saving) && { saved: false }) };
  }

  async function list(): Promise<string[]> {
    const others = new Set([...(await files.scopes()), active()]);
    others.delete(defaultDataScope);
    return [defaultDataScope, ...[...others].sort()];
  }

  async function ofChampionship(id: unknown): Promise<string | null> {
    if (typeof id !== 'string') return null;
    const has = (data: LeagueDataSlice | null) => data !== null && Object.hasOwn(data.championships, id);
    if (has(settings.getLeagueDataSlice())) return active();
    for (const scope of await list()) {
      if (scope !== active() && has(await parkedChampionships(scope))) return scope;
    }
    return null;
  }

  async function withoutLeague(championshipId: unknown): Promise<string | null> {
    const holder = await ofChampionship(championshipId);
    if (holder) return holder;
    const leagues = new Set(settings.listSeriesProfiles().flatMap(({ league }) => league?.dataScope ?? []));
    const hasChampionships = (data: LeagueDataSlice) => Object.keys(data.championships).length > 0;
    if (!leagues.has(active()) || !hasChampionships(settings.getLeagueDataSlice())) return active();
    for (const scope of scopesWithoutLeague) {
      const parked = leagues.has(scope) ? null : await parkedChampionships(scope);
      if (parked && !hasChampionships(parked)) return scope;
    }
    return null;
  }

  async function copy(from: unknown, to: unknown): Promise<DataScopeCopied> {
    if (!isDataScopeId(from) || !isDataScopeId(to) || from === to) return refuse('invalid_scope');
    if (to === defaultDataScope || to === active() || (await files.exist(to))) return refuse('scope_in_use');
    const tables = (await open(from)).get();
    const championships = from === active() ? settings.getLeagueDataSlice() : await parkedChampionships(from);
    if (!tables.ok || !championships) return refuse('scope_unreadable');
    try {
      const { slice, ids: championshipIds } = copiedChampionships(championships);
      await files.copiedChampionships(to).write(leagueChampionshipFile(to, slice));
      await (await open(to)).replace(tables.state);
      await files.finishCopy(to);
      return { ok: true, scope: to, championshipIds };
    } catch (error) {
      log.warn('[leagues] the copy can not be written', { scope: to, error: String(error) });
      // Half a copy would take the name, and pass for a league.
      await files.remove(to);
      return refuse('disk_write_failed');
    }
  }

  const leagues = {
    ...{ files, active, list, open, parkedChampionships },
    revisionOnAir: () => current.live()?.revision ?? 0,
  };

  await deleteBrokenWrites(folder);
  for (const scope of await files.halfCopies()) {
    await files.remove(scope).catch((error: unknown) => {
      log.warn('[leagues] half a copy can not be removed', { scope, error: String(error) });
    });
  }
  let current = await open(active());
  if (!current.live() && active() !== defaultDataScope) {
    // When that can't be read either, the championships at least stay as they are.
    const { ok } = await switchTo(defaultDataScope);
    if (ok)
      options.warn(
        `[leagues] the active league's custom data could not be read; the data is back on ${active()} (championships included) so one league stays on air`,
      );
  }

  return {
    customData: {
      get: () => current.get(),
      live: () => current.live(),
      apply: (action) => current.apply(action),
      onLive: live.subscribe,
      onDraft: drafts.subscribe,
    },
    customDataFor: async (scope) => (isDataScopeId(scope) ? inTurn(() => open(scope), null) : null),
    active,
    list,
    copies: () => inTurnOrFail(() => copyLeagues(leagues)),
    async putBack(copies) {
      const undo = await inTurnOrFail(() => putLeaguesBack(leagues, copies));
      return () => inTurnOrFail(undo);
    },
    ofChampionship: (id) => inTurn(() => ofChampionship(id), null),
    withoutLeague: (championshipId) => inTurn(() => withoutLeague(championshipId), null),
    switchTo: (scope) => inTurn(() => switchTo(scope), refuse('scope_unreadable')),
    copy: (from, to) => inTurn(() => copy(from, to), refuse('scope_unreadable')),
  };
}
