// What goes on for a while, seen in how a car moves.
import { isHeldUp } from './findHits.ts';
import { incidentSeverityWeights } from './incidentKinds.ts';
import type { CarTrack, HeldState } from './incidentState.ts';
import { addRecord, isOpen, type Report, type Runner } from './reportIncident.ts';

const CONFIDENCE: Readonly<Record<HeldState, number>> = { off: 0.45, stopped: 0.7, mech: 0.7, slow: 0.45 };
/** Long enough for a driver who lets others pass. */
const SLOW_HOLD_MS = 20_000;

/** `isExplained`: whether a car that is slow since then may be so for a flag. */
export function reportStates(
  report: Report,
  runner: Runner,
  field: readonly Runner[],
  at: number,
  isExplained: (since: number) => boolean,
): void {
  const { car, track } = runner;
  const { tuning, wallTime } = report;
  const holds: Readonly<Record<HeldState, number>> = {
    stopped: tuning.stoppedHoldMs,
    mech: tuning.mechHoldMs,
    off: tuning.offHoldMs,
    slow: SLOW_HOLD_MS,
  };
  for (const [state, since] of track.since) {
    // Nobody leaves the track for a flag. For a car that is slow the time begins anew.
    if (state !== 'off' && isExplained(since)) {
      track.since.set(state, at);
      continue;
    }
    if (at - since < holds[state] || track.reported.has(state)) continue;
    // Whoever braked for a wreck just before the flag can't get faster again.
    const isUnderFlag = report.state.flagAt !== null && !hasOwnTrouble(track, at - since, report);
    if (state === 'slow' && (isUnderFlag || isHeldUp(runner, field, at))) {
      track.since.set(state, at);
      continue;
    }
    const isPartOfHit = state === 'off' && track.last !== null && isOpen(track.last, report);
    if (!isPartOfHit) {
      if (track.last && wallTime - track.last.wallTime < tuning.perCarCooldownMs) continue;
      const confidence = CONFIDENCE[state];
      if (confidence >= tuning.minConfidence) {
        const id = addRecord(report, car, {
          kind: state,
          source: 'predicted',
          confidence,
          evidence: [{ sign: 'lasted', n: Math.round((at - since) / 1000) }],
          delta: incidentSeverityWeights[state],
        });
        track.last = { id, kind: state, wallTime, cars: new Set([car.carIdx]) };
      }
    }
    track.reported.add(state);
    // A car that stands creeps, too, and one that creeps is slow.
    if (state === 'stopped') track.reported.add('mech');
    if (state !== 'off') track.reported.add('slow');
  }
}

/** Whether it got slow in an incident. */
function hasOwnTrouble({ last }: CarTrack, slowForMs: number, { wallTime, tuning }: Report): boolean {
  return last !== null && wallTime - last.wallTime <= slowForMs + tuning.upgradeMs;
}
