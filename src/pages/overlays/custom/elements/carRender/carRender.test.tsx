/*
 * Checks what stands in for a missing car picture: which badge a given box size leads to, and in
 * which order picture addresses are tried. The address list is tested as plain data, without
 * rendering the element.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../../../tests/setup/show.tsx';
import { CarNumberBadge, plateSizes } from './CarNumberBadge.tsx';
import { carRenderImages } from './CarRenderElement.tsx';

test('a car without a picture is drawn where there is room, else its number stands on a plate', () => {
  const kind = (w: number, h: number) =>
    show(<CarNumberBadge number="7" classColour="red" w={w} h={h} />).host.querySelector<HTMLElement>(
      '[data-car-fallback]',
    )?.dataset.carFallback;
  expect([kind(210, 77), kind(200, 76)]).toEqual(['silhouette', 'plate']);
  expect(plateSizes('123', 120, 40)).toEqual({ bar: 4, font: 22 });
});

test('the art of the league stands in for the paint, or the other way round', () => {
  const car = { carIdx: 1, custId: 5, paintUrl: null };
  const config = { carRenderOverrides: { 5: 'https://league.example/5.png' } };
  // Matches only path and query, so whatever address comes before them doesn't matter.
  const paint = expect.stringContaining('/assets/car/1?cust=5');
  const art = 'https://league.example/5.png';
  expect(carRenderImages(['livery', 'leagueArt'], car, config)).toEqual([paint, art]);
  expect(carRenderImages(['leagueArt', 'livery'], car, config)).toEqual([art, paint]);
  // Without a list of sources there is a single address, and here the league's override takes it.
  expect(carRenderImages(undefined, car, config)).toEqual([art]);
  // What is missing keeps its place: the next one is already there when it isn't to be had.
  expect(carRenderImages(['leagueArt', 'livery'], car, null)).toEqual([null, paint]);
});
