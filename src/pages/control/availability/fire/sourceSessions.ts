// Which finished sessions of the event a board can show.
import type { RoundResult, SessionResult } from '#common/domain/live/raceRecords.ts';
import { previousSessionNum, resultChoices } from '../../../logic/boards/pickedResults.ts';

export type SceneCue = 'grid' | 'results' | 'podium';

export interface SourceSession {
  readonly sessionNum: number;
  readonly label: string;
}

export interface SourceMenu {
  /** The last session that counted for something; null while the live one is what everybody waits for. */
  readonly suggested: SourceSession | null;
  readonly others: readonly SourceSession[];
}

interface EventResults {
  readonly sessionNum: number;
  readonly roundResults: readonly RoundResult[] | null;
  readonly sessionResults: readonly SessionResult[] | null;
  /** The look of the board. */
  readonly themeId: string;
  /** The live session is a race, and its flag is out. */
  readonly isRaceRun: boolean;
}

export function sourceSessions(cue: SceneCue, event: EventResults): SourceMenu {
  // The grid is built from the results of sessions alone.
  const rounds = cue === 'grid' ? null : event.roundResults;
  // This look shows the winner of a race, which other sessions don't have.
  const racesOnly = cue === 'podium' && event.themeId === 'ferro-signal';
  const choices = resultChoices(rounds, event.sessionResults, event.sessionNum).filter(
    ({ race }) => race || !racesOnly,
  );
  const isLiveWanted = cue !== 'grid' && event.isRaceRun;
  const suggestedNum = isLiveWanted ? null : previousSessionNum(choices, event.sessionNum);
  const items = choices.map(({ sessionNum, label }) => ({ sessionNum, label }));
  return {
    suggested: items.find(({ sessionNum }) => sessionNum === suggestedNum) ?? null,
    others: items.filter(({ sessionNum }) => sessionNum !== suggestedNum),
  };
}
