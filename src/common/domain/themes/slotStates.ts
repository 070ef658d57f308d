// Slot states: parts of built-in graphics that change their look while the session meets a condition.
import { hasOnly } from '../../lib/hasOnly.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { isColourValue } from './colours.ts';
import { isSafeCssValue } from './styleRules.ts';

/**
 * Read both by `validateSlotStates` and by `fullSlotStates`, so that what is offered and what is
 * accepted change together. Scenes are counted per look, slots per scene, rules per slot and
 * conditions per rule. `glow` is the smallest and the largest size; `as const` keeps it a pair,
 * which `isGlow` spreads into two arguments.
 */
export const slotStateLimits = {
  scenes: 24,
  slots: 12,
  rules: 4,
  conditions: 4,
  holdMs: 10_000,
  glow: [2, 40],
} as const;

export const slotStateProperties = [
  'background',
  'background-color',
  'color',
  'opacity',
  'border-color',
  'box-shadow',
  'text-shadow',
  'filter',
] as const;

export interface SlotStateCondition {
  readonly binding: { readonly scope: 'session'; readonly field: string };
  readonly op: string;
  readonly value?: SlotStateValue | readonly SlotStateValue[];
}
type SlotStateValue = string | number | boolean;

/**
 * The type leaves both `decls` and `glow` optional, but `isRule` refuses a rule that has neither,
 * since it would change nothing.
 */
export interface SlotStateRule {
  readonly id?: string;
  readonly when: {
    readonly all: readonly SlotStateCondition[];
    readonly match?: 'all' | 'any';
    readonly holdMs?: number;
  };
  readonly decls?: Readonly<Partial<Record<(typeof slotStateProperties)[number], string>>>;
  readonly glow?: { readonly color: string; readonly size?: number };
}

/** By overlay key and slot; a slot may end in ":even" for the even rows. */
export type SlotStates = Readonly<Record<string, Readonly<Record<string, readonly SlotStateRule[]>>>>;

/**
 * Why the part can't get another rule: it has the most itself ("rules"), or is the first one too many of its graphic
 * ("slots") or of the look ("scenes"). Null when it can.
 */
export function fullSlotStates(
  states: SlotStates,
  scene: string,
  slot: string,
): 'scenes' | 'slots' | 'rules' | null {
  const slots = states[scene];
  const rules = slots?.[slot] ?? [];
  // A slot that has rules is already counted among the slots and scenes, so only its own limit
  // matters: with three rules a fourth fits, with four the answer is "rules", however full the
  // rest is.
  if (rules.length > 0) return rules.length < slotStateLimits.rules ? null : 'rules';
  if (slots && Object.keys(slots).length >= slotStateLimits.slots) return 'slots';
  // A scene that is there already takes no new place. Only a new one needs fewer than 24 beside
  // it.
  return slots || Object.keys(states).length < slotStateLimits.scenes ? null : 'scenes';
}

const INVALID = 'slot_states_invalid';
const sceneKey = /^[\w-]{1,60}$/;
const slotKey = /^[\w-]{1,60}(?::even)?$/;
const ruleId = /^[\w-]{1,40}$/;

/** An error code, or null when all is well. `checkCondition` gives the code for a single condition. */
export function validateSlotStates(
  value: unknown,
  checkCondition: (condition: unknown) => string | null,
): string | null {
  if (value === undefined) return null;
  if (!isMapOf(value, sceneKey, slotStateLimits.scenes)) return INVALID;
  for (const slots of Object.values(value)) {
    if (!isMapOf(slots, slotKey, slotStateLimits.slots)) return INVALID;
    for (const rules of Object.values(slots)) {
      // Has to come before the conditions are gathered: the next step reads `when.all` of each
      // rule, which is known to be a list only once `isRule` has passed.
      if (!isListOf(rules, slotStateLimits.rules) || !rules.every(isRule)) return INVALID;
      for (const condition of rules.flatMap((rule) => rule.when.all)) {
        // The caller's own code goes out unchanged, and the first refused condition ends the
        // search.
        const error = checkCondition(condition);
        if (error) return error;
      }
    }
  }
  return null;
}

/**
 * The entries of `when.all` are counted here but not looked into: judging them is left to
 * `checkCondition`.
 */
function isRule(rule: unknown): rule is SlotStateRule {
  if (!isRecord(rule) || !hasOnly(rule, ['id', 'when', 'decls', 'glow'])) return false;
  const { id, when, decls, glow } = rule;
  return (
    (id === undefined || (typeof id === 'string' && ruleId.test(id))) &&
    isWhen(when) &&
    (decls !== undefined || glow !== undefined) &&
    (decls === undefined || isDecls(decls)) &&
    (glow === undefined || isGlow(glow))
  );
}

function isWhen(when: unknown): boolean {
  if (!isRecord(when)) return false;
  const { all, match, holdMs } = when;
  return (
    isListOf(all, slotStateLimits.conditions) &&
    (match === undefined || match === 'all' || match === 'any') &&
    (holdMs === undefined || isWithin(holdMs, 0, slotStateLimits.holdMs))
  );
}

function isDecls(decls: unknown): boolean {
  return isRecord(decls) && hasOnly(decls, slotStateProperties) && Object.values(decls).every(isSafeCssValue);
}

function isGlow(glow: unknown): boolean {
  if (!isRecord(glow) || !isColourValue(glow.color)) return false;
  return glow.size === undefined || isWithin(glow.size, ...slotStateLimits.glow);
}

/**
 * An empty map passes, whereas `isListOf` wants at least one entry.
 */
function isMapOf(value: unknown, key: RegExp, max: number): value is Record<string, unknown> {
  if (!isRecord(value)) return false;
  const keys = Object.keys(value);
  return keys.length <= max && keys.every((name) => key.test(name));
}

function isListOf(value: unknown, max: number): value is unknown[] {
  return Array.isArray(value) && value.length >= 1 && value.length <= max;
}

/**
 * Both ends count as inside. NaN fails, as every comparison with it is false.
 */
function isWithin(value: unknown, min: number, max: number): boolean {
  return typeof value === 'number' && value >= min && value <= max;
}
