/*
 * Mounts the real Program in a browser page, feeds it topic payloads through the hub client and
 * checks what stands in the DOM. A test describes the state on air with configure, then reads the
 * layers back: seen lists the keys of those not hidden, in document order. Because configure
 * renders synchronously, most expectations can follow it directly; vi.waitFor covers what is
 * loaded or timed. Transitions of 60 s serve as a standstill, short ones of 200 ms are left to run
 * out. The address decides which kind of page Program is, so it is set before mounting and put
 * back after each test.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { idleLayoutEdit, LayoutEditContext } from '../../core/edit/LayoutEditContext.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { overlayTransitionMotion } from './overlayTransitionMotion.ts';
import { Program } from './Program.tsx';

const client = getOverlayHubClient();
const address = location.href;

beforeEach(() => open('#/program'));
afterEach(() => history.replaceState(null, '', address));

function open(hash: string) {
  history.replaceState(null, '', hash);
}

/**
 * Each call merges its patch into the defaults, not into the state before, so features: {} takes
 * off what an earlier call put on. flushSync has React commit before the call returns; without it
 * the expectations on the next line would read the old picture.
 */
function configure(patch: ScenePatch) {
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, patch);
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, sceneConfig }));
}

const layers = () => [...document.querySelectorAll<HTMLElement>('.ovl-anim')];
const keyOf = (layer: HTMLElement) => layer.querySelector<HTMLElement>('[data-overlay]')?.dataset.overlay;
/**
 * Only an inline display: none counts as unseen. A layer in the middle of its fade or wipe is
 * still listed, which the tests of overlapping transitions rely on; a layer without a data-overlay
 * inside is left out.
 */
const seen = () => layers().flatMap((layer) => (layer.style.display === 'none' ? [] : (keyOf(layer) ?? [])));

test('what is on shows in its order; what must not start late follows soon and waits unseen', async () => {
  configure({ features: { grid: true, status: true, leaderboard: true } });
  show(<Program />);
  expect(seen()).toEqual(['leaderboard', 'status', 'grid']);
  const findTicker = () => layers().find((layer) => keyOf(layer) === 'ticker');
  // The rejected promise makes waitFor try again until the layer exists. The same element is
  // compared below, which shows that the ticker was mounted unseen beforehand and is merely
  // revealed, not mounted anew.
  const ticker = await vi.waitFor(() => findTicker() ?? Promise.reject(), 5000);
  configure({ features: { ticker: true, status: true } });
  expect(seen()).toEqual(['status', 'ticker']);
  expect(findTicker()).toBe(ticker);
});

test('a page that opens waits until it can show all that is on air, but not for good', async () => {
  configure({ features: { grid: true, relative: true } });
  const isOpening = () => document.body.classList.contains('program-opens');
  show(<Program />);
  expect(isOpening()).toBe(true);
  await vi.waitFor(() => expect(isOpening()).toBe(false), 5000);
});

test.each(['fade', 'wipe'] as const)(
  'one overlay leaves while another comes; called back on its way out, it stays: %s',
  async (mode) => {
    // Carries the mode of the run, so it is a wipe in the second one.
    const fade = { mode, ms: 200, ease: 'ease-out', from: 'left' } as const;
    configure({ defaultTransition: fade, features: { status: true } });
    show(<Program />);
    configure({ defaultTransition: fade, features: { movers: true } });
    expect(seen()).toEqual(['status', 'movers']);
    await vi.waitFor(() => expect(seen()).toEqual(['movers']));

    configure({ defaultTransition: fade, features: {} });
    // Halfway through the 200 ms way out, so that the call back meets a layer that is still
    // leaving.
    await new Promise((done) => setTimeout(done, 100));
    configure({ defaultTransition: fade, features: { movers: true } });
    const movers = () => layers().find((layer) => keyOf(layer) === 'movers');
    expect(movers()).toHaveStyle({ clipPath: 'none' });
    // Longer than the 100 ms left of the way out and than a whole 200 ms way in: an exit that was
    // not cancelled would have removed the layer by now.
    await new Promise((done) => setTimeout(done, 300));
    await vi.waitFor(() => expect(movers()?.getAnimations()).toEqual([]));
    expect(seen()).toEqual(['movers']);
  },
);

