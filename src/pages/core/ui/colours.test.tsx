/*
 * Tests how colours are written, tried and chosen, from plain functions up to whole controls in a
 * browser. The first tests feed values or events to pure functions and need nothing drawn. The
 * last two press real keys and move a real pointer, with small hosts that hold the state an owner
 * would hold.
 */
import { useRef, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { ColourField } from './ColourField.tsx';
import { canonicalColour } from './canonicalColour.ts';
import { type HoverEvent, type HoverPreview, hoverPreviewStep, noPreview } from './hoverPreviewStep.ts';
import { PanelFloat } from './PanelFloat.tsx';
import { nextRovingIndex } from './rovingFocus.ts';
import { SearchField } from './SearchField.tsx';
import { useArrowKeys } from './useArrowKeys.ts';

test.each([
  ['rgba(0, 0, 0, 50%)', '#00000080'],
  ['color(srgb 1 0 0 / 0.5)', '#ff000080'],
  ['color(srgb 0.2 0.4 0.6)', '#336699'],
  ['rgb(300 20 20)', '#ff1414'],
  ['rgba(10 20 30 / 0.5)', '#0a141e80'],
  ['rgba(1, 2, 3, 0)', '#01020300'],
  ['#ABC', '#ABC'],
  ['hsl(0 0% 0%)', 'hsl(0 0% 0%)'],
  ['rebeccapurple', 'rebeccapurple'],
])('%s is written %s', (colour, code) => {
  expect(canonicalColour(colour)).toBe(code);
});

const red = { candidate: '#f00', label: 'Red', key: 'red' };
const blue = { candidate: '#00f', label: 'Blue', key: 'blue' };
/**
 * Plays the events from the empty state on; the times are in the events, so no clock is needed.
 */
const after = (...events: HoverEvent<string>[]) =>
  events.reduce<HoverPreview<string>>(hoverPreviewStep, noPreview);
const shown = (state: HoverPreview<string>) => (state.phase === 'previewing' ? state.label : state.phase);

test('who rests on a choice sees it, and the next ones without waiting', () => {
  // The timer carries the number of the first hover, so it turns the waiting into a preview.
  const rested: HoverEvent<string>[] = [
    { type: 'hover', now: 0, ...red },
    { type: 'timer', seq: 1 },
    { type: 'leave', now: 200 },
  ];
  expect(shown(after(...rested.slice(0, 1)))).toBe('pending');
  expect(shown(after(...rested.slice(0, 2)))).toBe('Red');
  // The leave was at 200: a hover 300 ms later shows at once, one 500 ms later has to wait again.
  expect(shown(after(...rested, { type: 'hover', now: 500, ...blue }))).toBe('Blue');
  expect(shown(after(...rested, { type: 'hover', now: 700, ...blue }))).toBe('pending');
});

test('a timer that comes late shows nothing, and who only passed has to wait again', () => {
  // Timer 1 belongs to the red hover, which was left at 50 before it ran out. It must not show
  // blue, which was reached at 60.
  const passed = after(
    { type: 'hover', now: 0, ...red },
    { type: 'leave', now: 50 },
    { type: 'hover', now: 60, ...blue },
    { type: 'timer', seq: 1 },
  );
  expect(shown(passed)).toBe('pending');
});

/** Three and two, 20 apart. */
const boxes = [0, 20, 40, 0, 20].map((left, index) => ({
  ...{ left, top: index < 3 ? 0 : 20, width: 10, height: 10 },
}));
// Items 0 to 2 are the upper row, 3 and 4 the lower. Nothing lies under item 2, so Down takes the
// nearest, 4. At the ends the answer is -1: the arrows don't go round.
test.each([
  [0, 'prev', -1],
  [4, 'next', -1],
  [1, 'down', 4],
  [2, 'down', 4],
  [3, 'down', -1],
  [4, 'up', 1],
  [2, 'first', 0],
] as const)('from item %i the arrow "%s" leads to %i', (from, direction, to) => {
  expect(nextRovingIndex(boxes, from, direction)).toBe(to);
});

test('a colour is tried under the pointer, and stored by a press or by its code', async () => {
  const tried = vi.fn();
  function Host() {
    const [colour, setColour] = useState('#112233');
    return (
      <>
        <ColourField label="Stripe" value={colour} onCommit={setColour} onTry={tried} />
        <p>{colour}</p>
      </>
    );
  }
  const { host } = show(<Host />);
  const stored = () => host.querySelector('p')?.textContent;
  await userEvent.click(host.querySelector('[aria-label="Stripe: Choose a colour"]') as Element);
  const chip = host.querySelector('[aria-label="Live"]') as HTMLElement;
  await userEvent.hover(chip);
  await expect.poll(() => tried.mock.lastCall?.[0]).toMatch(/^#/);
  expect(stored()).toBe('#112233');
  // Escape takes back the trial with null, but the panel has to stay open, for the same chip is
  // pressed next.
  await userEvent.keyboard('{Escape}');
  expect(tried).toHaveBeenLastCalledWith(null);
  await userEvent.click(chip);
  expect(stored()).toBe(tried.mock.calls[0]?.[0]);
  // Here the short code is written out in full, unlike in `canonicalColour`, which leaves it
  // alone.
  await userEvent.fill(host.querySelector('[aria-label="Colour code"]') as Element, '#ABC');
  await userEvent.keyboard('{Enter}');
  expect(stored()).toBe('#aabbcc');
  await userEvent.fill(host.querySelector('[aria-label="Stripe"]') as Element, 'red');
  await userEvent.keyboard('{Enter}');
  expect(stored()).toBe('#ff0000');
});

test('from the search of a panel of choices Down leads to the first of them, and Escape closes it', async () => {
  const closed = vi.fn();
  function Choices() {
    const group = useRef<HTMLDivElement>(null);
    return (
      <div ref={group} {...useArrowKeys(group, 'grid')}>
        <SearchField label="Colours" value="" onChange={() => {}} />
        <header>
          <button type="button">Edit</button>
        </header>
        <button type="button">Red</button>
      </div>
    );
  }
  show(
    <PanelFloat label="Colour" startsInSearch anchor={document.body} onClose={closed}>
      {() => <Choices />}
    </PanelFloat>,
  );
  // No click comes first: the key only arrives because the panel puts the focus into the search.
  await userEvent.keyboard('{ArrowDown}');
  // The Edit button comes earlier in the page, but it is in the header and is passed over.
  expect(document.activeElement?.textContent).toBe('Red');
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{Escape}');
  expect(closed).toHaveBeenCalledOnce();
});
