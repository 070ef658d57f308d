// Which finished session of the event a results board shows in place of the live one.
import type { SessionKind } from '#common/domain/enums.ts';
import type { ResultRow, RoundResult, SessionResult } from '#common/domain/live/raceRecords.ts';
import type { SourcePick } from '#common/domain/scene/sourcePick.ts';
import { resolveSourcePick } from '#common/domain/scene/sourcePicks.ts';

export type SessionClass = 'race' | 'qualifying' | 'practice' | 'warmup' | 'other';

/** A finished session that the operator may pick. */
export interface ResultChoice {
  sessionNum: number;
  label: string;
  race: boolean;
  sessionClass: SessionClass;
}

export interface SessionChoice {
  /** The operator's. */
  pick: SourcePick | null;
  /** The race that just ended and stays up while the event moves on. */
  latch?: SourcePick | null;
  subSessionId: number;
  /** Of the live session. */
  sessionNum: number;
}

export interface PickedResultsInput extends SessionChoice {
  roundResults: readonly RoundResult[] | null;
  sessionResults: readonly SessionResult[] | null;
}

export interface PickedResults {
  sessionNum: number;
  label: string;
  kind: SessionKind;
  rows: ResultRow[];
}

/** Null while the board shows the live session. */
export function pickedResults(input: PickedResultsInput): PickedResults | null {
  const sessionNum = chosenSessionNum(input);
  if (sessionNum === null) return null;
  const round = finished(input.roundResults).find((result) => result.sessionNum === sessionNum);
  const session = finished(input.sessionResults).find((result) => result.sessionNum === sessionNum);
  const kind = resultKind(sessionNum, input.sessionNum, round !== undefined, session !== undefined);
  if (kind === 'round' && round) {
    return { sessionNum, label: round.roundLabel, kind: 'race', rows: round.rows };
  }
  if (kind === 'session' && session) {
    return { sessionNum, label: session.label, kind: session.kind, rows: session.rows };
  }
  return null;
}

export function chosenSessionNum({ pick, latch, subSessionId, sessionNum }: SessionChoice): number | null {
  const latched = resolveSourcePick(latch, subSessionId);
  return resolveSourcePick(pick, subSessionId) ?? (latched === sessionNum ? null : latched);
}

/** Where the results of a session stand. The live session has none but those of a finished round. */
export function resultKind(
  sessionNum: number,
  liveSessionNum: number,
  hasRound: boolean,
  hasSession: boolean,
): 'round' | 'session' | null {
  if (hasRound) return 'round';
  return hasSession && sessionNum !== liveSessionNum ? 'session' : null;
}

/** The finished sessions in the order of the event. */
export function resultChoices(
  roundResults: readonly RoundResult[] | null,
  sessionResults: readonly SessionResult[] | null,
  liveSessionNum: number,
): ResultChoice[] {
  const rounds = finished(roundResults).map(
    ({ sessionNum, roundLabel: label }): ResultChoice => ({
      sessionNum,
      label,
      race: true,
      sessionClass: 'race',
    }),
  );
  const sessions = finished(sessionResults).map(
    ({ sessionNum, label, kind, warmup }): ResultChoice => ({
      sessionNum,
      label,
      race: kind === 'race',
      sessionClass: sessionClassOf(kind, label, warmup),
    }),
  );
  const choices = new Map<number, ResultChoice>();
  for (const choice of [...rounds, ...sessions]) {
    if (choice.sessionNum !== liveSessionNum && !choices.has(choice.sessionNum))
      choices.set(choice.sessionNum, choice);
  }
  return [...choices.values()].sort((a, b) => a.sessionNum - b.sessionNum);
}

/** Simulators run warm-ups as practice sessions, which only the name tells apart. */
export function sessionClassOf(kind: SessionKind, label: string, warmup = false): SessionClass {
  if (kind === 'race') return 'race';
  if (warmup || /^warm[ -]?up\b/i.test(label.trim())) return 'warmup';
  return kind === 'unknown' ? 'other' : kind;
}

/** The last session that counted for something: practice only when there was nothing else. */
export function previousSessionNum(
  sessions: readonly Pick<ResultChoice, 'sessionNum' | 'sessionClass'>[],
  beforeNum = Number.POSITIVE_INFINITY,
): number | null {
  const earlier = sessions.filter(
    ({ sessionNum, sessionClass }) => sessionNum < beforeNum && sessionClass !== 'warmup',
  );
  const counting = earlier.some(
    ({ sessionClass }) => sessionClass === 'race' || sessionClass === 'qualifying',
  )
    ? earlier.filter(({ sessionClass }) => sessionClass !== 'practice')
    : earlier;
  return counting.length > 0 ? Math.max(...counting.map(({ sessionNum }) => sessionNum)) : null;
}

function finished<Result extends RoundResult | SessionResult>(results: readonly Result[] | null): Result[] {
  return (results ?? []).filter(({ current, rows }) => !current && rows.length > 0);
}
