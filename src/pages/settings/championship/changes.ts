// What the operator changes in a championship, besides its rounds.
import { withEntryIds } from '#common/league/points/entryIds.ts';
import { isNameless } from '#common/league/points/findEntries.ts';
import type {
  ChampionshipConfig,
  ChampionshipEntry,
  ChampionshipStore,
  PlayoffStage,
} from '#common/league/points/types.ts';
import { patched } from '#common/lib/patched.ts';

/** Entries typed in by hand lie below the ids that are made from car numbers. */
const FIRST_OWN_ID = -2_000_001;

export function withConfig(
  championship: ChampionshipStore,
  patch: Partial<ChampionshipConfig>,
): ChampionshipStore {
  return { ...championship, config: { ...championship.config, ...patch } };
}

/** An id that no result has ever had. */
export function freeEntryId({ config, rounds }: ChampionshipStore): number {
  const used = [...config.entries, ...rounds.flatMap(({ rows }) => rows)].map(({ custId }) => custId);
  return used.reduce((lowest, custId) => Math.min(lowest, custId - 1), FIRST_OWN_ID);
}

/** Whom the operator has corrected stays, whichever round had brought him in. */
export function withEntry(
  championship: ChampionshipStore,
  custId: number,
  patch: Partial<ChampionshipEntry>,
): ChampionshipStore {
  const { entries } = championship.config;
  const empty = { custId, displayName: '', carNumber: '', team: '' };
  const change = (entry: ChampionshipEntry) => {
    const anew = corrigible.filter((field) => {
      const text = patch[field]?.trim();
      return text && text !== entry[field].trim() && !isEmpty(entry, field);
    });
    const corrected = [...new Set([...(entry.corrected ?? []), ...anew])];
    return { enteredIn: undefined, ...(anew.length > 0 && { corrected }), ...patch };
  };
  return withConfig(championship, {
    entries: entries.some((entry) => entry.custId === custId)
      ? entries.map((entry) => (entry.custId === custId ? patched(entry, change(entry)) : entry))
      : [...entries, { ...empty, ...patch }],
  });
}

const corrigible = ['displayName', 'team'] as const;
const isEmpty = (entry: ChampionshipEntry, field: (typeof corrigible)[number]) =>
  field === 'displayName' ? isNameless(entry) : entry.team.trim() === '';

export function withoutEntry(championship: ChampionshipStore, custId: number): ChampionshipStore {
  return withConfig(championship, {
    entries: championship.config.entries.filter((entry) => entry.custId !== custId),
  });
}

export function withStages(
  championship: ChampionshipStore,
  stages: readonly PlayoffStage[],
): ChampionshipStore {
  return withConfig(championship, { playoff: { ...championship.config.playoff, stages } });
}

/** Its rounds go too, and those of later stages stay with theirs. */
export function withoutStage(championship: ChampionshipStore, index: number): ChampionshipStore {
  const { stages } = championship.config.playoff;
  const rounds = championship.rounds
    .filter(({ playoffStage }) => playoffStage !== index)
    .map((round) =>
      round.playoffStage !== null && round.playoffStage > index
        ? { ...round, playoffStage: round.playoffStage - 1 }
        : round,
    );
  return withStages({ ...championship, rounds }, stages.toSpliced(index, 1));
}

/** 0 takes the link away. */
export function withQualifier(
  championship: ChampionshipStore,
  championshipId: string,
  topN: number,
): ChampionshipStore {
  const links = championship.config.qualifiesFrom ?? [];
  const link = { championshipId, topN };
  if (topN > 0 && links.some((known) => known.championshipId === championshipId))
    return withConfig(championship, {
      qualifiesFrom: links.map((known) => (known.championshipId === championshipId ? link : known)),
    });
  const others = links.filter((known) => known.championshipId !== championshipId);
  return withConfig(championship, { qualifiesFrom: topN > 0 ? [...others, link] : others });
}

/** The driver's number at the simulator, by which he is known on air; his results come along. */
export function withEntryId(championship: ChampionshipStore, from: number, to: number): ChampionshipStore {
  const isFree = !championship.config.entries.some(({ custId }) => custId === to);
  if (!Number.isSafeInteger(to) || to <= 0 || !isFree) return championship;
  return withEntryIds(championship, new Map([[from, to]]));
}
