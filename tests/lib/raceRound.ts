import type { ChampionshipRound, RoundRow } from '#common/league/points/types.ts';

/** A round that the drivers finish in the order given; `rows` says what else is known of a driver. */
export function raceRound(
  custIds: readonly number[],
  rows: Readonly<Record<number, Partial<RoundRow>>> = {},
  patch: Partial<ChampionshipRound> = {},
): ChampionshipRound {
  return {
    roundId: 'round',
    label: 'Round',
    seasonRound: 1,
    playoffStage: null,
    recordedAt: '',
    rows: custIds.map((custId, index) => ({
      custId,
      team: '',
      finishPos: index + 1,
      classPos: index + 1,
      startPos: 0,
      lapsLed: 0,
      fastestLap: false,
      dnf: false,
      dsq: false,
      pointsOverride: null,
      ...rows[custId],
    })),
    ...patch,
  };
}
