// What race control would do now. One look at the race, about once a second; the state remembers the last one.
// Only changes count: a rule that is made in the middle of a race, or a page that is loaded anew, punishes nobody for
// what is long over.
import { isCautionFlag, isUnderCaution } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoRaceControlConfig } from '#common/domain/scene/autoRaceControl.ts';
import { isBeforeStart, isFlagOut } from '#common/race/raceStates.ts';
import { lookAtCar } from './carPoints.ts';
import { cautionSteps, isRunning, pitOpening } from './cautionSteps.ts';
import { findCluster } from './clusters.ts';
import { duePlannedCaution } from './plannedCautions.ts';
import {
  type AutoRaceControlAction,
  type AutoRaceControlSnapshot,
  type AutoRaceControlState,
  actionOf,
  type CarMemory,
  isInFinalLaps,
} from './raceControlState.ts';
import { ruleActionCommand } from './ruleActionCommand.ts';
import { ruleHits } from './ruleHits.ts';

/** After a longer break nobody knows whether a car was held up all the time. */
const BREAK_MS = 5000;

/**
 * Changes the state in place. While the actions are worked out, state.cars and state.isStartAhead
 * are still those of the last look; they are replaced afterwards. The caller must bring the
 * returned keys back in snapshot.done, or the same answer may come again.
 */
export function evaluateAutoRaceControl(
  state: AutoRaceControlState,
  snapshot: AutoRaceControlSnapshot,
  config: AutoRaceControlConfig,
): AutoRaceControlAction[] {
  // A replay shows the cars as they were: learnt from it, the present would look like news.
  if (snapshot.observeOnly) {
    // This way out passes by the filter at the end, so the done keys are checked here.
    // wasUnderCaution stays as the last live look left it.
    const isNew = ({ key }: AutoRaceControlAction) => !snapshot.done.has(key);
    return state.wasUnderCaution ? pitOpening(state, snapshot, config).filter(isNew) : [];
  }
  if (!snapshot.isRace) return [];
  const { now, flag, leaderLap, raceSec, racePhase, paceMode } = snapshot;
  if (now - state.lookedAt > BREAK_MS) state.heldSince.clear();
  state.lookedAt = now;
  // Set once for each state. With the leader on lap 10 it holds 9, the laps he has done: a stage
  // at 9 is over, one at 10 is still to come.
  state.firstLook ??= { lap: leaderLap - 1, sec: raceSec ?? 0 };

  const isCaution = flag === 'caution';
  // Compared with false, not null: a page that is loaded during a caution gets its number and
  // start below, but no beginning.
  const hasJustBegun = isCaution && state.wasUnderCaution === false;
  if (isCaution && !state.wasUnderCaution) {
    // At least one more than the last, even if the count fell back: after caution 2, a new one
    // that still counts 2 becomes 3. Later changes of the count don't rename it.
    const cautionNumber = Math.max(snapshot.cautionCount, state.cautionNumber + 1);
    Object.assign(state, { cautionStartedAt: now, cautionNumber, lastCautionAt: now, cautionLap: leaderLap });
  }
  state.wasUnderCaution = isCaution;
  if (isCaution) state.lastCautionAt = now;

  const { windowSec } = config.penalties;
  const cars = new Map(
    snapshot.cars.map((car) => [car.carIdx, lookAtCar(snapshot, car, windowSec, state.cars.get(car.carIdx))]),
  );
  const isOver = isFlagOut(racePhase, flag);
  const isStartAhead = isBeforeStart('race', racePhase);
  const isStopped = isUnderCaution(paceMode, flag, racePhase) || isStartAhead;
  if (isStopped) state.pacedLap = leaderLap;
  const actions: AutoRaceControlAction[] = [];
  if (isCaution) actions.push(...cautionSteps(state, snapshot, config, hasJustBegun));
  else if (!isStopped && !isOver) {
    actions.push(...jumpStarts(state, snapshot, config), ...penalties(state, snapshot, config, cars));
    actions.push(...ruleActions(state, snapshot, config, cars));
    // Runs after the rules, which may already have used up incidents and started the cooldown. A
    // yellow from them also holds back a planned caution in this look.
    if (!actions.some(({ kind }) => kind === 'yellow')) actions.push(...caution(state, snapshot, config));
  }
  state.isStartAhead = isStartAhead;
  // Points that come while the race is neutralised are judged once it goes on.
  state.cars = isCautionFlag(flag) ? new Map([...cars].map((car) => asJudged(car, state.cars))) : cars;
  // Two rules, or two cars in one message, may come to the same line: once is enough.
  const known = new Set(snapshot.done);
  // The first of equal keys or lines wins. The known set is built anew in each look, so a line may
  // come again later under another key, like a second drive-through for the same car.
  return actions.filter(({ key, line }) => {
    const isNew = !known.has(key) && !known.has(line);
    known.add(key).add(line);
    return isNew;
  });
}

