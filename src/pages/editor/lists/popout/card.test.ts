/*
 * Checks the pure functions that build, fill, resize and attach a card, all against one shared
 * two-column list. Results are compared as plain values, and several also go through faultOf
 * inside a minimal document, where null means no fault was found.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PopoutCard, RepeaterElement } from '#common/document/format/elements.ts';
import { popoutLimits } from '#common/document/format/limits.ts';
import { repeaterPopoutKeys } from '#common/domain/columns/surfaces.ts';
import { car } from '#common/templates/kit/data.ts';
import { standings, text, value } from '#common/templates/kit/elements.ts';
import { faultOf } from '../../doc/check.ts';
import {
  addCardPart,
  defaultPopoutCard,
  newPopout,
  popoutCardFromRow,
  resizeCard,
  withStat,
  withStyle,
} from './card.ts';
import { bringCard, eventCard } from './cardEvents.ts';

/**
 * Each column is (500 - 20) / 2 = 240 wide, so both row elements reach past it and a copied card
 * has to pull them in.
 */
const list = standings(
  'list',
  [0, 0, 500, 400],
  [10, 20],
  [value('name', [0, 0, 300, 20], car('row', 'driverName'), {}), text('word', [200, 0, 280, 20], 'Lap', {})],
  { columns: 2, columnGap: 20 },
);

function faultWith(card: PopoutCard, on: RepeaterElement = list): string | null {
  const element = { ...on, popout: { ...newPopout, card } };
  return faultOf({ id: 'd', slug: 'd', name: 'D', box: { w: 1920, h: 1080 }, elements: [element] });
}

test('a card is higher than its row, or lies on it as wide as its column', () => {
  const card = defaultPopoutCard(list);
  // A column on the right pushes the card outwards: its width is added to the base gap of 6, up to
  // the limit.
  expect(defaultPopoutCard({ ...list, popout: newPopout }).gap).toBe(146);
  // 1.6 × 20 is 32, so the least height of 48 wins; each half is 24, less 4 for the line, and the
  // font is 0.55 × 24, rounded to 13.
  expect(card).toMatchObject({
    w: 260,
    h: 48,
    gap: 6,
    row: [{}, { frame: { h: 20 }, style: { fontSize: 13 } }, {}],
  });
  const copy = popoutCardFromRow(list);
  expect(copy).toMatchObject({ w: 240, h: 20, placement: 'over' });
  expect([card, copy].map((one) => faultWith(one))).toEqual([null, null]);
});

test('a card can be filled, made as small as can be, and is still one that the service takes', () => {
  let card = defaultPopoutCard(list);
  // Ends when addCardPart returns null, which leaves the last full card in place.
  for (let next: PopoutCard | null = card; next; next = addCardPart(card, 'data')) card = next;
  expect(card.row).toHaveLength(popoutLimits.cardElements);
  expect(addCardPart(card, 'panel')).toBeNull();
  // Zero is not taken as missing: it is clamped to the smallest size, and the parts are fitted
  // again.
  expect(faultWith(resizeCard(card, { w: 0, h: 0 }))).toBeNull();
  expect(addCardPart(defaultPopoutCard(list), 'panel')?.row[0]).toMatchObject({
    id: 'card-4',
    type: 'panel',
  });
});

test('one figure always stays, and in the rows there is no side', () => {
  // The result follows the offered order, not the order of adding.
  const both = withStat(newPopout, 'gained', repeaterPopoutKeys);
  expect(both.stats).toEqual(['gained', 'last']);
  // Taking away the last figure returns the same object, hence toBe.
  expect(withStat(newPopout, 'last', repeaterPopoutKeys)).toBe(newPopout);
  expect(withStyle({ ...newPopout, side: 'left', width: 90 }, 'swap')).toEqual({
    ...newPopout,
    style: 'swap',
  });
});

test('a card can come with a pit stop and no column, and uses the popup that is there', () => {
  const doc = { id: 'd', slug: 'd', name: 'D', box: { w: 1920, h: 1080 }, elements: [list] };
  const bring = bringCard(list, eventCard(list, 'pit', 'Pit stop'), 'pit', 'Pit stop');
  const once = bring(doc, { ids: ['list'] }) as GraphicDoc;
  expect(faultOf(once)).toBeNull();
  expect(once.elements[0]).toMatchObject({
    popout: { followLeaderboard: false, card: { show: 'trigger', trigger: 'pit-stop', h: 20 } },
  });
  // The second call still closes over the list without a popout; the popup is found in the
  // document's triggers, so none is added.
  expect((bring(once, { ids: ['list'] }) as GraphicDoc).triggers).toHaveLength(1);
});
