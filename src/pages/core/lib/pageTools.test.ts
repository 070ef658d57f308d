/*
 * Checks commands to the director, the naming of camera moves, conditional looks and the geometry
 * around an advert's windows. The first test puts a stub in the place of `fetch` and records both
 * the addresses called and the moves reported to a listener. The others compare plain functions
 * with results written out by hand.
 */
import { expect, test, vi } from 'vitest';
import { bumperRegions, bumperWindows, windowsClipPath } from './bumperFrameGeometry.ts';
import { cameraTriggerKind } from './cameraTriggerKind.ts';
import { applyConditionalStyles } from './conditionalStyles.ts';
import { onManualCamera, sendDirectorCommand } from './sendDirectorCommand.ts';

test('director commands say who sent them, and tell of the operator at the camera', () => {
  const fetched: string[] = [];
  // The stub always rejects, so a command must deal with its own failure: an unhandled rejection
  // would fail the run. Only the part after `/api` is kept.
  vi.stubGlobal('fetch', (url: string) => {
    fetched.push(url.replace(/^.*\/api/, ''));
    return Promise.reject(new Error('away'));
  });
  const manual: unknown[] = [];
  const leave = onManualCamera((move) => manual.push(move));
  // Empty and null parameters are left out of the address, and the space is encoded.
  sendDirectorCommand('cam-number', { n: '7 a', group: 4, camera: null, note: '' }, 'operator-angle');
  sendDirectorCommand('cam-number', { n: '8' }, 'engine');
  sendDirectorCommand('focus-number', { n: '9' });
  sendDirectorCommand('play');
  leave();
  expect(fetched).toEqual([
    '/director/cam-number?n=7%20a&group=4&src=operator-angle',
    '/director/cam-number?n=8&src=engine',
    '/director/focus-number?n=9',
    '/director/play',
  ]);
  // Only two of the four are moves by hand. The engine's own command is not, and "play" moves no
  // camera; a command without a source counts as the operator's.
  expect(manual).toEqual([{ kind: 'angle', group: 4 }, { kind: 'car' }]);
});

test('the gravest reason names a move of the camera', () => {
  const calm = {
    trigger: 'battle',
    startLight: false,
    onPitRoad: false,
    flag: 'green',
    finalLap: false,
  } as const;
  const kinds = [
    calm,
    { ...calm, onPitRoad: true },
    { ...calm, flag: 'caution', startLight: true },
    { ...calm, flag: 'white' },
    { ...calm, trigger: 'incident', finalLap: true },
    { ...calm, trigger: 'fastestSector' },
    { ...calm, trigger: 'lead' },
  ] as const;
  // Each case changes the calm one just enough to set reasons against each other: the pit road
  // beats the battle, a caution beats the start light, and an incident beats the final lap. A
  // trigger without a kind of its own becomes "default".
  expect(kinds.map(cameraTriggerKind)).toEqual([
    'battle',
    'pit',
    'caution',
    'finalLap',
    'incident',
    'default',
    'leader',
  ]);
});

test('of the looks whose conditions hold, the first wins', () => {
  const style = { color: 'white', borderGradient: 'g', filters: { blur: 1 } };
  const states = [
    { id: 'red', when: 1, style: { color: 'red', filters: { grey: 1 } } },
    { when: 1, style: { color: 'blue', borderColor: 'blue' }, hide: true },
    { id: 'never', when: 0, style: { color: 'black' } },
  ];
  // Red comes from the first look; the second adds only the border colour that the first leaves
  // open. That colour displaces the base's gradient, while filters are merged one by one. A look
  // without an id is listed by its index, "1".
  expect(applyConditionalStyles(style, states, (when) => when === 1)).toEqual({
    style: { color: 'red', borderColor: 'blue', filters: { blur: 1, grey: 1 } },
    hide: true,
    active: ['red', '1'],
  });
  expect(applyConditionalStyles(style, states, () => false).style).toBe(style);
});

test('an advert leaves the race its window and takes the bands beside it', () => {
  const windows = bumperWindows({ template: 'squeeze' });
  // The race fills the upper right, which leaves 1920 − 1280 = 640 on the left and 1080 − 720 =
  // 360 below.
  expect(windows).toMatchObject([{ x: 640, y: 0, w: 1280, h: 720, source: 'transparent' }]);
  expect(bumperRegions(windows)).toEqual({
    base: { x: 0, y: 720, w: 1920, h: 360 },
    side: { x: 0, y: 0, w: 640, h: 720 },
  });
  // A window with a margin of 100 all round leaves no usable band, so both are null.
  expect(bumperRegions([{ x: 100, y: 100, w: 1720, h: 880 }])).toEqual({ base: null, side: null });
  expect(bumperWindows({ template: 'windows' })).toHaveLength(2);
  expect(bumperWindows({ template: 'split' })).toEqual([]);
  // The two share the strip from x 480 to 960.
  const overlapping = [
    { x: 0, y: 0, w: 960, h: 540 },
    { x: 480, y: 0, w: 960, h: 540 },
  ];
  // The frame, two windows and their overlap: five corners each, and the way back.
  expect(windowsClipPath(overlapping).split(',')).toHaveLength(1 + 4 * 6);
});
