import { expect, test, vi } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import { isPlayable, VideoClip } from './VideoClip.tsx';

// biome-ignore format: one case a line
test.each<[string, number, number, number, boolean]>([
  ['a little longer than allowed', 15.04, 640, 360, true],
  ['too long', 15.06, 640, 360, false],
  ['endless', Number.POSITIVE_INFINITY, 640, 360, false],
  ['without a picture', 3, 0, 0, false],
  ['too wide', 3, 1922, 1080, false],
])('a clip that is %s', (_, duration, videoWidth, videoHeight, expected) => {
  expect(isPlayable({ duration, videoWidth, videoHeight })).toBe(expected);
});

test('a clip that can not be had leaves its picture, and frees what it held', async () => {
  const clip = { id: 'gone', playback: 'loop' } as const;
  const { host } = show(<VideoClip clip={clip} poster="data:," enabled />);
  const video = host.querySelector('video') as HTMLVideoElement;
  expect(video.src).toContain('/assets/clip/gone');
  await vi.waitFor(() => expect(video.hasAttribute('src')).toBe(false));
  const seen = [...host.querySelectorAll('img, video')].map((node) => getComputedStyle(node).visibility);
  expect(seen).toEqual(['visible', 'hidden']);
});
