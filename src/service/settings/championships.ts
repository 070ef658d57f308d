// Championships, the tokens of their sheets, and which league's data is in use.

import { randomUUID } from 'node:crypto';
import { defaultDataScope } from '#common/domain/dataScope.ts';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { read } from '#common/domain/scene/section.ts';
import type { StoredChampionship } from '#common/domain/settings.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import type { SettingsCore } from './core.ts';
import { existingChampionship, settingsKeys } from './keys.ts';
import { isSealed, seal, unseal } from './sealedText.ts';
import type { SecretBox } from './secretBox.ts';

/** What is parked and brought back when another league becomes active. */
export interface LeagueDataSlice {
  readonly championships: Readonly<Record<string, ChampionshipStore>>;
  readonly activeChampionshipId: string;
  /** Encrypted, or plain from an older file. */
  readonly championshipSheetTokens: Readonly<Record<string, string>>;
}

export interface ChampionshipSettings {
  getAllChampionships(): Readonly<Record<string, StoredChampionship>>;
  /** The active one. */
  getChampionship(): StoredChampionship | null;
  /** "" when there is none. */
  getActiveChampionshipId(): string;
  /** Stores a new object with the next revision. A championship deleted meanwhile stays deleted. */
  saveChampionshipById(id: string, championship: ChampionshipStore): void;
  /**
   * Answers the new one's id. It is the active one from then on, unless `isActive` says no. One that `waits` is never
   * active before somebody chooses it, also once there is no other.
   */
  createChampionship(name: string, how?: { readonly waits?: boolean; readonly isActive?: boolean }): string;
  selectChampionship(id: string): void;
  /** Takes its token along. After the active one the first left that doesn't wait becomes active. */
  deleteChampionship(id: string): void;

  /** "" when there is none. */
  getChampionshipSheetToken(id: string): string;
  /** An empty token removes it. */
  setChampionshipSheetToken(id: string, token: string): void;
  /** For championships without a token of their own. */
  getDefaultSheetToken(): string;
  setDefaultSheetToken(token: string): void;

  getActiveDataScope(): string;
  getLeagueDataSlice(): LeagueDataSlice;
  /** Makes the scope active with its data; true once that is on disk. */
  replaceLeagueData(scope: string, slice: LeagueDataSlice): Promise<boolean>;
}

/** The id under which the default token waits in memory. */
const DEFAULT_TOKEN = '';

export function championshipSettings(
  core: SettingsCore,
  box: SecretBox,
  /** True when all changes are on disk now. */
  saveNow: () => Promise<boolean>,
): ChampionshipSettings {
  /** Tokens that can't be encrypted last until the service ends. */
  const unsealed = new Map<string, string>();

  /** The token as the settings may hold it, "" for one that they may not. */
  function protect(id: string, token: string): string {
    unsealed.delete(id);
    if (token === '' || isSealed(token)) return token;
    const sealed = seal(box, token);
    if (sealed === null) unsealed.set(id, token);
    return sealed ?? '';
  }

  function protectAll(tokens: Readonly<Record<string, string>>): Record<string, string> {
    const kept = Object.entries(tokens).map(([id, token]) => [id, protect(id, token)] as const);
    return Object.fromEntries(kept.filter(([, token]) => token !== ''));
  }

  const { championshipSheetTokens, defaultSheetToken } = core.get();
  if (
    [...Object.values(championshipSheetTokens), defaultSheetToken].some((token) => token && !isSealed(token))
  ) {
    core.change({
      championshipSheetTokens: protectAll(championshipSheetTokens),
      defaultSheetToken: protect(DEFAULT_TOKEN, defaultSheetToken),
    });
  }

  return {
    getAllChampionships: () => core.get().championships,
    getChampionship() {
      const { championships, activeChampionshipId } = core.get();
      return championships[activeChampionshipId] ?? null;
    },
    getActiveChampionshipId: () => core.get().activeChampionshipId,
    saveChampionshipById(id, { config, rounds }) {
      const { championships } = core.get();
      const stored = championships[id];
      if (!stored) return;
      core.change({
        championships: {
          ...championships,
          [id]: { ...stored, revision: stored.revision + 1, config, rounds },
        },
      });
    },
    createChampionship(name, { waits = false, isActive = !waits } = {}) {
      const id = randomUUID();
      const config = { ...defaultChampionshipConfig(), name };
      const created = { revision: 0, ...(waits && { waits }), config, rounds: [] };
      core.change({
        championships: { ...core.get().championships, [id]: created },
        ...(isActive && { activeChampionshipId: id }),
      });
      return id;
    },
    selectChampionship(id) {
      const { championships } = core.get();
      if (!championships[id]) return;
      const { waits, ...chosen } = championships[id];
      core.change({
        activeChampionshipId: id,
        ...(waits && { championships: { ...championships, [id]: chosen } }),
      });
    },
    deleteChampionship(id) {
      const { [id]: _championship, ...championships } = core.get().championships;
      const { [id]: _token, ...tokens } = core.get().championshipSheetTokens;
      unsealed.delete(id);
      core.change({
        championships,
        championshipSheetTokens: tokens,
        activeChampionshipId: existingChampionship(championships, core.get().activeChampionshipId),
      });
    },

    getChampionshipSheetToken(id) {
      return unsealed.get(id) ?? unseal(box, core.get().championshipSheetTokens[id] ?? '');
    },
    setChampionshipSheetToken(id, token) {
      core.change({
        championshipSheetTokens: protectAll({ ...core.get().championshipSheetTokens, [id]: token }),
      });
    },
    getDefaultSheetToken: () => unsealed.get(DEFAULT_TOKEN) ?? unseal(box, core.get().defaultSheetToken),
    setDefaultSheetToken(token) {
      core.change({ defaultSheetToken: protect(DEFAULT_TOKEN, token) });
    },

    getActiveDataScope: () => core.get().activeDataScope ?? defaultDataScope,
    getLeagueDataSlice() {
      const { championships, activeChampionshipId, championshipSheetTokens } = core.get();
      return { championships, activeChampionshipId, championshipSheetTokens };
    },
    replaceLeagueData(scope, slice) {
      const championships = read(settingsKeys.championships, slice.championships);
      core.change({
        activeDataScope: scope === defaultDataScope ? undefined : scope,
        championships,
        activeChampionshipId: existingChampionship(championships, slice.activeChampionshipId),
        championshipSheetTokens: protectAll(slice.championshipSheetTokens),
      });
      return saveNow();
    },
  };
}
