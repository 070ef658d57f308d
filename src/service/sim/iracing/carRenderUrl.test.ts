/*
 * Checks which paint file is chosen and the exact address that is built. A fake file check stands
 * for the disk, so no simulator or paints are needed.
 */
import { expect, test } from 'vitest';
import { carRenderUrl } from './carRenderUrl.ts';

const car = {
  carPath: 'stockcars chevyss',
  userId: 77,
  teamId: 5,
  clubId: 3,
  carNumber: '07',
  carDesignStr: '12,ff0000,00ff00,0000ff,aabbcc',
  carNumberDesignStr: '2,1,ffffff,000000,777777',
  carSponsor1: 8,
  carSponsor2: 9,
};
const paints = 'C:\\My Paint';

// The files are listed by preference: a paint with its own number hides the drawn one, and a
// driver's paint beats the team's.
test.for([
  [['car_num_77.tga', 'car_77.tga'], 'numShow=0', 'car_num_77.tga'],
  [['car_77.tga', 'car_team_5.tga'], 'numShow=1', 'car_77.tga'],
  [['car_team_5.tga'], 'numShow=1', 'car_team_5.tga'],
] as const)('of the paints %s', ([files, numShow, paint]) => {
  // Files are looked up by their plain path, with the space; only the address carries it as %20.
  const exists = (path: string) => files.some((file) => path === `${paints}\\stockcars chevyss\\${file}`);
  const url = carRenderUrl(car, paints, exists);
  expect(url).toContain(`&${numShow}&`);
  expect(url).toMatch(new RegExp(`&carCustPaint=C:\\\\My%20Paint\\\\stockcars%20chevyss\\\\${paint}$`));
});

test('a car without a paint, and one without a design', () => {
  expect(carRenderUrl(car, paints, () => false)).toBe(
    'http://127.0.0.1:32034/pk_car.png?size=2&view=1&club=3&sponsors=8,9&numShow=1&numPat=2' +
      '&numCol=ffffff,000000,777777&numSlnt=1&number=07&carPath=stockcars%5Cchevyss&carPat=12' +
      '&carCol=ff0000,00ff00,0000ff&carRimType=2&carRimCol=aabbcc&carCustPaint=',
  );
  expect(carRenderUrl({ ...car, carDesignStr: '' }, null, () => true)).toBeNull();
});
