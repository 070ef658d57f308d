// The number at the simulator by which a driver is known on air.
import type { DriverBest } from '../../domain/live/simState.ts';
import { findEntries, type NamedDriver } from './findEntries.ts';
import type { ChampionshipEntry, ChampionshipStore } from './types.ts';

/** Files often lack the ids: such a driver gets his with the first race or result that has it, else he would be there twice. */
export function withKnownIds(
  championship: ChampionshipStore,
  drivers: readonly NamedDriver[],
): ChampionshipStore {
  const isKnown = championship.config.entries.every(({ custId }) => custId > 0);
  return isKnown ? championship : withIdsOf(championship, drivers);
}

const withIdsOf = oncePerField((championship, drivers) => {
  const ids = new Map<number, number>();
  for (const [index, entry] of findEntries(championship.config.entries, drivers).entries()) {
    const { custId = 0 } = drivers[index] ?? {};
    if (entry && entry.custId < 0 && custId > 0) ids.set(entry.custId, custId);
  }
  return withEntryIds(championship, ids);
});

/** The entries of drivers whom the simulator gives no numbers: only their names tell who they are. */
export const entriesByName = oncePerField(({ config }, drivers) =>
  findEntries<ChampionshipEntry>(
    config.entries,
    drivers.map((driver) => ({ ...driver, byName: true })),
  ),
);

/** The live race asks each second, with the same field nearly always. */
function oncePerField<Answer>(
  find: (championship: ChampionshipStore, drivers: readonly NamedDriver[]) => Answer,
): typeof find {
  const lastAnswers = new WeakMap<ChampionshipStore, { field: string; answer: Answer }>();
  return (championship, drivers) => {
    const field = JSON.stringify(
      drivers.map(({ custId, carNumber, driverName, carClass, byName }) => [
        custId,
        carNumber,
        driverName,
        carClass,
        byName,
      ]),
    );
    const last = lastAnswers.get(championship);
    if (last?.field === field) return last.answer;
    const answer = find(championship, drivers);
    lastAnswers.set(championship, { field, answer });
    return answer;
  };
}

/** Who drives or has driven in this race: entries that were typed or came in a file are these. */
export function racingDrivers(
  cars: readonly NamedDriver[],
  driverBests: readonly DriverBest[] = [],
): NamedDriver[] {
  return [...driverBests.map((driver) => ({ ...driver, custId: driver.custId ?? 0 })), ...cars];
}

/** With new ids for old ones; the results come along. */
export function withEntryIds(
  championship: ChampionshipStore,
  ids: ReadonlyMap<number, number>,
): ChampionshipStore {
  if (ids.size === 0) return championship;
  const { config, rounds } = championship;
  const idOf = (custId: number) => ids.get(custId) ?? custId;
  const renamed = <T extends { custId: number }>(one: T): T =>
    ids.has(one.custId) ? { ...one, custId: idOf(one.custId) } : one;
  return {
    ...championship,
    config: {
      ...config,
      entries: config.entries.map((entry) =>
        ids.has(entry.custId) ? { firstId: entry.custId, ...renamed(entry) } : entry,
      ),
    },
    rounds: rounds.map(({ poleCustIds, qualifyingPos, ...round }) => ({
      ...round,
      ...(poleCustIds && { poleCustIds: poleCustIds.map(idOf) }),
      ...(qualifyingPos && { qualifyingPos: qualifyingPos.map(renamed) }),
      rows: round.rows.map(renamed),
    })),
  };
}
