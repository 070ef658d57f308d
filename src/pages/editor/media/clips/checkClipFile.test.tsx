/*
 * Runs checkClipFile on the starter clip and on files it has to refuse, in a browser that must be
 * able to play VP9. The default name ends in capitals, so the ending is also tested without regard
 * to case.
 */
import { expect, test } from 'vitest';
import { checkClipFile } from './checkClipFile.ts';

const bytes = await (await fetch('/clips/sponsor-reveal.webm')).arrayBuffer();
const clip = (content: BlobPart, name = 'Sponsor.WEBM') => new File([content], name);

test('a clip that plays gives its still picture, from the moment that is wanted', async () => {
  // A share of 5 is cut to 0.95, so the second still comes from near the end. Its longer poster
  // shows that another frame was taken.
  const [early, late] = [await checkClipFile(clip(bytes), 0), await checkClipFile(clip(bytes), 5)];
  if (!early.ok || !late.ok) throw new Error('refused');
  expect(late).toMatchObject({ width: 960, height: 270, poster: expect.stringMatching(/^data:image\/webp/) });
  expect(late.poster.length).toBeGreaterThan(early.poster.length);
});

test.each<[string, File, string]>([
  ['another kind of file', clip(bytes, 'sponsor.webm.mp4'), 'clip_size_or_type'],
  ['an empty file', clip(''), 'clip_size_or_type'],
  ['a file that is too large', clip(new Uint8Array(4 * 1024 * 1024 + 1)), 'clip_size_or_type'],
  ['no clip at all', clip('A text'), 'clip_decode'],
  [
    'a file that has gone',
    Object.assign(clip(bytes), { arrayBuffer: () => Promise.reject() }),
    'clip_decode',
  ],
])('refused: %s', async (_, file, error) => {
  expect(await checkClipFile(file)).toEqual({ ok: false, error });
});
