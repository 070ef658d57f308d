// What race control does while a caution is out: pit lane, wave-bys, the line-up for the restart.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoRaceControlConfig } from '#common/domain/scene/autoRaceControl.ts';
import { hasFreePassBit, hasWaveAroundBit } from '#common/race/freePass.ts';
import {
  type AutoRaceControlAction,
  type AutoRaceControlSnapshot,
  type AutoRaceControlState,
  actionOf,
} from './raceControlState.ts';

export function cautionSteps(
  state: AutoRaceControlState,
  snapshot: AutoRaceControlSnapshot,
  config: AutoRaceControlConfig,
  hasJustBegun: boolean,
): AutoRaceControlAction[] {
  const { pits, waveby, restart } = config;
  const { done, leaderLap, oneToGreen } = snapshot;
  const key = (step: string) => `${step}:${state.cautionNumber}`;
  const actions: AutoRaceControlAction[] = [];

  if (hasJustBegun) {
    if (pits.enabled && pits.closeOnCaution) {
      const command = { kind: 'pitclose' } as const;
      actions.push(
        ...actionOf({ key: key('pitclose'), kind: 'pitclose', command, reason: 'Pit lane closed' }),
      );
    }
    if (restart.mode !== 'inherit') {
      const command = { kind: 'restart', mode: restart.mode } as const;
      const reason = `Restart in ${restart.mode} file`;
      actions.push(...actionOf({ key: key('restart'), kind: 'restart', command, reason }));
    }
    if (restart.defaultPacelaps > 0) {
      const command = { kind: 'pacelaps', laps: restart.defaultPacelaps } as const;
      const reason = `${restart.defaultPacelaps} pace laps`;
      actions.push(...actionOf({ key: key('pacelaps'), kind: 'pacelaps', command, reason }));
    }
  }
  actions.push(...pitOpening(state, snapshot, config));

  const paceLaps = leaderLap - state.cautionLap;
  if (waveby.enabled && paceLaps >= 1 && !oneToGreen) {
    const waved = [...done].filter((name) => name.startsWith(`${key('waveby')}:`));
    const isNew = ({ car }: { car: StandingsCar }) => !done.has(`${key('waveby')}:${car.carIdx}`);
    const lapped = lappedCars(snapshot.cars, waveby).filter(isNew);
    for (const { car, laps } of lapped.slice(0, Math.max(0, waveby.maxPerCaution - waved.length))) {
      const cause = { key: 'lapsDown', values: { n: laps } };
      const reason = `Wave-by: ${laps} down`;
      const command = { kind: 'waveby' } as const;
      const name = `${key('waveby')}:${car.carIdx}`;
      actions.push(...actionOf({ key: name, kind: 'waveby', command, car, reason, cause }));
    }
  }
  const isLineUpDue = paceLaps >= restart.lineupAfterPaceLaps && !(restart.holdOnOneToGo && oneToGreen);
  if (restart.classSeparation && isLineUpDue) {
    for (const car of behindTheFastestClass(snapshot.cars)) {
      const cause = { key: 'classes' };
      const reason = 'Restart by class';
      const name = `${key('lineup')}:${car.carIdx}`;
      actions.push(...actionOf({ key: name, kind: 'eol', command: { kind: 'eol' }, car, reason, cause }));
    }
  }
  return actions;
}

/** It goes by the clock alone, so it is due in a replay, too. */
export function pitOpening(
  { cautionNumber, cautionStartedAt }: AutoRaceControlState,
  { now, done }: Pick<AutoRaceControlSnapshot, 'now' | 'done'>,
  { pits }: AutoRaceControlConfig,
): AutoRaceControlAction[] {
  const isDue = now - cautionStartedAt >= pits.openAfterSec * 1000;
  if (!pits.enabled || !isDue || !done.has(`pitclose:${cautionNumber}`)) return [];
  const key = `pitopen:${cautionNumber}`;
  return actionOf({ key, kind: 'pitopen', command: { kind: 'pitopen' }, reason: 'Pit lane open' });
}

export function isRunning({ trackLoc, onPitRoad }: StandingsCar): boolean {
  return trackLoc === 'on-track' && !onPitRoad;
}

/** Behind the pace car everybody is within this part of a lap of the leader, whole laps aside. */
const BUNCHED = 0.25;
/** So near to the line a lap may be counted already, or not yet. */
const AT_LINE = 0.1;

function lappedCars(
  cars: readonly StandingsCar[],
  { minLapsDown, perClass }: AutoRaceControlConfig['waveby'],
): { car: StandingsCar; laps: number }[] {
  const running = cars.filter(isRunning).sort((a, b) => a.position - b.position);
  const isCounted = ({ lapDistPct: pct }: StandingsCar) => pct > AT_LINE && pct < 1 - AT_LINE;
  const distance = ({ lapsCompleted, lapDistPct }: StandingsCar) => lapsCompleted + lapDistPct;
  return running.flatMap((car) => {
    // The simulator gives laps back, too, and whoever is penalised gets none. The end of the line is none: classes go there.
    const isPenalised = ['black', 'dsq', 'meatball'].includes(car.carFlag);
    if (isPenalised || hasFreePassBit(car.paceFlags) || hasWaveAroundBit(car.paceFlags)) return [];
    const leader = running.find(({ classId }) => !perClass || classId === car.classId);
    if (!leader || !isCounted(leader) || !isCounted(car)) return [];
    const behind = distance(leader) - distance(car);
    const laps = Math.round(behind);
    return laps >= minLapsDown && Math.abs(behind - laps) <= BUNCHED ? [{ car, laps }] : [];
  });
}

/** Sent to the end one after the other, they stand class by class behind the first one. */
function behindTheFastestClass(cars: readonly StandingsCar[]): StandingsCar[] {
  const order = cars.filter(isRunning).sort((a, b) => a.position - b.position);
  const classes = [...new Set(order.map(({ classId }) => classId))];
  return classes.slice(1).flatMap((classId) => order.filter((car) => car.classId === classId));
}
