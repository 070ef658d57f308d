import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { findElement } from '../kit/findElement.ts';
import { championshipBoards } from './standings.ts';

const driver = (custId: number, confirmedPoints: number, carClass = '') => ({
  custId,
  confirmedRank: custId,
  confirmedPoints,
  carClass,
});

test.each([
  ['without classes', [driver(1, 60), driver(2, 60), driver(3, 40)], ['leader', 'gap', 'gap']],
  [
    'with two classes',
    [driver(1, 60, 'GT3'), driver(2, 50, 'GT4'), driver(3, 40, 'GT3')],
    ['leader', 'leader', 'gap'],
  ],
])('the title fight %s names each leader and the gaps of the others', (_, drivers, expected) => {
  const elements = championshipBoards.find(({ id }) => id === 'champTitleFight')?.doc.elements ?? [];
  const shown = drivers.map(({ custId }) => {
    const context = { championship: { standings: { drivers } }, row: { custId, car: null } };
    const seen = ['leader', 'gap'].filter((part) =>
      conditionHolds(findElement(elements, `ctf-${part}`).visible, context as unknown as BindingContext),
    );
    return seen.join();
  });
  expect(shown).toEqual(expected);
});
