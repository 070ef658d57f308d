// The rules of one element, in their order: where two set the same, the upper one counts.
import type { ElementState } from '#common/document/format/elements.ts';
import { stateLimits } from '#common/document/format/limits.ts';

type Rules = readonly ElementState[];

/** A component brings rules of its own, which are changed where it is. */
export interface ListedRule {
  readonly rule: ElementState;
  /** Among all rules of the element. */
  readonly index: number;
}

export function listedRules(rules: Rules = []): readonly ListedRule[] {
  return rules.map((rule, index) => ({ rule, index })).filter(({ rule }) => !rule.variant);
}

export const isFull = (rules: Rules = []) => rules.length >= stateLimits.states;

/** The first "rule-1" that is free. */
export function freshRuleId(rules: Rules = []): string {
  const taken = new Set(rules.map(({ id }) => id));
  let n = 1;
  while (taken.has(`rule-${n}`)) n++;
  return `rule-${n}`;
}

/** One place up or down among those that are listed; null at the end. */
export function movedRule(rules: Rules, index: number, by: -1 | 1): Rules | null {
  const listed = listedRules(rules);
  const at = listed.findIndex((one) => one.index === index);
  const [own, other] = [listed[at], listed[at + by]];
  return own && other ? rules.with(own.index, other.rule).with(other.index, own.rule) : null;
}
