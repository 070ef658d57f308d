// What outlives a session: the results of a finished race stay up, the state of the pit lane doesn't.
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { SourcePick } from '#common/domain/scene/sourcePick.ts';
import { isCooldown, isRacing } from '#common/race/raceStates.ts';
import { epochSessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import type { PitLaneMemory } from '../../race/store/onAirMemory.ts';

/** The session of the last live state. */
export interface ResultsMemo extends SourcePick {
  readonly sessionKey: string;
  readonly finishedRace: boolean;
}

type LatchedState = Pick<
  SimState,
  'subSessionId' | 'sessionNum' | 'eventEpoch' | 'sessionKind' | 'racePhase' | 'resultsOfficial' | 'replay'
>;
type LatchConfig = Pick<SceneConfig, 'features' | 'grid' | 'results'>;

/** The session that the results board keeps, and what to remember for the next state. */
export function nextResultsLatch(
  memo: ResultsMemo | null,
  state: LatchedState,
  config: LatchConfig,
): { memo: ResultsMemo | null; latch: SourcePick | null } {
  if (state.replay.state !== 'live') return { memo, latch: config.results.sessionLatch };
  const { subSessionId, sessionNum, sessionKind, racePhase, resultsOfficial } = state;
  const sessionKey = epochSessionKey(state);
  const finishedRace = sessionKind === 'race' && (isCooldown(racePhase) || resultsOfficial);
  return {
    memo: { sessionKey, subSessionId, sessionNum, finishedRace },
    latch: latchFor(memo?.sessionKey === sessionKey ? null : memo, state, config),
  };
}

/** `left`: the session that has just ended. */
function latchFor(left: ResultsMemo | null, state: LatchedState, config: LatchConfig): SourcePick | null {
  const { sessionLatch: held, autoAtFinish } = config.results;
  const { subSessionId, sessionNum } = state;
  // The grid has taken their place.
  const isShown = isOverlayOn(config, 'results') && !config.grid.active;
  const previous =
    left && isShown && left.subSessionId === subSessionId
      ? { subSessionId, sessionNum: left.sessionNum }
      : null;
  if (!held) return previous && (!autoAtFinish || left?.finishedRace) ? previous : null;

  if (held.subSessionId !== subSessionId) return null;
  const isNextRace = isRacing(state.sessionKind, state.racePhase);
  if (autoAtFinish && isNextRace && sessionNum !== held.sessionNum) return null;
  return previous && left?.finishedRace && previous.sessionNum !== held.sessionNum ? previous : held;
}

/** Boards that were called up in an earlier session: they would come up by themselves at the end of this race. */
export function boardsOfBefore(
  state: SimState,
  { overlayCues }: Pick<SceneConfig, 'overlayCues'>,
): ScenePatch | null {
  if (state.replay.state !== 'live' || !isRacing(state.sessionKind, state.racePhase)) return null;
  const session = sessionKey(state);
  const left = (['results', 'podium'] as const).filter((key) => {
    const cue = overlayCues[key];
    return cue?.mode === 'hold' && cue.session && session && cue.session !== session;
  });
  if (left.length === 0) return null;
  return {
    features: Object.fromEntries(left.map((key) => [key, false])),
    overlayCues: Object.fromEntries(left.map((key) => [key, null])),
  };
}

export const emptyPitLane: PitLaneMemory = {
  pitLane: null,
  sessionKey: null,
  neutralised: false,
  isUnseen: false,
};

/** A new session opens the lane; green takes back what race control closed for a caution. */
export function nextPitLaneState(
  memory: PitLaneMemory,
  { sessionKey, flag, live }: { sessionKey: string; flag: SimFlag; live: boolean },
): PitLaneMemory {
  if (!live) return memory.isUnseen ? memory : { ...memory, isUnseen: true };
  const isNext = memory.sessionKey !== null && memory.sessionKey !== sessionKey;
  const pitLane = isNext ? null : memory.pitLane;
  // The green shows for a few seconds only: a replay or a restart of the service can miss it.
  const isGreen = flag === 'green' || (memory.isUnseen && !isCautionFlag(flag));
  const isReopened = isGreen && memory.neutralised;
  return {
    pitLane: isReopened && pitLane?.source === 'admin' ? null : pitLane,
    sessionKey,
    neutralised: !isReopened && (memory.neutralised || isCautionFlag(flag)),
    isUnseen: false,
  };
}
