/*
 * Checks the kit from the outside: small designs go through its functions, and the finished
 * elements, patches and conditions are compared with values worked out by hand. The tests of the
 * row control and of derived designs share one list, which has a panel above, rows in the middle
 * and a foot below, so that a change in one part shows in the others. The last test holds a
 * condition of the kit against the rule that the race code uses.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { conditionHolds } from '../../document/visibility.ts';
import type { FinishStatus, RacePhase, SessionKind } from '../../domain/enums.ts';
import type { SessionPayload } from '../../domain/live/payloads.ts';
import type { FinishRecord } from '../../domain/live/simState.ts';
import { pitsAreNews } from '../../race/raceStates.ts';
import { rows } from './controls.ts';
import { car, ifRowInPits, session } from './data.ts';
import { derive } from './derive.ts';
import { element, laidOut, move, panel, standings, value } from './elements.ts';
import { faded, style } from './look.ts';
import { template } from './template.ts';

/**
 * Twelve rows of 42 with gaps of 1 fill 12 × 42 + 11 × 1 = 515, the height of the list. The
 * expected numbers below hang on this sum.
 */
const list = [
  panel('ab-body', [48, 100, 400, 560], { fill: 'panel', border: 'line' }),
  standings(
    'ab-rows',
    [48, 120, 400, 515],
    [12, 42, 1],
    [value('ab-gap', [300, 9, 90, 24], car('row', 'gapToLeaderSec'), { ink: 'textDim' }, { fallback: '—' })],
  ),
  panel('ab-foot', [48, 640, 400, 20], { background: 'accent' }),
];

test('fewer rows shorten the list and the panel around it, and lift what stands below', () => {
  const control = rows(list, 'ab-rows', [8, 12], { grow: ['ab-body'], follow: ['ab-foot'] });
  // Eight rows need 8 × 42 + 7 = 343, which is 172 less than 515. The panel shrinks by the same
  // 172 to 388, and the foot rises from 640 to 468. The option for the full twelve carries three
  // patches as well, because arrays have to match in length.
  expect(control).toMatchObject({
    value: 'rows-12',
    options: [
      {
        id: 'rows-8',
        patches: [
          { elementId: 'ab-rows', set: { rowCount: 8, frame: { y: 120, h: 343 } } },
          { elementId: 'ab-body', set: { frame: { y: 100, h: 388 } } },
          { elementId: 'ab-foot', set: { frame: { y: 468, h: 20 } } },
        ],
      },
      { id: 'rows-12', patches: [{ set: { rowCount: 12, frame: { h: 515 } } }, {}, {}] },
    ],
  });
});

test('a design told by its differences keeps nothing that would win over them', () => {
  const derived = derive(list, ['ab-', 'cd-'], {
    body: { look: { background: 'panel2', border: '#123456' } },
    gap: { as: 'time', look: { ink: faded('text', 0.5) }, fields: { prefix: '+' } },
    foot: null,
  });
  // The array must match in length, so two elements also prove that "foot" is gone. The new name
  // of "gap" reaches into the row of the list.
  expect(derived).toMatchObject([
    { id: 'cd-body', style: { background: 'panel2', borderColorStyle: { raw: '#123456' } } },
    {
      id: 'cd-rows',
      row: [{ id: 'cd-time', prefix: '+', style: { colorStyle: { token: 'text', alpha: 0.5 } } }],
    },
  ]);
  // toMatchObject lets extra fields pass, so what has to be absent needs its own check: the old
  // fill beside the new background, and the old theme border beside the new colour value.
  expect(derived[0]?.style).not.toHaveProperty('fill');
  expect(derived[0]?.style).not.toHaveProperty('borderColor');
  // A key that fits no element fails with its name, so a misspelt key can't be passed over
  // silently.
  expect(() => derive(list, ['ab-', 'cd-'], { head: {} })).toThrow('head');
});

