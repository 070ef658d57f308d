// How a part looks while something is so in the race. Themes know no cars: all conditions ask for the session.
import equal from 'fast-deep-equal';
import {
  type SlotStateCondition,
  type SlotStateRule,
  slotStateLimits,
} from '#common/domain/themes/slotStates.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import type { LookEdit } from '../../look/edits.ts';
import type { CustomTheme } from '../../state/look.ts';

/**
 * The list is read-only, so the functions below answer with a new list, or with the given one
 * where nothing changes.
 */
type Rules = readonly SlotStateRule[];
type When = SlotStateRule['when'];

/**
 * The operator is 'eq' unless one is given; the two moments that count down pass 'lte' instead.
 */
const is = (field: string, value: string | number | boolean, op = 'eq'): SlotStateCondition => ({
  binding: { scope: 'session', field },
  op,
  value,
});

/**
 * Both limits count as reached, since they are compared with 'lte': 5 laps left is already within
 * the last laps, 6 is not.
 */
const LAST_LAPS = 5;
const LAST_MINUTES_SEC = 300;

/** What a rule can wait for, in the order of a race. */
export const ruleMoments = {
  beforeStart: { all: [is('racePhase', 'pre')] },
  caution: { all: [is('flag', 'caution')] },
  yellow: { all: [is('flag', 'yellow')] },
  red: { all: [is('flag', 'red')] },
  pacing: { all: [is('isFieldPacing', true)] },
  oneToGreen: { all: [is('oneToGreen', true)] },
  lastLaps: { all: [is('racePhase', 'racing'), is('sessionLapsRemaining', LAST_LAPS, 'lte')] },
  lastMinutes: { all: [is('racePhase', 'racing'), is('sessionTimeRemainingSec', LAST_MINUTES_SEC, 'lte')] },
  lastLap: { all: [is('flag', 'white')] },
  finish: { all: [is('flag', 'checkered')] },
} as const satisfies Readonly<Record<string, When>>;
export type RuleMoment = keyof typeof ruleMoments;
export const ruleMomentIds = Object.keys(ruleMoments) as readonly RuleMoment[];

/** Null for a condition that was written elsewhere. */
export function momentOf({ when }: SlotStateRule): RuleMoment | null {
  // Compares by content, since an equal condition may well be another object. It has to match in
  // full: a last-laps condition with 3 instead of 5, or with its two parts swapped, gives null.
  return ruleMomentIds.find((id) => equal(ruleMoments[id], when)) ?? null;
}

const YELLOW = '#ffd500';
const glows = (moment: RuleMoment, color: string): SlotStateRule => ({
  when: ruleMoments[moment],
  glow: { color },
});

export const newRule = glows('caution', YELLOW);

/** Lights up with the flags of the race. */
export const raceGlow: Rules = [
  glows('caution', YELLOW),
  glows('red', '#ff3b30'),
  glows('lastLap', '#ffffff'),
];

export const ruleLooks = ['glow', 'background', 'color'] as const;
export type RuleLook = (typeof ruleLooks)[number];

/**
 * The glow has a field of its own, while background and color are declarations. Undefined means
 * that the rule doesn't set this look.
 */
export function lookOfRule({ glow, decls }: SlotStateRule, look: RuleLook): string | undefined {
  return look === 'glow' ? glow?.color : decls?.[look];
}

/** A rule that does nothing would be refused: without its last look it glows. */
export function setRuleLook(rules: Rules, index: number, look: RuleLook, colour: string | undefined): Rules {
  return rules.map((rule, at) => {
    if (at !== index) return rule;
    // Glow and declarations are taken out of the rest, so that they return only through the
    // spreads below and a removed one leaves no old value behind.
    const { glow, decls = {}, ...others } = rule;
    const nextGlow = look === 'glow' ? colour && { ...glow, color: colour } : glow;
    const nextDecls: Patch<typeof decls> = look === 'glow' ? decls : patched(decls, { [look]: colour });
    // Decides whether the yellow glow has to step in. A rule with only the glow '#ff3b30' whose
    // glow is cleared has neither glow nor declarations left, so it comes back with '#ffd500';
    // with a background it would just lose the glow.
    const hasDecls = Object.keys(nextDecls).length > 0;
    return {
      ...others,
      ...(hasDecls && { decls: nextDecls as typeof decls }),
      ...(nextGlow ? { glow: nextGlow } : !hasDecls && { glow: { color: YELLOW } }),
    };
  });
}

/**
 * Replaces whole fields: a given `when` takes the place of the old one and isn't merged with it.
 */
export function setRule(rules: Rules, index: number, part: Partial<SlotStateRule>): Rules {
  return rules.map((rule, at) => (at === index ? { ...rule, ...part } : rule));
}

export function swapRules(rules: Rules, index: number, to: number): Rules {
  // Reading both first also checks the range. For index 0 and to -1, rules[-1] is undefined and
  // the list comes back as it is, whereas with() would count -1 from the end.
  const [one, other] = [rules[index], rules[to]];
  return one && other ? rules.with(index, other).with(to, one) : rules;
}

export function rulesOf({ slotStates }: CustomTheme, overlayKey: string, slot: string): Rules {
  return slotStates?.[overlayKey]?.[slot] ?? [];
}

/** Nothing is left behind for parts and graphics without rules. */
export const setRules =
  (overlayKey: string, slot: string, rules: Rules): LookEdit =>
  (look) => {
    const states = look.slotStates ?? {};
    // Rules beyond the limit are cut off at the end, so the earlier ones stay.
    const slots = patched(states[overlayKey] ?? {}, {
      [slot]: filled(rules.slice(0, slotStateLimits.rules)),
    });
    return patched(look, { slotStates: filled(patched(states, { [overlayKey]: filled(slots) })) });
  };

/**
 * Works for lists too, as their indices are keys: an empty list becomes undefined just like an
 * empty record.
 */
function filled<T extends object>(record: T): T | undefined {
  return Object.keys(record).length > 0 ? record : undefined;
}
