/*
 * Renders a car in an SVG, moves it by updating props, and reads its drawn place at chosen moments
 * of its one animation, without waiting for real time.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useGliding } from './useGliding.ts';

function Car({ x, lapPct }: { x: number; lapPct: number }) {
  return <g {...useGliding({ x, y: 0 }, lapPct, 0.5)} />;
}
const map = (x: number, lapPct: number) => (
  <svg aria-hidden="true">
    <Car x={x} lapPct={lapPct} />
  </svg>
);

test('a car runs on from where it is, also over the finish line; one that was towed is there at once', () => {
  const { host, update } = show(map(0, 0.98));
  const car = host.querySelector('g');
  const placeAfter = (ms: number) => {
    const [run, ...others] = car?.getAnimations() ?? [];
    expect(others).toEqual([]);
    if (!run) return undefined;
    // Stands still there, so that the next way begins at a known place.
    const began = Number(run.startTime);
    // Backdating the start by `ms` puts the animation at that moment at once; the computed style
    // then gives the place there.
    run.startTime = Number(document.timeline.currentTime) - ms;
    const { e } = new DOMMatrix(getComputedStyle(car as Element).transform);
    run.startTime = began;
    return Math.round(e);
  };

  // From 0.98 to 0.01 is 0.03 of a lap across the line, below the 0.05 limit, so the car glides:
  // halfway at 250 of 500 ms.
  update(map(100, 0.01));
  expect([0, 250, 500, 60_000].map(placeAfter)).toEqual([0, 50, 100, 100]);
  update(map(700, 0.5));
  expect([0, 250].map(placeAfter)).toEqual([700, 700]);
});
