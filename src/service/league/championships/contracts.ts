import type { Attempt } from '#common/domain/bridge/championships.ts';
import type { CapturedFinish } from '#common/league/points/liveRound.ts';

export interface RaceFinish {
  finish: CapturedFinish;
  /** Tells the race from all others, whenever its finish is sent. */
  roundKey: string;
}

/** The spreadsheets of championships that no league's season decides. */
export interface ChampionshipSheets {
  /** Whether the active championship's sheet gets its races by itself. */
  wantsRaces(): boolean;
  /** Writes the finish into the active championship's sheet, where the league wants that. True once it is there. */
  raceOver(race: RaceFinish): Promise<boolean>;
  /** The same because the operator says so. Null: no race has been seen yet. */
  pushNow(championshipId: string, race: RaceFinish | null): Promise<Attempt<{ appended: number }>>;
}