test('a wipe that was taken back opens on from where it stood', () => {
  const defaultTransition = { mode: 'wipe', ms: 60_000, ease: 'linear', from: 'left' } as const;
  show(<Program />);
  configure({ defaultTransition, features: { status: true } });
  const layer = () => layers().find((one) => keyOf(one) === 'status');
  // Moves every animation of the layer to a share of its running time and reads the clip there:
  // with an end time of 60 000 ms, 0.5 seeks to 30 000. The layer stays at that point, so the
  // order of calls matters: half is read last before the wipe is taken back.
  const clipAt = (part: number) => {
    for (const animation of layer()?.getAnimations() ?? [])
      animation.currentTime = part * Number(animation.effect?.getComputedTiming().endTime);
    return getComputedStyle(layer() as Element).clipPath;
  };
  const half = clipAt(0.5);
  configure({ defaultTransition, features: {} });
  configure({ defaultTransition, features: { status: true } });
  // Samples the opened width along the new way in. Sorted order together with four distinct values
  // means that it strictly grows; were no clip path to match, the four NaN would collapse into one
  // entry of the set and fail.
  const openPx = [0, 0.4, 0.6, 0.99].map((part) => Number(/100% - ([\d.]+)px/.exec(clipAt(part))?.[1]));
  expect(clipAt(0)).toBe(half);
  expect(openPx).toEqual(openPx.toSorted((a, b) => a - b));
  expect(new Set(openPx).size).toBe(4);
});

const frameOf = (key: string) => document.querySelector<HTMLElement>(`[data-overlay="${key}"]`);

test('what leaves together with others says the same until it is gone', async () => {
  const defaultTransition = { mode: 'fade', ms: 60_000, ease: 'linear', from: 'left' } as const;
  configure({ defaultTransition, features: { leaderboard: true, status: true } });
  show(<Program />);
  await vi.waitFor(() => expect(frameOf('status')?.textContent).not.toBe(''), 5000);
  const said = frameOf('status')?.textContent;
  // Both overlays go in one step, and the long fade keeps the status frame in the DOM while its
  // text is compared.
  configure({ defaultTransition, features: {} });
  expect(frameOf('status')?.textContent).toBe(said);
});

test('what the operator has only looked at leaves as it was seen, not as it was last on air', async () => {
  open('#/program?control=1');
  const page = (previewKey: string | null) => (
    <LayoutEditContext value={{ ...idleLayoutEdit, previewKey }}>
      <Program />
    </LayoutEditContext>
  );
  configure({ features: { leaderboard: true, status: true } });
  const { update } = show(page(null));
  await vi.waitFor(() => expect(frameOf('status')?.textContent).not.toBe(''), 5000);
  const onAir = frameOf('status')?.textContent;
  configure({ defaultTransition: { mode: 'fade', ms: 60_000, ease: 'linear', from: 'left' }, features: {} });
  update(page('status'));
  const said = frameOf('status')?.textContent;
  // Makes sure that the previewed text differs from the one on air; if they were equal, the last
  // expectation could not tell which of them was kept.
  expect(said).not.toBe(onAir);
  update(page(null));
  expect(frameOf('status')?.textContent).toBe(said);
});

// Program is mounted before the overlay is switched on, so the layer has to make an entrance. A
// missing layer gives undefined, which fails the comparison too.
test.each(['fade', 'scale', 'flip'] as const)('nothing is there at once: %s', (mode) => {
  const defaultTransition = { mode, ms: 60_000, ease: 'linear', from: 'left' } as const;
  show(<Program />);
  configure({ defaultTransition, features: { status: true } });
  const layer = layers().find((one) => keyOf(one) === 'status');
  expect(layer && Number(getComputedStyle(layer).opacity)).toBeLessThan(0.1);
});

