// Decides which of the graphics that claim a screen region is on air, and who waits.
import type { RegionsPayload } from './live/payloads.ts';
import { type RegionClaim, type RegionId, regionLimits } from './regions.ts';

export type RegionSkipReason = 'cooldown' | 'timeout' | 'expired' | 'preempted';

/** A claim that got no place. */
export interface RegionSkip {
  key: string;
  region: RegionId;
  /** In ms, as `now`. */
  at: number;
  reason: RegionSkipReason;
}

interface Place {
  key: string;
  priority: number;
  since: number;
}

interface RegionSlot {
  onAir: Place | null;
  /** The next one first. */
  queue: Place[];
}

export interface RegionState {
  regions: Partial<Record<RegionId, RegionSlot>>;
  /** When each graphic last went off air. */
  leftAt: Record<string, number>;
  /** The last one of each graphic that has not been on air since. */
  skips: RegionSkip[];
}

export const emptyRegionState: RegionState = { regions: {}, leftAt: {}, skips: [] };

/**
 * "lost": the page that showed the graphic is gone. It may only be reloading, and then comes back at once.
 * "again": the graphic was turned away, and still has something to show.
 */
export type RegionEvent = { kind: 'claim' | 'release' | 'lost' | 'again'; key: string } | { kind: 'tick' };

export interface RegionDecision {
  key: string;
  region: RegionId;
  action: 'queue' | 'grant' | 'release' | 'preempt' | 'skip';
  reason?: RegionSkipReason;
}

interface Step {
  state: RegionState;
  decisions: RegionDecision[];
  now: number;
  ruleOf: (key: string) => RegionClaim | null | undefined;
}

/** One step of the arbiter. `now` in ms; `ruleOf` gives the claim that a graphic has at the moment, if any. */
export function arbitrateRegions(
  previous: RegionState,
  event: RegionEvent,
  now: number,
  ruleOf: Step['ruleOf'],
): { state: RegionState; decisions: RegionDecision[] } {
  const step: Step = { state: structuredClone(previous), decisions: [], now, ruleOf };
  if (event.kind === 'claim') claim(step, event.key);
  if (event.kind === 'again' && comesUpAtOnce(step, event.key)) claim(step, event.key);
  if (event.kind === 'release') release(step, event.key);
  if (event.kind === 'lost') release(step, event.key, false);
  if (event.kind === 'tick') followRules(step);
  for (const region of regionIds(step.state)) settle(step, region);
  return { state: step.state, decisions: step.decisions };
}

/** What pages are told. */
export function regionsView({ regions, skips }: RegionState): RegionsPayload {
  const view = Object.entries(regions).map(([region, { onAir, queue }]) => [
    region,
    { onAir: onAir?.key ?? null, queue: queue.map(({ key }) => key) },
  ]);
  return { regions: Object.fromEntries(view), skips };
}

function claim(step: Step, key: string): void {
  const rule = step.ruleOf(key);
  if (!rule || regionIds(step.state).some((region) => isIn(step.state.regions[region], key))) return;
  const { region, priority, cooldownSec } = rule;
  if (isCooling(step, key, cooldownSec)) {
    skip(step, key, region, 'cooldown');
    return;
  }
  step.state.regions[region] ??= { onAir: null, queue: [] };
  const slot = step.state.regions[region];
  const place = { key, priority, since: step.now };
  const holder = slot.onAir;
  if (!holder) {
    grant(step, region, slot, place);
  } else if (cutsIn(rule, holder)) {
    step.decisions.push({ key: holder.key, region, action: 'preempt' });
    step.state.leftAt[holder.key] = step.now;
    grant(step, region, slot, place);
    enqueue(step, region, slot, { ...holder, since: step.now }, 'preempted');
  } else {
    enqueue(step, region, slot, place, 'timeout');
  }
}

function isCooling({ state, now }: Step, key: string, cooldownSec = 0): boolean {
  const leftAt = state.leftAt[key];
  return leftAt !== undefined && now - leftAt < cooldownSec * 1000;
}

function cutsIn({ canCutIn, priority }: RegionClaim, holder: Place): boolean {
  return canCutIn === true && priority > holder.priority;
}

function comesUpAtOnce(step: Step, key: string): boolean {
  const rule = step.ruleOf(key);
  if (!rule || isCooling(step, key, rule.cooldownSec)) return false;
  const holder = step.state.regions[rule.region]?.onAir;
  return !holder || cutsIn(rule, holder);
}

function release(step: Step, key: string, cools = true): void {
  for (const region of regionIds(step.state)) {
    const slot = step.state.regions[region];
    if (!slot || !isIn(slot, key)) continue;
    if (slot.onAir?.key === key) {
      slot.onAir = null;
      if (cools) step.state.leftAt[key] = step.now;
    }
    slot.queue = slot.queue.filter((place) => place.key !== key);
    step.decisions.push({ key, region, action: 'release' });
  }
}

/** The operator may have given a graphic another region, or none, while it is on air. */
function followRules(step: Step): void {
  for (const region of regionIds(step.state)) {
    const slot = step.state.regions[region];
    const key = slot?.onAir?.key;
    if (!slot || key === undefined || step.ruleOf(key)?.region === region) continue;
    slot.onAir = null;
    step.decisions.push({ key, region, action: 'release' });
    claim(step, key);
  }
}

/** Drops who waited too long and gives a free region to the next one. */
function settle(step: Step, region: RegionId): void {
  const slot = step.state.regions[region];
  if (!slot) return;
  slot.queue = slot.queue.filter((place) => {
    const rule = step.ruleOf(place.key);
    if (rule && step.now - place.since < queueMs(rule)) return true;
    skip(step, place.key, region, rule ? 'timeout' : 'expired');
    return false;
  });
  const next = slot.onAir ? undefined : slot.queue.shift();
  if (next) grant(step, region, slot, next);
  if (!slot.onAir) delete step.state.regions[region];
}

function grant(step: Step, region: RegionId, slot: RegionSlot, place: Place): void {
  slot.onAir = place;
  step.state.skips = step.state.skips.filter(({ key }) => key !== place.key);
  step.decisions.push({ key: place.key, region, action: 'grant' });
}

/** Before the first of lower priority; `reason` says why it is skipped when it doesn't wait at all. */
function enqueue(
  step: Step,
  region: RegionId,
  slot: RegionSlot,
  place: Place,
  reason: 'timeout' | 'preempted',
): void {
  const rule = step.ruleOf(place.key);
  if (!rule || queueMs(rule) <= 0) {
    skip(step, place.key, region, reason);
    return;
  }
  const behind = slot.queue.findIndex((waiting) => waiting.priority < place.priority);
  slot.queue.splice(behind < 0 ? slot.queue.length : behind, 0, place);
  step.decisions.push({ key: place.key, region, action: 'queue' });
}

function skip(step: Step, key: string, region: RegionId, reason: RegionSkipReason): void {
  const others = step.state.skips.filter((entry) => entry.key !== key);
  step.state.skips = [...others, { key, region, at: step.now, reason }];
  step.decisions.push({ key, region, action: 'skip', reason });
}

function isIn(slot: RegionSlot | undefined, key: string): boolean {
  return slot?.onAir?.key === key || slot?.queue.some((place) => place.key === key) === true;
}

function regionIds(state: RegionState): RegionId[] {
  return Object.keys(state.regions) as RegionId[];
}

function queueMs(rule: RegionClaim): number {
  return (rule.queueTimeoutSec ?? regionLimits.defaultQueueSec) * 1000;
}