test('the surfaces of a card stay together when its parts come one after another', () => {
  const [card, rule, content] = laidOut(
    [
      panel('a', [0, 0, 9, 9], {}, { enter: move('slide left', 300), exit: move('fade', 200) }),
      panel('b', [0, 0, 1, 9], {}),
    ],
    [panel('c', [2, 2, 5, 5], {})],
    60,
  );
  // The stagger adds 60 for each place in the order, so the real start is an element's own delay
  // plus that. The card at place 0 has to wait 60 itself to start with the rule at place 1.
  const startsAt = [card, rule].map((part, index) => (part?.enter?.delayMs ?? 0) + index * 60);
  expect(startsAt).toEqual([60, 60]);
  expect(rule?.enter).toMatchObject({ kind: 'slide', from: 'left' });
  // Content without a move of its own fades in, but leaves as the card does.
  expect(content).toMatchObject({ enter: { kind: 'fade' }, exit: card?.exit });
});

test('a card goes with its driver, unless it tells of others, too', () => {
  const words = ['', '', '', ''] as const;
  const make = (...more: Parameters<typeof car>[0][]) =>
    template('a', {
      ...{ name: words, about: words, category: 'lowerThirds', purpose: 'driver' },
      elements: [
        panel('ground', [0, 0, 9, 9], {}),
        ...(['focused', ...more] as const).map((who) =>
          value(`of ${who}`, [0, 0, 9, 9], car(who, 'driverName'), {}),
        ),
      ],
    }).doc.elements.map(({ visible }) => visible?.all.length ?? 0);
  // The numbers count the conditions of each element. Focused cars and those next to them keep the
  // card tied to the driver; one car picked by its number frees all of it, the ground included.
  expect([make(), make('focusedBehind'), make(1)]).toEqual([
    [1, 1],
    [1, 1, 1],
    [0, 0, 0],
  ]);
});

// The type check does the work here: a line that began to compile would make its directive an
// error. At run time the calls only have to get through without throwing. A directive covers just
// the line after it, so each call stays on one line.
test('slips in a design don’t compile', () => {
  // @ts-expect-error no colour of the theme
  panel('a', [0, 0, 1, 1], { fill: 'acent' });
  // @ts-expect-error three numbers
  panel('a', [0, 0, 1], {});
  // @ts-expect-error no field of a style
  style({ radios: 4 });
  // @ts-expect-error no such value of a car
  value('a', [0, 0, 1, 1], car('row', 'gapToLeader'), {});
  // @ts-expect-error no such format
  value('a', [0, 0, 1, 1], session('airTempC'), {}, { format: 'temperature' });
  // @ts-expect-error no such icon
  element('icon', 'a', [0, 0, 1, 1], { icon: 'snow' });
  // @ts-expect-error a tyre is that of a car
  element('tyre', 'a', [0, 0, 1, 1], {});
  // @ts-expect-error no side
  move('slide up', 300);
});

test.each<[RacePhase, FinishStatus | null, SessionKind]>([
  ['pre', null, 'race'],
  ['racing', null, 'race'],
  ['checkered', null, 'qualifying'],
  ['checkered', 'running', 'race'],
  ['checkered', 'finished', 'race'],
  ['cooldown', 'running', 'race'],
])(
  'a row says that its car is in the pits as the built-in towers do: %s, %s, %s',
  (racePhase, status, sessionKind) => {
    // Stays null without a status, and the spreads below then add no finish at all.
    const finish = status && ({ status } as FinishRecord);
    const marks = (onPitRoad: boolean) => {
      const rowCar = simCar(1, { onPitRoad, ...(finish && { finish }) });
      const context = { rowCar, session: { racePhase, sessionKind } as SessionPayload };
      const { visible, states = [] } = ifRowInPits;
      // A state that holds counts as hiding the mark, so the mark shows only if its condition
      // holds and none of the states does.
      return conditionHolds(visible, context) && !states.some(({ when }) => conditionHolds(when, context));
    };
    expect([marks(true), marks(false)]).toEqual([
      pitsAreNews({ ...(finish && { finish }) }, sessionKind, racePhase),
      false,
    ]);
  },
);
