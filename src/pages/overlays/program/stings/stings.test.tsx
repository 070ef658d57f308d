/*
 * Plays stings through the overlay and its stage hook and checks when each picture comes on and
 * when it leaves again: clips that fail or hang, stings overtaken by a new flag, and a graphic
 * that goes out by itself. Most tests steer the mounted component by injecting session payloads,
 * while the flag test calls the hook directly. `config` is shared by the whole file: each patch
 * builds on those before it, and `afterEach` puts it back. No fake clock is set here, so the waits
 * run in real time.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import { mediaItem } from '#common/domain/scene/media/item.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { ReplayStings } from './Stings.tsx';
import { type ShownPlay, type StingStage, useStingStage } from './useStingStage.ts';

const client = getOverlayHubClient();
let config = defaultSceneConfig;

/**
 * Merges the patch into what earlier calls left and sends the whole scene. `flushSync` makes React
 * apply the updates before this returns, so a test may look at the page on its next line.
 */
function configure(patch: ScenePatch) {
  config = mergeSceneConfig(config, patch);
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig: config }));
}

afterEach(() => {
  config = defaultSceneConfig;
  vi.restoreAllMocks();
});

const video = () => document.querySelector<HTMLVideoElement>('.st-video');

/**
 * The clip and the switch go in before the component mounts, so its first render has both.
 */
function openWithClip() {
  configure({
    features: { stings: true },
    media: { items: [read(mediaItem, { id: 'c', role: 'sting', mediaUrl: '/missing.webm' })] },
  });
  show(<ReplayStings />);
}

/**
 * Tests that fire more than once count the nonce up, since the clip's id stays the same.
 */
const play = (nonce: number) => configure({ stings: { fire: { id: 'c', nonce } } });
const isGone = () => vi.waitFor(() => expect(video()).toBeNull(), 4000);

test('a video that can’t be played leaves the picture to a band', async () => {
  openWithClip();
  await rendered();
  play(1);
  expect(video()).not.toBeNull();
  await isGone();
  await vi.waitFor(() => expect(document.querySelector('.st-replay .st-band')).not.toBeNull());
});

test('a video that gets stuck leaves the picture, and so does one that is switched off', async () => {
  // Without an address it waits for ever.
  vi.spyOn(HTMLVideoElement.prototype, 'setAttribute').mockImplementation(function (
    this: Element,
    name,
    value,
  ) {
    // Everything but `src` goes on to `Element.prototype`, which the spy on the video prototype
    // does not touch, so this can't call itself.
    if (name !== 'src') Element.prototype.setAttribute.call(this, name, value);
  });
  openWithClip();
  await rendered();
  play(1);
  await rendered();
  // No error yet: what takes the video off next is not a failed load.
  expect(video()?.error).toBeNull();
  await isGone();
  play(2);
  expect(video()).not.toBeNull();
  const offAt = performance.now();
  configure({ stings: { enabled: false } });
  await isGone();
  // `isGone` alone would allow 4000 ms; this bound tells being switched off from merely running
  // out.
  expect(performance.now() - offAt).toBeLessThan(1000);
});

test('a new flag ends the sting of the one before, whatever it is made of', async () => {
  let stage: StingStage | undefined;
  const Stage = () => {
    stage = useStingStage();
    return null;
  };
  show(<Stage />);
  const design = { id: 'g', durationMs: 1500, coverStartMs: 300, coverEndMs: 700 };
  const plays: ShownPlay[] = [
    { kind: 'band', moment: 'green' },
    { kind: 'design', design, moment: 'caution' },
    { kind: 'band', moment: 'caution' },
    { kind: 'band', moment: 'replay' },
  ];
  // The life of 60 seconds keeps stings from ending by themselves. Caution drops the green band at
  // once, as a band has a cover time of 0. The caution band joins the design, being on another
  // layer with the same flag. The replay band takes that band's place but leaves the design,
  // because a replay is no flag.
  const seen = plays.map((play) => {
    flushSync(() => stage?.show(play, 60_000));
    return stage?.shown.map((one) => one.play.kind);
  });
  expect(seen).toEqual([['band'], ['design'], ['design', 'band'], ['design', 'band']]);

  // What covers the picture stays until the next one does.
  const moments = () => stage?.shown.flatMap(({ play }) => (play.kind === 'design' ? play.moment : []));
  // Both designs cover the picture, so the old one stays for the new one's `coverStartMs` of 300
  // ms, and for that time both are listed.
  flushSync(() => stage?.show({ kind: 'design', design, moment: 'green' }, 60_000));
  expect(moments()).toEqual(['caution', 'green']);
  await vi.waitFor(() => expect(moments()).toEqual(['green']));
});

test('a page that opens in the middle of a sting doesn’t play it again', async () => {
  // Nonce 7 is in the session before anything is mounted, which is how a page finds it that opens
  // late.
  configure({ stings: { fire: { id: 'c', nonce: 7 } } });
  openWithClip();
  await rendered();
  expect(video()).toBeNull();
});

test('a graphic as a sting goes its way out when its cover ends; until it is here, a band stands in', async () => {
  const shape = { id: 's', type: 'shape', x: 0, y: 0, w: 1920, h: 1080, exit: { kind: 'fade', ms: 300 } };
  const graphic = { id: 'g', name: 'G', box: { x: 0, y: 0, w: 1920, h: 1080 }, elements: [shape] };
  let hasArrived = () => {};
  // Holds back the answer to `fetch` until the test calls `hasArrived`, so that the first fire
  // comes while the graphic is still on its way.
  const arrival = new Promise<void>((resolve) => {
    hasArrived = resolve;
  });
  vi.spyOn(window, 'fetch').mockImplementation(async () => {
    await arrival;
    return Response.json({ ok: true, document: graphic });
  });
  const box = { w: 1920, h: 1080 };
  client.injectPayload('graphics', { graphics: [{ id: 'g', name: 'G', box, revision: '1' }] } as never);
  configure({
    features: { stings: true },
    // Long enough for a busy machine to draw it in time.
    stings: { designs: [{ id: 'g', durationMs: 4500, coverStartMs: 300, coverEndMs: 3000 }] },
  });
  show(<ReplayStings />);
  await rendered();
  // Leaves out the element marked `data-still`, which the test takes only as the sign that the
  // graphic has arrived.
  const design = () => document.querySelector<HTMLElement>('[data-testid="design-sting"]:not([data-still])');
  const fire = (nonce: number) => configure({ stings: { fire: { id: 'design:g', nonce } } });
  fire(1);
  expect(design()).toBeNull();
  hasArrived();
  await vi.waitFor(() => expect(document.querySelector('[data-still]')).not.toBeNull());
  fire(2);
  await vi.waitFor(() => expect(design()).not.toBeNull());
  expect(design()?.dataset.leaving).toBeUndefined();
  // The way out has to begin while the element is still there. With the cover ending at 3000 ms
  // and the sting at 4500, the default wait of one second would be too short.
  await vi.waitFor(() => expect(design()?.dataset.leaving).toBe('true'), 6000);
  await vi.waitFor(() => expect(design()).toBeNull(), 6000);
});