function asJudged(
  [carIdx, now]: [number, CarMemory],
  judged: AutoRaceControlState['cars'],
): [number, CarMemory] {
  // Laps move on but points stay: a car that goes from 7 to 13 under caution is kept at 7, so the
  // first look after it sees the whole step. A car not seen before starts from its present points.
  const { points, recentPoints, incidents } = judged.get(carIdx) ?? now;
  return [carIdx, { ...now, points, recentPoints, incidents }];
}

function caution(
  state: AutoRaceControlState,
  snapshot: AutoRaceControlSnapshot,
  { caution: rule, scheduler }: AutoRaceControlConfig,
): AutoRaceControlAction[] {
  const planned = duePlannedCaution(state, snapshot, scheduler);
  if (planned) {
    state.lastCautionAt = snapshot.now;
    const { key, message, pacelaps, cause } = planned;
    return yellow({ key, message, pacelaps, cause, reason: message || 'Planned caution' });
  }
  const isSent = (key: string) => key.startsWith('caution:') && !snapshot.unsent.has(key);
  // Stage, timed, random and rule cautions have keys with other beginnings, so they don't count
  // towards maxPerRace.
  const sent = [...snapshot.done].filter(isSent).length;
  // The first count is only learnt. Later growth, such as an offer the operator takes after a
  // while, starts the cooldown from then.
  if (sent > (state.cautionsSent ?? sent)) state.lastCautionAt = snapshot.now;
  state.cautionsSent = sent;
  // The cars that a crash still catches belong to it.
  if (snapshot.now - state.lastCrashAt < rule.clusterWindowSec * 1000) {
    for (const { id } of snapshot.incidents) state.consumed.add(id);
  }
  const isAllowed =
    rule.enabled &&
    snapshot.leaderLap >= rule.minLap &&
    !isInFinalLaps(snapshot, rule.noCautionFinalLaps) &&
    (rule.maxPerRace === 0 || sent < rule.maxPerRace) &&
    snapshot.now - state.lastCautionAt >= rule.cooldownSec * 1000;
  const cluster = isAllowed ? findCluster(state, snapshot, rule) : null;
  if (!cluster) return [];
  for (const { id } of cluster.rows) state.consumed.add(id);
  // Set although nobody has sent it yet, whereas lastCautionAt waits until the key counts as sent.
  // Reports that follow don't move it, so the window doesn't grow.
  state.lastCrashAt = snapshot.now;
  const key = `caution:${Math.round(cluster.rows[0]?.sessionTime ?? 0)}`;
  const message = rule.message === 'auto' ? cluster.words : rule.message;
  return yellow({ key, message, pacelaps: 0, cause: cluster.cause, reason: cluster.words });
}

interface Yellow extends Pick<AutoRaceControlAction, 'key' | 'reason' | 'cause'> {
  readonly message: string;
  readonly pacelaps: number;
}

/**
 * The pace laps follow as a line of their own: a stage at lap 10 gives stage:10 and, if it has
 * any, stage:10:pace. An empty message is left out of the command.
 */
function yellow({ message, pacelaps: laps, ...action }: Yellow): AutoRaceControlAction[] {
  const pace = { key: `${action.key}:pace`, kind: 'pacelaps', reason: `${laps} pace laps` } as const;
  return [
    ...actionOf({ ...action, kind: 'yellow', command: { kind: 'yellow', ...(message && { message }) } }),
    ...(laps > 0 ? actionOf({ ...pace, command: { kind: 'pacelaps', laps } }) : []),
  ];
}

