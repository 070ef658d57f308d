/*
 * Checks how the rules of a part are edited: changing or removing one look of a rule, taking the
 * last rule out of the look, and whether the validator accepts each moment on offer.
 */
import { expect, test } from 'vitest';
import { validateSlotStateCondition } from '#common/document/theme/slotStateCondition.ts';
import { type SlotStateRule, validateSlotStates } from '#common/domain/themes/slotStates.ts';
import type { CustomTheme } from '../../state/look.ts';
import { newRule, type RuleLook, raceGlow, ruleMoments, setRuleLook, setRules } from './partRules.ts';

const when = ruleMoments.caution;
const green = { color: '#00ff00', size: 20 };

interface Case {
  readonly what: string;
  readonly rule: SlotStateRule;
  /**
   * Without a colour the look is taken away from the rule.
   */
  readonly set: readonly [look: RuleLook, colour?: string];
  readonly expected: SlotStateRule;
}

// biome-ignore format: one case a line
const cases: readonly Case[] = [
  { what: 'another colour keeps the size of the glow', rule: { when, glow: green }, set: ['glow', '#ff0000'], expected: { when, glow: { color: '#ff0000', size: 20 } } },
  { what: 'without its last look a rule glows', rule: { when, decls: { color: '#fff' } }, set: ['color'], expected: { when, glow: { color: '#ffd500' } } },
  { what: 'the background stays without the glow', rule: { when, decls: { background: '#000' }, glow: green }, set: ['glow'], expected: { when, decls: { background: '#000' } } },
];

// The rule under test stands second, behind an untouched one, so a change to the wrong index would
// show as well.
test.each(cases)('$what', ({ rule, set: [look, colour], expected }) => {
  expect(setRuleLook([newRule, rule], 1, look, colour)).toEqual([newRule, expected]);
});

test('the last rule leaves nothing behind in the look', () => {
  const look: CustomTheme = { id: 'look', name: 'Look', base: 'qor', fontId: 'saira' };
  const ruled = setRules('leaderboard', 'header', raceGlow)(look);
  expect(ruled.slotStates?.leaderboard?.header).toEqual(raceGlow);
  // An empty list has to bring back the look as it was before, without an empty `slotStates` or
  // overlay entry.
  expect(setRules('leaderboard', 'header', [])(ruled)).toEqual(look);
});

test('the service takes every moment that a rule can wait for', () => {
  // Goes through the table itself, so a moment added later is tested too.
  for (const moment of Object.values(ruleMoments)) {
    const states = { leaderboard: { header: [{ ...newRule, when: moment }] } };
    // Null is the validator's answer when it finds nothing to object to.
    expect(validateSlotStates(states, validateSlotStateCondition)).toBeNull();
  }
});
