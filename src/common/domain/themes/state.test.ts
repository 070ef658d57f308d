/*
 * Pins down how a stored look is read back: what survives damage, what falls to its default and
 * which slot states are accepted. Whole states go through `readThemeState`, while the logo scale,
 * the text styles and the slot states are also tried on their own. At the end `fullSlotStates` is
 * held against `validateSlotStates`, so that the two can't drift apart over the limits. The
 * fixtures below are shared by several tests, which spread them into new objects and never change
 * them.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from './defaultThemeState.ts';
import { readThemeState } from './readThemeState.ts';
import { clampLogoScale } from './scales.ts';
import { fullSlotStates, type SlotStateRule, type SlotStates, validateSlotStates } from './slotStates.ts';
import { sanitiseTextStyles } from './textStyles.ts';

const condition = { binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' } as const;
/**
 * The least that is valid: one condition and one declaration, without id, match or holding time.
 */
const rule: SlotStateRule = { when: { all: [condition] }, decls: { color: 'red' } };

test('an empty file gives the house look', () => {
  expect(readThemeState(undefined)).toEqual(defaultThemeState);
  expect(defaultThemeState).toMatchObject({
    themeId: 'qor-broadcast',
    fontId: 'saira',
    fontOverride: false,
    logoScale: 1,
    controlMode: 'dark',
    brand: { focusTeam: null },
  });
});

// Damage is dealt with at the smallest level. The scale of 10 is clamped to 4 and not reset to 1,
// the strip colour goes while the accent stays, and `focusTeam` loses only its foreign field. The
// ticker disappears altogether, as its one slot holds no declaration.
test('valid fields of a damaged state stay, the others take their default', () => {
  // Far longer than the other texts of the state may be, to show that a picture comes through
  // whole.
  const logo = `data:image/png;base64,${'A'.repeat(300_000)}`;
  const state = readThemeState({
    themeId: 'kelp',
    fontId: 'no-such-font',
    logoScale: 10,
    colors: { accent: '#f00', strip: 7 },
    brand: { leagueLogo: logo, teamLogo: null, focusTeam: { carNumber: '7', x: 1 } },
    teamTable: { byTeam: {} },
    sceneOverrides: { leaderboard: 'a', 'not-a-scene': 'b' },
    sceneStyles: { leaderboard: { row: { color: 'red', height: 7 } }, ticker: { row: {} } },
    slotStates: { leaderboard: { row: [{}] } },
  });
  expect(state).toEqual({
    ...defaultThemeState,
    themeId: 'kelp',
    logoScale: 4,
    colors: { accent: '#f00' },
    brand: { leagueLogo: logo, focusTeam: { carNumber: '7' } },
    teamTable: { byTeam: {} },
    sceneOverrides: { leaderboard: 'a' },
    sceneStyles: { leaderboard: { row: { color: 'red' } } },
  });
});

test('slot states stay only when every condition can be asked of the session', () => {
  const statesWith = (condition: object) => ({ status: { row: [{ ...rule, when: { all: [condition] } }] } });
  const kept = (condition: object) => readThemeState({ slotStates: statesWith(condition) }).slotStates;
  expect(kept(condition)).toEqual(statesWith(condition));
  const ofCar = { ...condition, binding: { scope: 'car', field: 'position' } };
  // No condition at all, a scope other than the session and an unknown operator: each time the
  // field is gone, not left as an empty map.
  expect([kept({}), kept(ofCar), kept({ ...condition, op: 'like' })]).toEqual(Array(3).fill(undefined));
});

test.each([
  [0.1, 0.5],
  [10, 4],
  ['2', 1],
  [Number.NaN, 1],
])('a logo scale of %s counts as %s', (value, scale) => expect(clampLogoScale(value)).toBe(scale));

test('of the text styles the first twelve valid and distinct ones stay', () => {
  const style = (id: string, more = {}) => ({ id, name: 'Big', role: 'display', ...more });
  const many = Array.from({ length: 13 }, (_, i) => style(`s${i}`));
  expect(sanitiseTextStyles(many)).toEqual(many.slice(0, 12));
  const fine = [style('a', { fontId: 'inter', fontSize: 6 })];
  expect(sanitiseTextStyles(fine)).toBe(fine);
  const mixed = [
    style('a'),
    style('a'),
    style('B'),
    style('c', { fontSize: 5 }),
    style('d', { fontId: 'x' }),
  ];
  // Only the first survives: the second repeats its id, "B" starts with a capital, size 5 is below
  // the minimum of 6 and "x" is no font.
  expect(sanitiseTextStyles(mixed)).toEqual([style('a')]);
  expect(sanitiseTextStyles('x')).toEqual([]);
});

test.each<[string, unknown, string | null]>([
  ['none', undefined, null],
  ['a rule', { status: { 'row:even': [rule] } }, null],
  ['a glow alone', { status: { row: [{ when: rule.when, glow: { color: 'red', size: 40 } }] } }, null],
  ['no effect', { status: { row: [{ when: rule.when }] } }, 'slot_states_invalid'],
  ['a foreign field', { status: { row: [{ ...rule, css: 'x' }] } }, 'slot_states_invalid'],
  [
    'a foreign property',
    { status: { row: [{ ...rule, decls: { position: 'fixed' } }] } },
    'slot_states_invalid',
  ],
  [
    'five conditions',
    { status: { row: [{ ...rule, when: { all: Array(5).fill(condition) } }] } },
    'slot_states_invalid',
  ],
  ['no rule', { status: { row: [] } }, 'slot_states_invalid'],
  ['a refused condition', { status: { row: [{ ...rule, when: { all: ['bad'] } }] } }, 'refused'],
])('slot states with %s', (_, states, error) => {
  expect(validateSlotStates(states, (item) => (item === 'bad' ? 'refused' : null))).toBe(error);
});

test('a part is offered another rule only when the look could still be stored with it', () => {
  const many = <T>(count: number, value: T) =>
    Object.fromEntries(Array.from({ length: count }, (_, at) => [`n${at}`, value]));
  // Pairs on both sides of each limit: three and four rules, eleven and twelve slots, 23 and 24
  // scenes.
  const cases: readonly SlotStates[] = [
    {},
    { n0: { n0: [rule, rule, rule] } },
    { n0: { n0: [rule, rule, rule, rule] } },
    { n0: many(11, [rule]) },
    { n0: many(12, [rule]) },
    many(23, { n0: [rule] }),
    many(24, { n0: [rule] }),
  ];
  for (const states of cases) {
    for (const [scene, slot] of [
      ['n0', 'n0'],
      ['n0', 'new'],
      ['new', 'n0'],
    ] as const) {
      const slots = states[scene];
      // The same look with one more rule at that place. With twelve slots, 'new' makes a
      // thirteenth, which the validator refuses and `fullSlotStates` must have foretold.
      const next = { ...states, [scene]: { ...slots, [slot]: [...(slots?.[slot] ?? []), rule] } };
      const isStorable = validateSlotStates(next, () => null) === null;
      // Scene and slot are compared along with the result only so that a failure shows which place
      // it was.
      expect([scene, slot, fullSlotStates(states, scene, slot) === null]).toEqual([scene, slot, isStorable]);
    }
  }
});
