/*
 * Checks that followBrandColours takes colour declarations out of scene and page styles, and that
 * ownPartColours counts the parts concerned. Identity matters as well: styles and looks with
 * nothing to remove must come back as the same objects.
 */
import { expect, test } from 'vitest';
import type { SceneStyles } from '../../../core/theme/mergedSceneStyles.ts';
import type { CustomTheme } from '../../state/look.ts';
import { followBrandColours, ownPartColours } from './partColours.ts';

const anyLook = { id: 'a', name: 'A' } as CustomTheme;

test('parts lose their colours and keep the rest, and a second time changes nothing', () => {
  const sceneStyles: SceneStyles = {
    leaderboard: {
      row: { background: '#112233', 'border-radius': '4px' },
      driverName: { color: '#ffffff' },
      logo: { 'background-image': 'url(data:image/png;base64,AAAA)' },
    },
    battle: { card: { 'border-color': 'red' } },
  };
  const pageStyles: SceneStyles = { results: { title: { 'font-size': '40px' } } };
  const look = { ...anyLook, sceneStyles, pageStyles };
  // The row, the driver name and the card count, in two graphics. The logo doesn't, as its value
  // is a picture, nor does the title, which only has a size.
  expect(ownPartColours(look)).toEqual({ graphics: 2, parts: 3 });
  const next = followBrandColours(look);
  expect(next.sceneStyles).toEqual({
    leaderboard: { row: { 'border-radius': '4px' }, logo: sceneStyles.leaderboard?.logo },
  });
  expect(next.pageStyles).toBe(pageStyles);
  expect(followBrandColours(next)).toBe(next);
  const last = followBrandColours({ ...look, sceneStyles: { battle: { card: { color: 'red' } } } });
  // Nothing is left of the only graphic, yet the record stays, empty, instead of becoming
  // undefined.
  expect(last.sceneStyles).toEqual({});
  expect(ownPartColours(anyLook)).toEqual({ graphics: 0, parts: 0 });
});
