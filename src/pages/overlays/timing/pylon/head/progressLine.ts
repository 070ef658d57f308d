// The line at the head of a tower: how far the race has come, or what is happening to it.
import { isUnderCaution, type SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { PylonWord } from '#common/domain/scene/ovalPylon/words.ts';
import { isBeforeStart, isFinalLapNow, isRacing, raceIsOver } from '#common/race/raceStates.ts';
import { stageLapsToGo, stagePosition } from '#common/race/stages.ts';
import { scheduledLapsTotal } from '../../../../logic/race/lapDisplay.ts';
import { partsText, type TextPart, templateParts } from '../../../../logic/race/templateParts.ts';

export type ProgressWords = Readonly<Record<PylonWord | 'redFlag', string>>;
export type ProgressFormat = Pick<OvalPylon['headerFormat'], 'lapLine' | 'stageLine'>;

/**
 * `text` is `parts` joined: the one serves to measure the line, the other to style it.
 */
export interface ProgressLine {
  state: 'unofficial' | 'white' | 'racing' | 'stagecomplete' | 'onetogreen' | 'caution' | 'red' | 'prerace';
  /**
   * Tells apart lines that share the state "racing"; null for a line that needs no such mark.
   */
  sub: 'overtime' | 'restart' | 'togo' | null;
  text: string;
  parts: TextPart[];
}

export interface ProgressInput {
  /**
   * Only the fields that the line depends on, so a caller can override a few of them in a copy.
   */
  session: Pick<
    SessionPayload,
    | 'sessionKind'
    | 'racePhase'
    | 'paceMode'
    | 'oneToGreen'
    | 'sessionLapsTotal'
    | 'sessionLapsScheduled'
    | 'resultsOfficial'
  >;
  flag: SimFlag;
  /** The lap that the leader is on. */
  leaderLap: number | null;
  finishSeen: boolean;
  timedFinalLap: boolean;
  /** The tower shows the results. */
  resultsLatched: boolean;
  /** The laps at which stages end. */
  stageEnds: readonly number[];
  /** The first laps after a caution. */
  isRestart: boolean;
  /** Under caution the laps are told too. */
  lapLines: boolean;
  /** The last laps are counted down, from here on; 0 = never. */
  lapsToGoFrom: number;
  format: ProgressFormat;
  /** Shown before the start and outside races; blank = the word for the race. */
  preRaceText: string;
}

/**
 * A chain of early returns in which the order is the priority: results, final lap, overtime, red
 * flag, completed stage, one to green, caution, before the start, restart, countdown, and at last
 * the plain progress. Moving a step changes what is shown whenever two of them hold at once.
 */
export function progressLine(race: ProgressInput, words: ProgressWords): ProgressLine {
  const { session, flag, finishSeen, format, stageEnds } = race;
  const { sessionKind, racePhase } = session;
  // 0 stands for no lap yet; below it leads to no progress and to the text from before the start.
  const leaderLap = race.leaderLap ?? 0;
  const total = scheduledLapsTotal(session.sessionLapsScheduled, session.sessionLapsTotal);
  const isUnofficial = raceIsOver(sessionKind, racePhase, flag, finishSeen) && !session.resultsOfficial;
  if (race.resultsLatched || isUnofficial) return line('unofficial', words.unofficial);
  if (isFinalLapNow(sessionKind, racePhase, flag, finishSeen, race.timedFinalLap))
    return line('white', words.finalLap);

  const isSlow = isUnderCaution(session.paceMode, flag, racePhase);
  // Overtime is announced only while the field races. Under caution the later steps speak, so the
  // caution is not hidden.
  if (!isSlow && isRacing(sessionKind, racePhase) && isOvertime(total, session.sessionLapsTotal, leaderLap))
    return line('racing', words.overtime, { sub: 'overtime' });

  // Null without a total or before lap 1. It is worked out this early because the stopped lines
  // add it as well.
  const progress = total && leaderLap >= 1 ? stageProgress(leaderLap, total, stageEnds, words, format) : null;
  const stopped = (state: 'caution' | 'red', word: string) => {
    const parts = templateParts(word, {});
    // With lap lines a caution reads "YELLOW | LAP 12/60", without them or without progress just
    // "YELLOW".
    return ofParts(state, race.lapLines && progress ? [...parts, breakPart, ...progress] : parts);
  };
  // Whatever else has happened: nobody races on.
  if (flag === 'red') return stopped('red', words.redFlag);
  const lapsDone = leaderLap - 1;
  // Finds a stage that ended on the last completed lap or the one before. With an end at 10, laps
  // 11 and 12 match (10 and 11 done), lap 13 no longer does. No match gives -1; the index counts
  // from 0, hence the + 1 for the name.
  const stageDone = stageEnds.findLastIndex((end) => end <= lapsDone && end > lapsDone - 2);
  if (isSlow && stageDone >= 0)
    return line('stagecomplete', words.stageComplete, { values: { stage: stageDone + 1 } });
  if (session.oneToGreen) return line('onetogreen', words.oneToGreen);
  if (flag === 'caution') return stopped('caution', words.caution);
  if (sessionKind !== 'race' || isBeforeStart(sessionKind, racePhase) || leaderLap < 1)
    return line('prerace', race.preRaceText || words.race);

  // The current lap counts: on lap 57 of 60 there are 4 left, on lap 60 there is 1. Past the total
  // it is 0 or less, which the countdown below leaves out.
  const lapsLeft = total ? total - leaderLap + 1 : null;
  // On the last lap a restart gives way, so that the final lap can be announced.
  if (race.isRestart && lapsLeft !== 1) return line('racing', words.restart, { sub: 'restart' });
  if (lapsLeft !== null && lapsLeft >= 1 && lapsLeft <= race.lapsToGoFrom) {
    if (lapsLeft === 1) return line('white', words.finalLap);
    return line('racing', words.lapsToGo, { sub: 'togo', values: { n: lapsLeft }, countdownKey: 'n' });
  }
  return progress ? ofParts('racing', progress) : line('racing', words.race);
}

/** "LAP 12/60", with stages where in its stage the race is. */
export function stageProgress(
  leaderLap: number,
  totalLaps: number,
  stageEnds: readonly number[],
  words: ProgressWords,
  { lapLine, stageLine }: ProgressFormat,
): TextPart[] {
  // A lap beyond the distance is held at the total, so the line never reads 61/60.
  const lap = Math.min(Math.max(1, leaderLap), totalLaps);
  const lapParts = templateParts(lapLine === 'pipe' ? words.progressPipe : words.progress, {
    lap,
    total: totalLaps,
  });
  if (stageEnds.length === 0) return lapParts;
  const position = stagePosition(stageEnds, lap, totalLaps);
  // With stages ending at 20 and 40 of 60 laps, lap 25 is lap 5 of the 20 in stage 2, with 16 to
  // go.
  const { stage, lapInStage, stageLen } = position;
  const toGo = stageLapsToGo(position);
  const values = { lap, total: totalLaps, stage, lapInStage, stageLen, toGo };
  // This template stands alone, as in "STAGE 2 - LAP 5/20". The other combinations put the stage
  // behind the lap of the race.
  if (stageLine === 'lapInStage' && lapLine !== 'pipe') return templateParts(words.progressStage, values);
  const stageWords = {
    toGo: words.stageToGo,
    lapInStagePipe: words.stagePipe,
    lapInStage: words.stageOf,
  }[stageLine];
  // Naming toGo makes its number a `go` part, styled apart from the other numbers.
  return [...lapParts, breakPart, ...templateParts(stageWords, values, 'toGo')];
}

/**
 * PylonProgressText looks for this kind first when it splits a line in two. One object serves all
 * lines, so it must not be changed in place.
 */
const breakPart: TextPart = { kind: 'brk', text: ' | ' };

/** The race runs longer than planned, as after a caution on the last laps. `liveTotal`: the distance of now. */
function isOvertime(scheduled: number | null, liveTotal: number | null, leaderLap: number): boolean {
  // Without a scheduled distance there is nothing to run beyond.
  if (scheduled === null) return false;
  // Of 60 scheduled laps, lap 62 is overtime in any case, as 61 are done. Lap 61 is so only once
  // the live total has been raised, say to 62.
  return leaderLap - 1 > scheduled || ((liveTotal ?? 0) > scheduled && leaderLap > scheduled);
}

interface LineOptions {
  sub?: ProgressLine['sub'];
  values?: Parameters<typeof templateParts>[1];
  /**
   * The key among `values` whose number is shown as a countdown.
   */
  countdownKey?: string;
}

function line(
  state: ProgressLine['state'],
  template: string,
  { sub, values = {}, countdownKey }: LineOptions = {},
): ProgressLine {
  return ofParts(state, templateParts(template, values, countdownKey), sub);
}

function ofParts(
  state: ProgressLine['state'],
  parts: TextPart[],
  sub: ProgressLine['sub'] = null,
): ProgressLine {
  // The text is derived from the parts here and nowhere else, so the two cannot drift apart.
  return { state, sub, text: partsText(parts), parts };
}
