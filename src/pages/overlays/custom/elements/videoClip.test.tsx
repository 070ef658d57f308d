/*
 * Tests isPlayable on bare numbers, then VideoClip and playClip on real video elements, which
 * takes a browser that can load, record and play media. The last test records its own clip from a
 * canvas, so it needs no media file.
 */
import { expect, test, vi } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import { isPlayable, playClip, VideoClip } from './VideoClip.tsx';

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
  // The address is there right after rendering and goes only later, so its removal has to be
  // waited for before the visibility is read.
  await vi.waitFor(() => expect(video.hasAttribute('src')).toBe(false));
  const seen = [...host.querySelectorAll('img, video')].map((node) => getComputedStyle(node).visibility);
  // The nodes come in document order: the picture first, then the video.
  expect(seen).toEqual(['visible', 'hidden']);
});

async function recordedClip(): Promise<string> {
  const canvas = document.createElement('canvas');
  const picture = canvas.getContext('2d');
  const recorder = new MediaRecorder(canvas.captureStream(), { mimeType: 'video/webm' });
  // Without a time slice the recorder hands over its data once it stops, so this promise settles
  // only after the call of stop below.
  const data = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = (event) => resolve(event.data);
  });
  recorder.start();
  for (let frame = 0; frame < 10; frame++) {
    picture?.fillRect(frame, 0, 50, 50);
    await new Promise((resolve) => setTimeout(resolve, 30));
  }
  recorder.stop();
  return URL.createObjectURL(await data);
}

test('a clip begins when its element has come in', async () => {
  const video = document.createElement('video');
  video.muted = true;
  const onShown = vi.fn();
  const clip = await recordedClip();
  const start = performance.now();
  const stop = playClip(video, clip, 300, onShown);
  await vi.waitFor(() => expect(onShown).toHaveBeenCalled(), { timeout: 5000 });
  expect(onShown).toHaveBeenCalledWith(true);
  // The clock starts before playClip is called, so the 300 ms of delay must lie fully within the
  // measured time.
  expect(performance.now() - start).toBeGreaterThan(300);
  stop();
});
