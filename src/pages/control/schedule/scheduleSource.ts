import type { LeagueSchedule, ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';

/** A season that the operator has chosen, whether or not its rounds have come. */
export interface SeasonFacts {
  readonly id: string;
  readonly name?: string;
  readonly mode: string;
}

export type ScheduleSource =
  | { readonly kind: 'yazrek' }
  | { readonly kind: 'league'; readonly seasonName: string; readonly rounds: number }
  | { readonly kind: 'waiting' | 'notOfficial'; readonly seasonName: string }
  | { readonly kind: 'sheet' | 'manual'; readonly rounds: number };

/** Where the rounds on the graphic come from. */
export function scheduleSourceState(
  { fromYazrek, fromLeague, fromSheet, rounds: { length: rounds } }: LeagueSchedule,
  season: SeasonFacts | null = null,
): ScheduleSource {
  if (fromYazrek) return { kind: 'yazrek' };
  if (fromLeague) return { kind: 'league', seasonName: fromLeague.seasonName || season?.name || '', rounds };
  if (season) {
    const kind = season.mode === 'official' ? 'waiting' : 'notOfficial';
    return { kind, seasonName: season.name || season.id };
  }
  return { kind: fromSheet ? 'sheet' : 'manual', rounds };
}

/** The operator's own; a season on the graphic sets them aside. */
export function ownRounds({
  fromLeague,
  manualRounds,
  rounds,
}: Pick<LeagueSchedule, 'fromLeague' | 'manualRounds' | 'rounds'>): readonly ScheduleRound[] {
  return fromLeague ? manualRounds : rounds;
}
