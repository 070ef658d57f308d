/*
 * Draws a square path of length 400 and prints what the hook measures, which is there only once
 * the layout effect has run and rendered again.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useTrackGeometry } from './useTrackGeometry.ts';

test('a track is measured where it is drawn', () => {
  const entry = { trackId: 1, label: '', path: 'M0 0H100V100H0Z', offset: 0.25, direction: -1 as const };
  function Track() {
    const { pathRef, metrics, pointAtLapPct, startFinishLine } = useTrackGeometry(entry);
    const [line] = startFinishLine(5) ?? [];
    const point = pointAtLapPct(0.25);
    return (
      <>
        <svg viewBox={metrics?.viewBox} aria-hidden="true">
          <path ref={pathRef} d={entry.path} />
        </svg>
        {metrics?.viewBox} {point && `${Math.round(point.x)} ${Math.round(point.y)}`}{' '}
        {line && Math.round(line.x)}
      </>
    );
  }
  const { host } = show(<Track />);
  // Lap share 0.25 run backwards from offset 0.25 is the path's start, 0 0. The line crosses at
  // 100 0, where the path turns down, so its first end is at 105.
  expect(host.textContent).toBe('-140 -140 380 380 0 0 105');
});
