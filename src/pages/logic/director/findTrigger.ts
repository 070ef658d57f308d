// What calls for the camera at this tick, and what has to wait because the shot has only begun.
import { carByIdx } from '#common/race/carTables.ts';
import { isSelectionOwed } from './airTime.ts';
import {
  battleTriggers,
  type CameraTrigger,
  fastestLapTriggers,
  fastestSectorTriggers,
  incidentTriggers,
  isLeaderTrigger,
  leadChangeTrigger,
  overtakeTriggers,
  pickTrigger,
} from './cameraTriggers.ts';
import type { DirectorTick } from './directorTick.ts';
import { type CameraCandidate, isBattleReason } from './scoreCameraTargets.ts';

const SERIOUS_PRIORITY = 5;
/** Viewers follow the fights for these places. */
const FRONT_PLACES = 10;

/** `next` is where the camera would go otherwise. Changes the memory: what it answers is used up. */
export function findTrigger(tick: DirectorTick, next: CameraCandidate | null): CameraTrigger | null {
  const { memory, view, settings, context, eligible, onAirIdx, companions, now } = tick;
  const { config } = settings;
  const isRace = view.sessionKind === 'race';
  const passes = overtakeTriggers(
    view.standings,
    memory.positions,
    eligible,
    !config.overtakeTrigger || !isRace || context.underCaution,
  );
  memory.positions = passes.positions;
  for (const { id, carIdx, otherCarIdx } of context.incidents) {
    if (onAirIdx !== null && (carIdx === onAirIdx || otherCarIdx === onAirIdx)) memory.usedIncidents.add(id);
  }
  const incidents = incidentTriggers(context.incidents, eligible, config, now, memory.usedIncidents);
  const urgent = pickTrigger(
    incidents.filter(isUrgent),
    onAirIdx,
    { triggerCooldownMs: config.incidentCooldownMs },
    memory.lastIncidentAt,
    now,
  );
  if (urgent) return use(tick, urgent);

  const isTooSoon = now - memory.lastCutAt < config.minOnAirSec * 1000;
  // At the start everybody fights with everybody.
  if (view.startLight || isTooSoon || now - memory.lastTriggerAt < config.triggerCooldownMs) return null;
  // What began meanwhile still counts: these are compared with the last time that the camera was free.
  const battles = battleTriggers(
    context.underCaution ? [] : context.battles,
    memory.battleGaps,
    eligible,
    config,
  );
  memory.battleGaps = battles.gaps;
  const lead = leadChangeTrigger(view.standings, memory.leaderIdx, eligible);
  memory.leaderIdx = lead.leaderIdx;
  // In a big field somebody always passes somewhere: far back that neither ends a better fight nor takes its turn.
  const better = next ?? tick.onAir;
  const isOwed = isSelectionOwed(tick);
  const waiting = better?.reasons.some(isBattleReason) ? better.score : 0;
  const triggers = [
    ...incidents,
    ...battles.triggers,
    ...passes.triggers,
    ...(lead.trigger ? [lead.trigger] : []),
    ...(settings.followFastestLap
      ? fastestLapTriggers(view.fastestLaps, eligible, config, now, memory.usedFastestLaps)
      : []),
    // In a race somebody is always fast somewhere.
    ...(settings.followFastestLap && !isRace
      ? fastestSectorTriggers(view.fastestSectors, eligible, config, now, memory.usedFastestSectors)
      : []),
  ].filter((trigger) => {
    const { carIdx, kind } = trigger;
    const target = tick.candidates.find((candidate) => candidate.carIdx === carIdx);
    // When the other car is far back already, there is nothing left to see of the pass.
    const isInTime = kind !== 'overtake' || target?.reasons.some(isBattleReason);
    const isFarBack = (carByIdx(view.standings, carIdx)?.position ?? 0) > FRONT_PLACES;
    const isWorthIt = kind === 'incident' || !isFarBack || (target && target.score >= waiting);
    // While chosen cars are owed air time, they give way to accidents and the lead only.
    const isTheirs = !isOwed || target?.selected || isLeaderTrigger(trigger, view.standings);
    // A lap time can wait while there is a fight to see: it is fresh for some seconds.
    const isMissable = next !== null || (kind !== 'fastestLap' && kind !== 'fastestSector');
    return target && isInTime && isWorthIt && isTheirs && isMissable && !companions.has(carIdx);
  });
  // A story on air may go on, unless the lead is at stake elsewhere.
  const isStoryOn = now < memory.nextCutAt && tick.onAir?.reasons.some(isStory);
  const allowed = isStoryOn ? triggers.filter((one) => isLeaderTrigger(one, view.standings)) : triggers;
  const picked = pickTrigger(allowed, onAirIdx, config, memory.lastTriggerAt, now);
  return picked && use(tick, picked);
}

/** It ends any shot. A car that runs wide can wait, unless it brings the race to a halt. */
function isUrgent({ reason, priority }: CameraTrigger): boolean {
  return reason !== 'off' || priority >= SERIOUS_PRIORITY;
}

function isStory(reason: string): boolean {
  return isBattleReason(reason) || reason === 'incident';
}

function use({ memory, now }: DirectorTick, trigger: CameraTrigger): CameraTrigger {
  memory.lastTriggerAt = now;
  if (trigger.incidentId !== undefined) {
    memory.usedIncidents.add(trigger.incidentId);
    memory.lastIncidentAt = now;
  }
  if (trigger.fastestLapId !== undefined) memory.usedFastestLaps.add(trigger.fastestLapId);
  if (trigger.fastestSectorId !== undefined) memory.usedFastestSectors.add(trigger.fastestSectorId);
  return trigger;
}
