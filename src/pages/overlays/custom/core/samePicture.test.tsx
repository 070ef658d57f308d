// The same graphic, data and moment give the same picture, whatever went before: on all machines of a show, and after a
// restart in the middle of it.
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { commands, page } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { clearShown, show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import '../../../core/theme/sheets/qor-broadcast.css';
import { Graphic } from './Graphic.tsx';

const client = getOverlayHubClient();
const { session, standings, director, liveData } = demoTopicPayload;
const leader = standings.cars[0]?.carIdx ?? null;

function tell(isEarlier: boolean) {
  const { cars } = standings;
  const upsideDown = cars.map((car, index) => ({
    ...car,
    position: cars.length - index,
    lastLapTimeSec: null,
  }));
  flushSync(() => {
    client.injectPayload('session', session);
    client.injectPayload('director', { ...director, focusedCarIdx: isEarlier ? null : leader });
    client.injectPayload('standings', { ...standings, cars: isEarlier ? upsideDown : cars });
    client.injectPayload('liveData', { ...liveData, flag: isEarlier ? 'red' : 'green' });
  });
}

/** So long after the graphic has come in, with all that it fetches: two pictures in a row are the same then. */
async function pictureAt(ms: number): Promise<string> {
  let last = '';
  return vi.waitFor(async () => {
    const before = last;
    last = await takePicture(ms);
    expect(last).toBe(before);
    return last;
  });
}

async function takePicture(ms: number): Promise<string> {
  await document.fonts.ready;
  await vi.waitFor(() => expect([...document.images].every((image) => image.complete)).toBe(true));
  for (const animation of document.getAnimations()) {
    animation.pause();
    const end = Number(animation.effect?.getComputedTiming().endTime);
    if (end <= ms) animation.finish();
    else animation.currentTime = ms;
  }
  for (const svg of document.querySelectorAll('svg')) {
    svg.pauseAnimations();
    svg.setCurrentTime(ms / 1000);
  }
  await rendered();
  return page.screenshot({ save: false });
}

test.each(['looks', 'elements', 'tower', 'classes'])('%s', async (name) => {
  await page.viewport(1920, 1080);
  const file = await commands.readFile(`tests/graphics/${name}.json`);
  const doc: GraphicDoc = JSON.parse(file);
  // Built-in overlays arrive later than the elements and move by a clock of their own, which can't be held here.
  const def = { ...doc, elements: doc.elements.filter(({ type }) => type !== 'builtinScene') };
  const draw = async () => {
    const { host } = show(<Graphic def={def} />);
    await vi.waitFor(() => expect(host.querySelector('[data-el]')).not.toBeNull());
    await rendered();
  };
  tell(false);
  // The first time fetches code, fonts and pictures, which may come after any wait.
  await draw();
  await pictureAt(2500);
  clearShown();
  await draw();
  const first = await pictureAt(2500);
  clearShown();

  tell(true);
  await draw();
  const before = await pictureAt(2500);
  tell(false);
  await rendered();
  expect(before).not.toBe(first);
  expect(await pictureAt(2500)).toBe(first);
});
