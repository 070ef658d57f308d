// Holds the simulator's own figures of the race against those counted here.
import type { RaceStats, SimRaceStats } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { RaceStatsState } from './raceStats.ts';

/** What the simulator said of the race, and what was logged of the difference. */
export interface RaceStatsReference {
  sessionKey: string;
  leadChanges: number | null;
  official: { cautionFlags: number; cautionLaps: number } | null;
  loggedLead: string | null;
  loggedCaution: string | null;
}

export interface RaceStatsComparisonInput extends Pick<SimState, 'sessionKind'> {
  sessionKey: string;
  sim: SimRaceStats | null;
  qor: { leadChanges: number; lapsUnderCaution: number; cautionFlags: number };
}

/** The fields of one log entry. */
export type RaceStatsDifference = { figure: 'leadChanges' | 'cautions' } & Record<string, string | number>;

/** Each difference is logged once, and again when it comes back. */
export function compareRaceStats(
  previous: RaceStatsReference | undefined,
  { sessionKey, sessionKind, sim, qor }: RaceStatsComparisonInput,
): { state: RaceStatsReference; logs: RaceStatsDifference[] } {
  const before: RaceStatsReference =
    previous?.sessionKey === sessionKey
      ? previous
      : { sessionKey, leadChanges: null, official: null, loggedLead: null, loggedCaution: null };
  if (sessionKind !== 'race') return { state: before, logs: [] };
  const own = sim?.sessionKey === sessionKey ? sim : null;
  const leadChanges = own?.leadChanges ?? before.leadChanges;
  const official = officialCautions(own) ?? before.official;

  const { leadChanges: qorLead, lapsUnderCaution: qorLaps, cautionFlags: qorFlags } = qor;
  const loggedLead = leadChanges !== null && leadChanges !== qorLead ? `${qorLead}:${leadChanges}` : null;
  const isOff = official && (official.cautionLaps !== qorLaps || official.cautionFlags !== qorFlags);
  const loggedCaution = isOff
    ? [qorLaps, official.cautionLaps, qorFlags, official.cautionFlags].join(':')
    : null;
  const logs: RaceStatsDifference[] = [];
  if (leadChanges !== null && loggedLead && loggedLead !== before.loggedLead)
    logs.push({ figure: 'leadChanges', qor: qorLead, iracing: leadChanges });
  if (official && loggedCaution && loggedCaution !== before.loggedCaution)
    logs.push({
      figure: 'cautions',
      qorCautionLaps: qorLaps,
      iracingCautionLaps: official.cautionLaps,
      qorCautionFlags: qorFlags,
      iracingCautionFlags: official.cautionFlags,
    });
  return { state: { sessionKey, leadChanges, official, loggedLead, loggedCaution }, logs };
}

function officialCautions(sim: SimRaceStats | null): RaceStatsReference['official'] {
  const cautionFlags = sim?.cautionFlags ?? 0;
  const cautionLaps = sim?.cautionLaps ?? 0;
  return sim?.official && (cautionFlags > 0 || cautionLaps > 0) ? { cautionFlags, cautionLaps } : null;
}

/** The figures for pages: the simulator's where it has them, as it saw the whole race. */
export function raceStatsView(
  state: RaceStatsState | undefined,
  reference: RaceStatsReference | undefined,
): RaceStats {
  const {
    lapsUnderCaution = 0,
    leadChanges = 0,
    leaders = [],
    countedFromLap = 0,
    lapRuns = [],
  } = state ?? {};
  return {
    lapsUnderCaution: reference?.official?.cautionLaps ?? lapsUnderCaution,
    // It may not count before the end: 0 says nothing.
    leadChanges: reference?.leadChanges || leadChanges,
    leaders,
    countedFromLap,
    lapRuns,
  };
}

/** `ownCount`: as counted here, with the operator's correction in it. */
export function displayedCautionCount(ownCount: number, reference: RaceStatsReference | undefined): number {
  return reference?.official?.cautionFlags ?? ownCount;
}