/** Who has come past others before the start. */
function jumpStarts(
  { isStartAhead }: AutoRaceControlState,
  { cars }: AutoRaceControlSnapshot,
  { jumpStart }: AutoRaceControlConfig,
): AutoRaceControlAction[] {
  // isStartAhead is still that of the last look, so this speaks in just the one look where the
  // field gets going.
  if (!jumpStart.enabled || !isStartAhead) return [];
  // Who doesn't start, or does so from the pits, leaves his place to those behind him.
  const starters = cars.filter(isRunning);
  const startOf = ({ startPosition, position }: StandingsCar) => startPosition ?? position;
  return starters.flatMap((car) => {
    const inFrontAtStart = starters.filter((other) => startOf(other) < startOf(car)).length;
    // A car that started fifth had four in front; now first, it has none and has gained 4.
    const gained = inFrontAtStart - starters.filter(({ position }) => position < car.position).length;
    const found = ruleActionCommand({ type: jumpStart.penalty }, car, 'Jump start');
    if (gained < jumpStart.positionsGained || !found) return [];
    const cause = { key: 'jumpStart', values: { n: gained } };
    return actionOf({ ...found, key: `jump:${car.carIdx}`, car, cause, penaltyReason: 'Jump start' });
  });
}

const tiers = [
  { of: 'dqPoints', action: { type: 'dsq' } },
  { of: 'driveThroughPoints', action: { type: 'driveThrough' } },
  { of: 'warnPoints', action: { type: 'warning' } },
] as const;

/** Only the gravest that a car has just come to. */
function penalties(
  state: AutoRaceControlState,
  { cars }: AutoRaceControlSnapshot,
  { penalties: rule }: AutoRaceControlConfig,
  now: ReadonlyMap<number, CarMemory>,
): AutoRaceControlAction[] {
  if (!rule.enabled) return [];
  return cars.flatMap((car) => {
    const before = state.cars.get(car.carIdx);
    const points = now.get(car.carIdx)?.recentPoints ?? 0;
    // Only the step over a limit counts, and 0 switches a limit off. If several are passed at
    // once, the order of tiers picks the gravest. A car without a memory from the last look gets
    // none.
    const tier = tiers.find(
      ({ of }) => before && rule[of] > 0 && before.recentPoints < rule[of] && points >= rule[of],
    );
    if (!tier) return [];
    const found = ruleActionCommand(tier.action, car, `${points} incident points`);
    if (!found) return [];
    // Within a window, points may fall and reach the limit again; the lap then makes a new key.
    // Without a window a tier comes once per car in a session.
    const again = rule.windowSec > 0 ? `:${car.lap}` : '';
    const cause = { key: 'points', values: { n: points } };
    const key = `points:${tier.of}:${car.carIdx}${again}`;
    return actionOf({ ...found, key, car, cause, penaltyReason: 'Incident points' });
  });
}

function ruleActions(
  state: AutoRaceControlState,
  snapshot: AutoRaceControlSnapshot,
  { rules }: AutoRaceControlConfig,
  cars: ReadonlyMap<number, CarMemory>,
): AutoRaceControlAction[] {
  return rules.flatMap((rule) => {
    if (!rule.enabled) return [];
    const { trigger, action, oncePerCar, actionDelaySec } = rule;
    const name = rule.name.trim();
    return ruleHits({ state, snapshot, cars }, rule).flatMap(({ car, occurrence, consumed = [] }) => {
      const found = ruleActionCommand(action, car, name);
      if (!found) return [];
      const who = car ? `:${car.carIdx}` : '';
      // Without the occurrence the key stays the same all session, so the car is answered once.
      // Hits without a car keep it.
      const when = car && oncePerCar ? '' : `:${occurrence}`;
      // Rules without a name differ by their points.
      const points = 'points' in trigger ? trigger.points : '';
      const key = `rule:${name}:${trigger.type}${points}>${action.type}${who}${when}`;
      const own = {
        ...(actionDelaySec !== undefined && { actionDelaySec }),
        ...(name && { penaltyReason: name }),
      };
      const first = actionOf({ ...found, ...own, key, car });
      // A line that couldn't be written must use up no incidents and start no cooldown.
      if (first.length === 0 || found.kind !== 'yellow') return first;
      for (const id of consumed) state.consumed.add(id);
      state.lastCautionAt = snapshot.now;
      const laps = action.type === 'fcy' ? (action.pacelaps ?? 0) : 0;
      if (laps === 0) return first;
      const reason = `${name}: ${laps} pace laps`;
      const command = { kind: 'pacelaps', laps } as const;
      return [...first, ...actionOf({ ...own, key: `${key}:pace`, kind: 'pacelaps', command, reason })];
    });
  });
}
