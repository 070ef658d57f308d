/*
 * Draws a panel and reads what the browser really shows: its running animations, its computed
 * style and its place on the page. A flag in overridden live data switches states and emphasis on
 * and off. Long times such as 9000 ms keep a movement running while the checks read it, and
 * setting currentTime or calling finish takes the place of waiting.
 */
import { useLayoutEffect } from 'react';
import { beforeAll, expect, test } from 'vitest';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { renderElement } from '../core/renderElement.tsx';
import { elementLoaders } from '../elements/registry.ts';

beforeAll(async () => preparePage(elementLoaders.panel));

const panel = {
  id: 'p',
  type: 'panel',
  frame: { x: 0, y: 0, w: 100, h: 40 },
} satisfies GraphicElement;

const whenGreen = {
  all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' }],
} as const;

/**
 * The flag meets whenGreen by default; another value, such as 'red', leaves it unmet.
 */
function drawn(el: GraphicElement, flag = 'green') {
  const liveData = { flag } as never;
  return <LiveDataOverrideContext value={{ liveData }}>{renderElement(el, [])}</LiveDataOverrideContext>;
}

function animations(host: HTMLElement) {
  return host.getAnimations({ subtree: true });
}

test('an entrance is played once, whatever becomes of the emphasis', async () => {
  const el: GraphicElement = {
    ...panel,
    enter: { kind: 'slide', durationMs: 5000 },
    emphasis: { kind: 'pulse', when: whenGreen },
  };
  const { host, update } = show(drawn(el));
  await rendered();
  const names = () => animations(host).map((animation) => (animation as CSSAnimation).animationName);
  const entrance = animations(host).find((animation) =>
    (animation as CSSAnimation).animationName.startsWith('qor-enter'),
  );
  // The slide names no side and gets the left one.
  expect(names().sort()).toEqual(['qor-emph-pulse', 'qor-enter-slide-left']);
  update(drawn(el, 'red'));
  await rendered();
  // The pulse has gone with its condition, while the entrance of 5000 ms is still running.
  expect(animations(host)).toEqual([entrance]);
});

// Each frame spans its edge, and the last value is where the box stands at the start, one whole
// size further out: 960 + 960 = 1920 at the right, 0 - 540 = -540 at the top.
test.each([
  ['top', { x: 0, y: 0, w: 1920, h: 540 }, { y: -540 }],
  ['bottom', { x: 0, y: 540, w: 1920, h: 540 }, { y: 1080 }],
  ['left', { x: 0, y: 0, w: 960, h: 1080 }, { x: -960 }],
  ['right', { x: 960, y: 0, w: 960, h: 1080 }, { x: 1920 }],
] as const)('a door at the %s edge closes the picture without fading', async (from, frame, away) => {
  const el: GraphicElement = { ...panel, frame, enter: { kind: 'slide', from, durationMs: 9000 } };
  const { host } = show(drawn(el));
  await rendered();
  for (const animation of animations(host)) animation.currentTime = 0;
  const door = host.querySelector('[data-el]') as Element;
  expect(getComputedStyle(door).opacity).toBe('1');
  expect(door.getBoundingClientRect()).toMatchObject(away);
});

test('keyframes go on where they were when the element is drawn anew', async () => {
  const keys = [
    { t: 0, v: 0 },
    { t: 9000, v: 90 },
  ];
  const el: GraphicElement = {
    ...panel,
    keyframes: [{ prop: 'x', keys }],
    states: [{ when: whenGreen, hide: true }],
  };
  // With 'red' the hiding state stays off, so the panel is there to move.
  const { host } = show(drawn(el, 'red'));
  await rendered();
  const [before] = animations(host);
  if (before) before.currentTime = 4500;
  const node = host.querySelector('[data-el]');
  // The clone has the attributes of the node but none of its running animations, and React knows
  // nothing of the exchange.
  node?.replaceWith(node.cloneNode());
  await rendered();
  const [after] = animations(host);
  expect(after).not.toBe(before);
  // A movement begun afresh would stand near 0; time may have passed since 4500, so more is fine.
  expect(Number(after?.currentTime)).toBeGreaterThanOrEqual(4500);
});

test('an element leaves from where its keyframes have brought it', async () => {
  const keys = (from: number, to: number) => [
    { t: 0, v: from },
    { t: 100, v: to },
  ];
  const el: GraphicElement = {
    ...panel,
    keyframes: [
      { prop: 'x', keys: keys(0, 90) },
      { prop: 'opacity', keys: keys(1, 0.5) },
    ],
    exit: { kind: 'fade', durationMs: 9000 },
  };
  const { host, update } = show(renderElement(el, []));
  await rendered();
  for (const animation of animations(host)) animation.finish();
  // The div around it makes React mount the element anew, so the place it had reached must outlive
  // the old node.
  update(<div>{renderElement(el, [], 0, true)}</div>);
  await rendered();
  const exit = animations(host).find((one) => (one as CSSAnimation).animationName === 'qor-exit-fade');
  const node = host.querySelector('[data-el]') as Element;
  const look = (time: number) => {
    if (exit) exit.currentTime = time;
    return [node.getBoundingClientRect().x, getComputedStyle(node).opacity];
  };
  // Just short of its 9000 ms the fade still applies, whatever its fill, and so small an opacity
  // may be written with an exponent.
  expect([look(0), look(8999.9)]).toEqual([
    [90, '0.5'],
    [90, expect.stringMatching(/^0$|e-|^0\.0/)],
  ]);
});

/** Others measure the page as soon as it has changed. */
function Measuring() {
  // Without dependencies this runs after each render, and measuring makes the browser settle the
  // styles at once: a transition set only afterwards would come too late for the change.
  useLayoutEffect(() => {
    document.body.getBoundingClientRect();
  });
  return null;
}

test('a state changes the look at its pace, from its first time on', async () => {
  const el: GraphicElement = {
    ...panel,
    style: { backgroundRaw: 'rgb(0, 0, 0)' },
    states: [{ when: whenGreen, style: { backgroundRaw: 'rgb(200, 0, 0)' }, transitionMs: 9000 }],
  };
  const measured = (flag?: string) => (
    <>
      <Measuring />
      {drawn(el, flag)}
    </>
  );
  const { host, update } = show(measured('red'));
  await rendered();
  const colour = () => getComputedStyle(host.querySelector('[data-el]') as Element).backgroundColor;
  expect(colour()).toBe('rgb(0, 0, 0)');
  // No flag means the default 'green'.
  update(measured());
  await rendered();
  expect(colour()).not.toBe('rgb(200, 0, 0)');
  for (const animation of animations(host)) animation.finish();
  expect(colour()).toBe('rgb(200, 0, 0)');
});