test.each(['cut', 'fade'] as const)('a graphic leaves by its own exits where others %s', async (mode) => {
  const defaultTransition = { mode, ms: 200, ease: 'ease-out', from: 'left' } as const;
  const key = graphicKey('strap');
  const claims = vi.spyOn(client, 'setRegionClaim').mockImplementation(() => {});
  client.injectPayload('regions', { regions: { lowerThird: { onAir: key, queue: [] } }, skips: [] });
  const panel = { type: 'panel', frame: { x: 0, y: 0, w: 9, h: 9 } };
  const exit = { kind: 'slide', from: 'left', durationMs: 60_000 };
  // One part has an exit of its own and the other has none, so the expected animations are the
  // slide for the first and a plain fade for the second.
  const elements = [
    { ...panel, id: 'card', exit },
    { ...panel, id: 'rest' },
  ];
  const document = { id: 'strap', slug: 'strap', name: 'Strap', box: { w: 9, h: 9 }, elements };
  vi.stubGlobal('fetch', async () => Response.json({ document }));
  onTestFinished(() => void vi.unstubAllGlobals());
  const region = { region: 'lowerThird', priority: 50 } as const;
  const published = { id: 'strap', slug: 'strap', name: 'Strap', revision: '1', box: document.box, region };
  client.injectPayload('graphics', { graphics: [published] });
  configure({ defaultTransition, features: { [key]: true } });
  const { host } = show(<Program />);
  await vi.waitFor(() => expect(host.querySelectorAll('[data-el]')).toHaveLength(2));
  configure({ defaultTransition, features: {} });
  // Keeps CSS animations only; a transition run from script on the layer would otherwise be
  // counted among the exits.
  const exits = host.getAnimations({ subtree: true }).filter((one) => one instanceof CSSAnimation);
  expect(exits.map(({ animationName }) => animationName)).toEqual(['qor-exit-slide-left', 'qor-exit-fade']);
  expect(host.querySelector('[data-el]')?.checkVisibility()).toBe(true);
  // The region stays claimed for as long as the parts are leaving, and is given up only after the
  // last of them is gone. Finishing the animations by hand spares the test their 60 s.
  expect(claims).toHaveBeenLastCalledWith(key, true);
  for (const one of exits) one.finish();
  await vi.waitFor(() => expect(host.querySelector('[data-el]')).toBeNull());
  expect(claims).toHaveBeenLastCalledWith(key, false);

  configure({ defaultTransition, features: { [key]: true } });
  await vi.waitFor(() => expect(host.querySelectorAll('[data-el]')).toHaveLength(2));
  // The way in has to be over first, so that the next check sees only what the call back itself
  // starts.
  await vi.waitFor(() => expect(layers()[0]?.getAnimations()).toEqual([]));
  configure({ defaultTransition, features: {} });
  expect(host.querySelector('[data-el]')?.checkVisibility()).toBe(true);
  configure({ defaultTransition, features: { [key]: true } });
  expect(layers()[0]?.getAnimations(), 'called back, it is there at once').toEqual([]);
  configure({ defaultTransition, features: {} });
  configure({ overlaysHidden: true });
  expect(host.querySelector('[data-el]')?.checkVisibility(), 'an emergency waits for no exit').toBe(false);
});

test('a graphic for an upright broadcast stays out of the program', async () => {
  const upright = { canvas: { w: 1080, h: 1920 }, canvasOnAir: true };
  const graphics = ['story', 'strip'].map((id) => ({
    ...{ id, slug: id, name: id, box: { w: 9, h: 9 }, ...(id === 'story' && upright) },
    elements: [{ id, type: 'panel', frame: { x: 0, y: 0, w: 9, h: 9 } }],
  }));
  // Answers with the document whose id occurs in the requested address; this works because neither
  // "story" nor "strip" contains the other.
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json({ document: graphics.find(({ id }) => String(url).includes(id)) }),
  );
  onTestFinished(() => void vi.unstubAllGlobals());
  client.injectPayload('graphics', {
    graphics: graphics.map(({ elements: _, ...published }) => ({ ...published, revision: '1' })),
  });
  configure({ features: { [graphicKey('story')]: true, [graphicKey('strip')]: true } });
  const { host } = show(<Program />);
  const drawn = () => [...host.querySelectorAll<HTMLElement>('[data-el]')].map(({ dataset }) => dataset.el);
  await vi.waitFor(() => expect(drawn()).toEqual(['strip']));
  // Gives the upright graphic time to turn up late, after the other one has already been drawn.
  await new Promise((done) => setTimeout(done, 100));
  expect(drawn()).toEqual(['strip']);
});

test('only the monitor shows an overlay that is off, while the operator looks at it', () => {
  configure({ features: { status: true } });
  const page = (
    <LayoutEditContext value={{ ...idleLayoutEdit, previewKey: 'results' }}>
      <Program />
    </LayoutEditContext>
  );
  const { update } = show(page);
  expect(seen()).toEqual(['status']);
  open('#/program?control=1&monitor=1');
  // Replacing the history entry fires no event, so Program is taken out and mounted again to start
  // under the new address.
  update(<div />);
  update(page);
  expect(seen()).toEqual(['status', 'results']);
  expect(document.body.className).toContain('program pm-monitor-bg');
});

// The pace multiplies the time: 400 ms at 1.25 gives 500. Negative durations and delays end at 0,
// and a cut has no motion at all.
test('a transition follows the pace of the theme, and never runs backwards in time', () => {
  const slide = { mode: 'slide', ms: 400, ease: 'linear', from: 'top' } as const;
  expect(overlayTransitionMotion(slide, 1.25)).toMatchObject({
    initial: { opacity: 0, transform: 'translate(0, -60px)' },
    timing: { duration: 500, delay: 0, easing: 'linear' },
  });
  expect(overlayTransitionMotion({ ...slide, ms: -5, delayMs: -5 })?.timing).toMatchObject({
    duration: 0,
    delay: 0,
  });
  expect(overlayTransitionMotion({ ...slide, mode: 'cut' })).toBeNull();
});
